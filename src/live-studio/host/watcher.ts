import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import type { StudioConnection } from './connection.ts';
import { type DriftedSource, findDriftedSources, groupBySize } from './drift.ts';
import { isListening } from './program/devtools.ts';
import type { LiveScan, StudioChange, StudioLive } from './program/studioLive.ts';
import { isControlPort } from './program/studioProcess.ts';
import { createRepairs, REPAIRS } from './repairs.ts';
import { toRuntimeSources, withOwnMarkers } from './sourceRows.ts';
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
  /**
   * The saved sizes are to be applied as soon as the scene is ready, also where nobody watches; first of all this change,
   * which the user has asked for meanwhile.
   */
  applyWhenReady(change?: StudioChange): void;
  /** Runs a change by the user, in which the watcher must not have a hand. */
  whileResting<T>(change: () => Promise<T>): Promise<T>;
  /** What the user should know of its work; empty for nothing. */
  news(): string;
}

/** LIVE Studio opens its sources' windows after the scene. */
const SETTLING_MS = 1_200;
const NEWS_MS = 20_000;
/** To look for a LIVE Studio at another port takes programs of Windows, beside a game. */
const SEARCH_PAUSE_MS = 60_000;

export function createStudioWatcher(options: WatcherOptions): StudioWatcher {
  const { settings, connection, live, intervalMs = 2_000 } = options;
  let timer: NodeJS.Timeout | undefined;
  let looking: Promise<void> | undefined;
  let changes = 0;
  /** Counts the stops: whoever sees another one than at the beginning does no more. */
  let epoch = 0;
  let isPending = false;
  let heldBack: readonly StudioChange[] = [];
  let readySince = 0;
  let searchedAt = Number.NEGATIVE_INFINITY;
  let applied = { at: Number.NEGATIVE_INFINITY, count: 0 };
  const repairs = createRepairs();

  function forget(): void {
    readySince = 0;
    repairs.forget();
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

    const [asked, ...later] = heldBack;
    if (asked) {
      heldBack = later;
      await live.change(scan.port, asked);
      // The sources are others now.
      return;
    }
    const drifted = findDriftedSources(scan, settings.read());
    const due = repairs.due(drifted, atOnce || isPending, now);
    for (const group of groupBySize(due)) {
      if (epoch !== began) return;
      await repair(scan, group);
    }
    isPending = false;
    if (due.length > 0) applied = { at: performance.now(), count: due.length };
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
        withOwnMarkers(
          group.map(({ row }) => row),
          rows,
        ),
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
    applyWhenReady(change) {
      isPending = true;
      if (change) heldBack = [...heldBack, change];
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
        repairs.forget();
      }
    },
    news() {
      const givenUp = repairs.givenUp();
      const [first] = givenUp;
      if (first) {
        const names = givenUp.map(({ row }) => `'${row.Name}'`).join(', ');
        return `LIVE Studio không giữ ${first.width}×${first.height} cho ${names} sau ${REPAIRS} lần đặt lại, nên ứng dụng để nguyên. Bấm Áp dụng để thử lại.`;
      }
      if (performance.now() - applied.at > NEWS_MS) return '';
      return `⚡ Đã giữ độ phân giải đã lưu cho ${applied.count} nguồn Quorvela. Vị trí và tỷ lệ do bạn chỉnh trong LIVE Studio.`;
    },
  };
}
