import { isFields, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type {
  RuntimeRef,
  StudioOperation,
  StudioRuntimeResult,
  StudioVisual,
} from '../../runtime.ts';
import type { StudioSceneRow } from '../../state.ts';
import { type StudioSourceRow, toSourceRow } from '../sourceRows.ts';
import { listTargets, type StudioTarget } from './devtools.ts';
import { isControlPort } from './studioProcess.ts';
import type { StudioScript } from './studioScript.ts';
import { inspectServiceWindowVisuals, syncLiveBrowserViewports } from './viewportSync.ts';

/** What a running LIVE Studio tells of itself. */
export interface LiveScan {
  readonly port: number;
  readonly openScene: string;
  readonly scenes: readonly StudioSceneRow[];
  readonly rows: readonly StudioSourceRow[];
  /** False until the user has pressed "Mở tiếp" there; undefined when LIVE Studio doesn't tell. */
  readonly sceneLoaded: boolean | undefined;
  /** It can't load its scenes: only a new start helps. */
  readonly isBroken: boolean;
}

export type StudioChange = Exclude<StudioOperation, { op: 'scan' }>;

export interface LiveChange {
  readonly message: string;
  readonly refs: readonly RuntimeRef[];
}

/** A running LIVE Studio at its debugging port. Whatever goes wrong is a refusal with its reason. */
export interface StudioLive {
  /** Lists every scene's sources, or those of the open one alone. */
  scan(port: number, everyScene: boolean): Promise<LiveScan>;
  /** Changes sources, and lets their pages follow a new size. */
  change(port: number, operation: StudioChange): Promise<LiveChange>;
}

const LIMIT_MS = 15_000;

/** Marks a refusal by LIVE Studio itself: it is there, but still starting, hanging or unknown to the desk. */
export const STUDIO_THERE = 'STUDIO_THERE';

/** `shell` is the place of PowerShell. */
export function createStudioLive(script: StudioScript, shell: string): StudioLive {
  /** Runs an operation in the main window. */
  async function executeIn(main: string, operation: StudioOperation): Promise<StudioRuntimeResult> {
    const answer = await script.run(main, operation, LIMIT_MS);
    if (!isResult(answer)) {
      throw new Refusal(503, 'LIVE Studio không trả về kết quả điều khiển hợp lệ.');
    }
    if (answer.ok !== true) {
      throw new Refusal(409, textOf(answer.message) || 'LIVE Studio từ chối thao tác.');
    }
    return answer;
  }

  async function execute(port: number, operation: StudioOperation) {
    if (!isControlPort(port)) {
      throw new Refusal(503, 'Chưa có cổng kết nối trực tiếp hợp lệ với LIVE Studio.');
    }
    const targets = await listTargets(port, 3_000);
    try {
      const main = findMainWindow(targets, port);
      return { targets, main, answer: await executeIn(main, operation) };
    } catch (failure) {
      if (!(failure instanceof Refusal)) throw failure;
      throw new Refusal(failure.status, failure.message, { code: STUDIO_THERE });
    }
  }

  return {
    async scan(port, everyScene) {
      const { targets, answer } = await execute(port, { op: 'scan', everyScene });
      const rows = (answer.Rows ?? []).map(toSourceRow);
      const ids = rows
        .filter(({ SceneId }) => SceneId === answer.CurrentScene)
        .map(({ EntryId }) => EntryId);
      const run: typeof script.run = (...asked) => script.run(...asked).catch(() => undefined);
      const reading = await inspectServiceWindowVisuals(run, targets, ids, null);
      return {
        port,
        openScene: answer.CurrentScene ?? '',
        scenes: answer.Scenes ?? [],
        rows: rows.map((row) => withVisual(row, reading?.visuals[row.EntryId])),
        sceneLoaded: reading?.sceneLoaded,
        isBroken: answer.CrashState === true || /RunAsInvoker/i.test(answer.CompatLayer ?? ''),
      };
    },
    async change(port, operation) {
      const { main, answer } = await execute(port, operation);
      const { refs = [], message = '' } = answer;
      if (!('width' in operation) || refs.length === 0) return { refs, message };
      const sync = { script, port, main, shell };
      return { refs, message: await syncLiveBrowserViewports(operation, refs, sync) };
    },
  };
}

/** The script comes from the same build: what it answers as a record is what it promises. */
const isResult = (answer: unknown): answer is StudioRuntimeResult => isFields(answer);

function findMainWindow(targets: readonly StudioTarget[], port: number): string {
  const [only] = targets;
  const main =
    targets.find(({ path }) => path.includes('/main/index.html')) ??
    (targets.length === 1 && !only?.path.includes('splash') ? only : undefined);
  if (!main) {
    throw new Refusal(
      503,
      'LIVE Studio chưa mở cửa sổ chính. Hãy chờ Studio tải xong rồi thử lại.',
    );
  }
  if (!main.socket.startsWith(`ws://127.0.0.1:${port}/`)) {
    throw new Refusal(503, 'Địa chỉ WebSocket điều khiển LIVE Studio không hợp lệ.');
  }
  return main.socket;
}

function withVisual(row: StudioSourceRow, visual?: StudioVisual): StudioSourceRow {
  if (!visual) return row;
  const { hasWin, visualWidth, visualHeight, translateY } = visual;
  const isDrawn = visualWidth > 0 && visualHeight > 0;
  return {
    ...row,
    HasWindow: hasWin,
    TranslateY: translateY,
    ...(isDrawn && {
      ActualWidth: Math.round(visualWidth),
      ActualHeight: Math.round(visualHeight),
    }),
  };
}
