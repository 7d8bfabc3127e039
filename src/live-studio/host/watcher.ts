import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import type { StudioConnection } from './connection.ts';
import { type DriftedSource, findDriftedSources, groupBySize } from './drift.ts';
import { isListening } from './program/devtools.ts';
import type { LiveScan, StudioLive } from './program/studioLive.ts';
import { isControlPort } from './program/studioProcess.ts';
import { toRuntimeSources } from './sourceRows.ts';
import { managedFrom, manageSources } from './sourceSettings.ts';
import type { StudioSettings } from './studioSettings.ts';

export interface WatcherOptions {
  readonly settings: StudioSettings;
  readonly connection: StudioConnection;
  readonly live: StudioLive;
  readonly intervalMs?: number | undefined;
}

/** Keeps the sources' sizes while LIVE Studio runs. Where they lie and how large they are drawn is the streamer's. */
export interface StudioWatcher {
  start(): void;
  stop(): void;
  isRunning(): boolean;
  /** Looks once. At once also means: without letting a scene settle that has just opened. */
  look(how?: { readonly atOnce: boolean }): Promise<void>;
  /** The saved sizes are to be applied as soon as the scene is ready, also where nobody watches. */
  applyWhenReady(): void;
  /** Runs a change by the user, in which the watcher must not have a hand. */
  whileResting<T>(change: () => Promise<T>): Promise<T>;
  /** What the user should know of its work; empty for nothing. */
  news(): string;
}

/** LIVE Studio opens its sources' windows after the scene. */
const SETTLING_MS = 1_200;
/** The same repair restarts the source's capture, on air. */
const REPAIR_PAUSE_MS = 15_000;
const REPAIRS = 3;
const NEWS_MS = 20_000;
/** To look for a LIVE Studio at another port takes programs of Windows, beside a game. */
const SEARCH_PAUSE_MS = 60_000;

interface Repair {
  /** How the source was found. */
  readonly drift: string;
  readonly at: number;
  readonly tries: number;
}

export function createStudioWatcher(options: WatcherOptions): StudioWatcher {
  const { settings, connection, live, intervalMs = 2_000 } = options;
  let timer: NodeJS.Timeout | undefined;
  let looking: Promise<void> | undefined;
  let changes = 0;
  /** Counts the stops: whoever sees another one than at the beginning does no more. */
  let epoch = 0;
  let isPending = false;
  let readySince = 0;
  let searchedAt = Number.NEGATIVE_INFINITY;
  let applied = { at: Number.NEGATIVE_INFINITY, count: 0 };
  /** By source and wanted size. */
  const repairs = new Map<string, Repair>();
  let given: readonly DriftedSource[] = [];

  function forget(): void {
    readySince = 0;
    repairs.clear();
    given = [];
  }

  function stop(): void {
    epoch += 1;
    clearInterval(timer);
    timer = undefined;
  }

  async function findLive(port: number): Promise<LiveScan | undefined> {
    if (await isListening(port)) {
      const answer = await connection.ask(port);
      return typeof answer === 'string' ? undefined : answer;
    }
    const now = performance.now();
    if (now - searchedAt < SEARCH_PAUSE_MS) return undefined;
    searchedAt = now;
    return (await connection.find()).live;
  }

  async function lookOnce(atOnce: boolean): Promise<void> {
    const began = epoch;
    const { Watch, ControlPort } = settings.read();
    if (!atOnce && !Watch && !isPending) return stop();
    if (!isControlPort(ControlPort)) return forget();

    const scan = await findLive(ControlPort);
    if (epoch !== began) return;
    if (!scan) return forget();
    if (scan.sceneLoaded === false || scan.isBroken) {
      readySince = 0;
      return;
    }
    const now = performance.now();
    readySince ||= now;
    if (scan.sceneLoaded && !atOnce && now - readySince < SETTLING_MS) return;

    const due = dueRepairs(findDriftedSources(scan, settings.read()), atOnce || isPending, now);
    for (const group of groupBySize(due)) {
      if (epoch !== began) return;
      await repair(scan, group);
    }
    isPending = false;
    if (due.length > 0) applied = { at: performance.now(), count: due.length };
  }

  /** What is worth a try now. Others that were right meanwhile begin anew. */
  function dueRepairs(
    drifted: readonly DriftedSource[],
    isUrgent: boolean,
    now: number,
  ): readonly DriftedSource[] {
    const nameOf = ({ row, width, height }: DriftedSource) => `${row.Key}:${width}x${height}`;
    const names = new Set(drifted.map(nameOf));
    for (const name of repairs.keys()) if (!names.has(name)) repairs.delete(name);

    given = drifted.filter((source) => (repairs.get(nameOf(source))?.tries ?? 0) >= REPAIRS);
    return drifted.filter((source) => {
      const { row } = source;
      const drift = [row.Width, row.Height, row.ActualWidth, row.ActualHeight, row.Url].join(' ');
      const last = repairs.get(nameOf(source));
      if (given.includes(source)) return false;
      if (!isUrgent && last?.drift === drift && now - last.at < REPAIR_PAUSE_MS) return false;
      repairs.set(nameOf(source), { drift, at: now, tries: (last?.tries ?? 0) + 1 });
      return true;
    });
  }

  async function repair(
    { port, openScene, rows }: LiveScan,
    group: readonly DriftedSource[],
  ): Promise<void> {
    const [first] = group;
    if (!first) return;
    const { width, height, fitMode } = first;
    const { refs } = await live.change(port, {
      op: 'resolution',
      sceneId: openScene,
      sources: toRuntimeSources(
        group.map(({ row }) => row),
        rows,
      ),
      fit: false,
      width,
      height,
    });
    const managed = refs.map((ref) => managedFrom(ref, first, fitMode));
    settings.change((current) => manageSources(current, managed));
  }

  async function look({ atOnce } = { atOnce: false }): Promise<void> {
    if (atOnce) await looking;
    if (changes > 0) return;
    // The next look tries again.
    looking ??= lookOnce(atOnce)
      .catch(() => undefined)
      .finally(() => {
        looking = undefined;
      });
    await looking;
  }

  return {
    start() {
      timer ??= setInterval(look, Math.max(500, intervalMs)).unref();
    },
    stop,
    isRunning: () => timer !== undefined,
    look,
    applyWhenReady() {
      isPending = true;
      forget();
    },
    async whileResting(change) {
      changes += 1;
      epoch += 1;
      try {
        if (looking) await waitAtMost(looking, 30_000);
        if (looking) throw new Refusal(503, 'Bộ giữ khung đang bận. Hãy thử lại sau.');
        return await change();
      } finally {
        changes -= 1;
        repairs.clear();
        given = [];
      }
    },
    news() {
      const [first] = given;
      if (first) {
        const names = given.map(({ row }) => `'${row.Name}'`).join(', ');
        return `LIVE Studio không giữ ${first.width}×${first.height} cho ${names} sau ${REPAIRS} lần đặt lại, nên ứng dụng để nguyên. Bấm Áp dụng để thử lại.`;
      }
      if (performance.now() - applied.at > NEWS_MS) return '';
      return `⚡ Đã giữ độ phân giải đã lưu cho ${applied.count} nguồn Quorvela. Vị trí và tỷ lệ do bạn chỉnh trong LIVE Studio.`;
    },
  };
}
