/**
 * A change of a scene file with 50 scenes of 40 sources each, beside the plain parsing and printing of its text; then
 * what the watcher takes of the event loop every two seconds while LIVE Studio is closed.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { performance } from 'node:perf_hooks';
import { allocateFreeLoopbackPort } from '../src/live-studio/host/program/studioProcess.ts';
import { prepareStudioResolution } from '../src/live-studio/host/scene-file/plans.ts';
import { createSceneFileStore } from '../src/live-studio/host/scene-file/sceneFileStore.ts';
import { type StudioSourceRow, withOwnMarkers } from '../src/live-studio/host/sourceRows.ts';
import { createStudioSettings } from '../src/live-studio/host/studioSettings.ts';
import { rowsOfFile } from '../src/live-studio/host/studioView.ts';
import { createStudioWatcher } from '../src/live-studio/host/watcher.ts';
import { sampleSceneFile } from '../standins/live-studio/scenes.ts';
import { compare, type Turn, timeOf } from './compare.ts';

/**
 * Works in one temporary folder that holds both the scene file and the settings. The first part
 * sends the file through the whole path of a change, from reading it over choosing rows and
 * planning to writing it back, and sets that beside parsing and printing the same text. The second
 * part builds a watcher whose calls to LIVE Studio all fail and takes the mean cost of a look. The
 * folder goes last, when nothing needs it any more.
 */
const folder = mkdtempSync(join(tmpdir(), 'studio-bench-'));
const file = join(folder, 'services.json');
const url = 'https://app.quorvela.example/lan-live/overlay-goal/?only=goal#overlay_token=key';
/**
 * 50 scenes of 40 sources make the 2,000 that the second turn chooses. This text never changes;
 * only the file does.
 */
const text = sampleSceneFile(
  Array.from({ length: 50 }, (_, scene) => ({
    id: `scene-${scene}`,
    name: `Cảnh ${scene}`,
    sources: Array.from({ length: 40 }, (_, source) => ({ name: `Nguồn ${source}`, url })),
  })),
);
const store = createSceneFileStore(file, async () => false);

type Rows = readonly StudioSourceRow[];

async function change(choose: (rows: Rows) => Rows): Promise<void> {
  const read = await store.read();
  if (!read) throw new Error('No scene file');
  const rows = rowsOfFile(read, false);
  // Takes the full list as well as the choice, so the choice alone is not enough to call it.
  const chosen = withOwnMarkers(choose(rows), rows);
  const plan = prepareStudioResolution(read, chosen, { width: 1080, height: 1920 }, true);
  await store.atomicWriteConfig(read, plan.json);
}

async function measure(name: string, choose: (rows: Rows) => Rows): Promise<Turn> {
  // A change writes to the file, so each run first puts the same text back, outside the timed
  // part.
  writeFileSync(file, text);
  const desk = await timeOf(() => change(choose));
  // A text that was parsed before is parsed much faster.
  const fresh = Buffer.from(text).toString();
  const least = await timeOf(() => JSON.stringify(JSON.parse(fresh)));
  return { desk: { [name]: desk }, least: { [name]: least } };
}

await compare(
  30,
  () => measure('one source', (rows) => rows.slice(0, 1)),
  () => measure('all 2,000 sources', (rows) => rows),
);

const settings = createStudioSettings(folder);
/**
 * A port that is free now goes into the settings before the watcher is made, so that they do not
 * name one where another program listens.
 */
const ControlPort = await allocateFreeLoopbackPort();
settings.change((current) => ({ ...current, ControlPort }));
const absent = async () => {
  throw new Error('LIVE Studio is closed');
};
const { look } = createStudioWatcher({
  settings,
  connection: {
    ask: absent,
    find: async () => ({ live: undefined, isRunning: false, reason: '' }),
  },
  live: { scan: absent, change: absent },
});
const LOOKS = 500;
// One look that is not counted, so that work done only the first time stays out of the mean.
await look();
const before = performance.eventLoopUtilization();
for (let count = 0; count < LOOKS; count++) await look();
/**
 * The difference since before. Active is the time the loop was busy, without its waiting: 250 ms
 * over 500 looks would print as 0.50 ms.
 */
const { active } = performance.eventLoopUtilization(before);
console.log(`the watcher at rest: ${(active / LOOKS).toFixed(2)} ms every 2,000 ms`);
rmSync(folder, { recursive: true });
