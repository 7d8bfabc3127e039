import { fieldsOf } from '../../../lib/read.ts';
import type { StudioWindowTask } from '../../runtime.ts';
import { getSourceEntry } from '../../sceneModel.ts';
import { findBinding, openSceneId, readScenes, WITHOUT_HISTORY } from './binding.ts';
import { systemModule } from './systemModules.ts';
import { readVisuals } from './visuals.ts';

type Task<Op> = Extract<StudioWindowTask, { op: Op }>;

export function runWindowTask(task: StudioWindowTask): unknown {
  switch (task.op) {
    case 'tag':
      return tag(task);
    case 'run':
      return run(task);
    case 'check':
      return check(task);
    default:
      return readVisuals(task);
  }
}

/** The window's title is how Windows tells it from the others. */
function tag({ marker }: Task<'tag'>): true {
  const sign = `[QVL:${marker}]`;
  if (document.title && !document.title.toLowerCase().includes(sign.toLowerCase())) {
    document.title = `${document.title.replace(/\s*\[QVL:[0-9a-f]*\]$/i, '')} ${sign}`;
  }
  dispatchEvent(new Event('resize'));
  return true;
}

/** Gives what the program prints; undefined where LIVE Studio can't run one, or it fails. */
function run({ program, args }: Task<'run'>): Promise<string | undefined> | undefined {
  const options = { windowsHide: true, encoding: 'utf8', timeout: 4_000 };
  const children = systemModule('child_process');
  return (
    children &&
    new Promise((done) => {
      children.execFile(program, args, options, (failure, output) =>
        done(failure ? '' : String(output)),
      );
    })
  );
}

async function check({ entryIds, fit, width, height }: Task<'check'>) {
  const binding = findBinding();
  if (!binding) return { allReady: false };
  const sceneId = await openSceneId(binding);
  if (fit) {
    for (const id of entryIds) await binding.actions.fullScreenSource(id, fit, WITHOUT_HISTORY);
  }
  const state = await readScenes(binding);
  const allReady = entryIds.every((id) => {
    const { size } = fieldsOf(getSourceEntry(state, sceneId, id)?.transform);
    const { cx, cy } = fieldsOf(size);
    return cx === width && cy === height;
  });
  return { allReady };
}
