import { pause } from '../../../lib/pause.ts';
import { fieldsOf, isFields, textOf } from '../../../lib/read.ts';
import type {
  RuntimeRef,
  ServiceWindowReading,
  StudioOperation,
  StudioWindowTask,
} from '../../runtime.ts';
import type { SourceSize } from '../../sourceSize.ts';
import { STUDIO_MARKER_KEY } from '../../urlPolicy.ts';
import { listTargets, type StudioTarget } from './devtools.ts';
import { buildHwndResizePowerShellScript } from './resizeWindows.ts';
import type { StudioScript } from './studioScript.ts';

const ATTEMPTS = 14;
/** Whoever asked is waiting. */
const LIMIT_MS = 30_000;

export interface ViewportSyncOptions {
  readonly script: StudioScript;
  readonly port: number;
  /** LIVE Studio's main window. */
  readonly main: string;
  /** The place of PowerShell. */
  readonly shell: string;
}

/** How an operation fits its sources into the scene while the pages follow. */
function fitOf(operation: StudioOperation): 'contain' | 'fill' | '' {
  if (operation.op === 'fullscreen') return 'fill';
  if (operation.op === 'add') return operation.fillScene ? 'fill' : '';
  return operation.op === 'resolution' && operation.fit ? 'contain' : '';
}

/** Runs a task in a window; undefined when that doesn't answer in time. */
type RunTask = (socket: string, task: StudioWindowTask, limitMs: number) => Promise<unknown>;

/** What the window that captures the sources tells of them; null where it can't be read. */
export async function inspectServiceWindowVisuals(
  run: RunTask,
  targets: readonly StudioTarget[],
  entryIds: readonly string[],
  restart: SourceSize | null,
): Promise<ServiceWindowReading | null> {
  const window = targets.find(({ path }) => path.includes('/servicewindow/index.html'));
  const answer = window && (await run(window.socket, { op: 'visuals', entryIds, restart }, 4_500));
  return isReading(answer) ? answer : null;
}

const isReading = (answer: unknown): answer is ServiceWindowReading =>
  isFields(answer) && isFields(answer.visuals);

/**
 * LIVE Studio draws each source in a hidden window of its own and captures that. When a source has a new size, its page,
 * its window and the capture are made to follow. It never fails: the new size itself is set already. Gives a sentence on
 * how it went.
 */
export async function syncLiveBrowserViewports(
  operation: StudioOperation & SourceSize,
  refs: readonly RuntimeRef[],
  { script, port, main, shell }: ViewportSyncOptions,
): Promise<string> {
  const { width, height } = operation;
  const size = { width, height };
  const fit = fitOf(operation);
  const entryIds = refs.map(({ EntryId }) => EntryId);
  const resizer = buildHwndResizePowerShellScript(
    refs.map(({ Marker }) => Marker),
    size,
  );
  const end = performance.now() + LIMIT_MS;

  const run: RunTask = (socket, task, limitMs) =>
    script
      .run(socket, task, Math.min(limitMs, end - performance.now()))
      .catch((): undefined => undefined);

  /** Lets Windows find the sources' windows by their titles. */
  async function tagPages(targets: readonly StudioTarget[]): Promise<void> {
    for (const { EntryId, Marker } of refs) {
      const page = targets.find(
        ({ url }) =>
          url.includes(`${STUDIO_MARKER_KEY}=${Marker}`) ||
          url.includes(`winName=browser_${EntryId}`),
      );
      if (page && !page.url.startsWith('about:blank')) {
        await run(page.socket, { op: 'tag', marker: Marker }, 1_500);
      }
    }
  }

  /** Gives how many windows have the size; 0 where LIVE Studio runs no programs. */
  async function resizeWindows(): Promise<number> {
    const args = ['-NoProfile', '-NonInteractive', '-ExecutionPolicy', 'Bypass', '-Command'];
    const task = { op: 'run', program: shell, args: [...args, resizer] } as const;
    const output = await run(main, task, 5_000);
    return Number(textOf(output).trim().split(/\r?\n/).at(-1)) || 0;
  }

  // LIVE Studio's own command for the window comes first.
  await pause(220);
  for (let attempt = 0; attempt < ATTEMPTS && performance.now() < end; attempt++) {
    const targets = await listTargets(port, 2_000).catch(() => []);
    await tagPages(targets);
    const resized = await resizeWindows();
    await pause(200);
    const restart = resized > 0 ? size : null;
    const reading = await inspectServiceWindowVisuals(run, targets, entryIds, restart);
    if (reading && !reading.sceneLoaded) {
      return `Đã lưu độ phân giải ${width}×${height}. Bấm 'Mở tiếp' trong TikTok LIVE Studio để áp dụng; bạn vẫn kéo vị trí và thu phóng nguồn tự do.`;
    }
    const checked = await run(main, { op: 'check', entryIds, fit, ...size }, 3_000);
    const isCaptured = entryIds.every((id) => {
      const visual = reading?.visuals[id];
      return !reading || (visual?.visualWidth === width && visual.visualHeight === height);
    });
    const isDone = fieldsOf(checked).allReady === true && isCaptured;
    if (isDone && (!reading || resized >= refs.length)) {
      return fit
        ? `Đã áp dụng ${width}×${height} và căn khung một lần. Bạn có thể tiếp tục kéo vị trí và thu phóng trong LIVE Studio.`
        : `Đã áp dụng độ phân giải ${width}×${height}, giữ vị trí và tỷ lệ nguồn trong LIVE Studio.`;
    }
  }
  return `Đã đặt ${width}×${height}, nhưng LIVE Studio chưa vẽ lại nguồn theo kích thước này. Hãy ẩn rồi hiện lại nguồn trong LIVE Studio.`;
}
