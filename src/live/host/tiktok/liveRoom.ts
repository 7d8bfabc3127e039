import { withTimeLimit } from '../../../lib/timeLimit.ts';
import type { LiveEvent } from '../../event.ts';
import { normalizeGift } from '../../normalize.ts';
import {
  describeConnectError,
  firstLine,
  isSigningRateLimit,
  isUserNotFound,
  isUserOffline,
} from './connectError.ts';
import { getGiftMap } from './giftMap.ts';
import { createGiftStreaks } from './giftStreaks.ts';
import { createReconnect } from './reconnect.ts';
import { ControlEvent, type RoomConnection, type RoomConnectionClass } from './roomConnection.ts';
import { listenTo, type RoomListener } from './roomEvents.ts';
import type { RoomIdCache } from './roomIdCache.ts';
import type { RoomSigning, SigningRetry } from './roomSigning.ts';

export type RoomStatus = 'disconnected' | 'connecting' | 'connected' | 'error';

export interface RoomState {
  readonly status: RoomStatus;
  readonly error: string;
  /** True while it is undetermined. */
  readonly isLive: boolean;
  readonly offlineConfirmed?: true;
  readonly userUnknown?: true;
}

export interface LiveRoomOptions {
  readonly tenantSlug: string;
  readonly username: string;
  readonly Connection: RoomConnectionClass;
  readonly signing: RoomSigning;
  readonly roomIdHint: (tenantSlug: string, username: string) => string | undefined;
  readonly roomIdCache: RoomIdCache;
  /** A gift in a streak names it, and counts from its beginning: more of the same streak may follow. */
  readonly onEvent: (event: LiveEvent, streak?: string) => void;
  readonly onStatus: (status: RoomStatus, error: string) => void;
}

/** One streamer's room: held open while it is live, watched at no cost while it is not. */
export interface LiveRoom {
  readonly username: string;
  state(): RoomState;
  isWaiting(): boolean;
  connect(): Promise<void>;
  /** Asks whether the streamer is live, unless a viewer has just shown it. */
  checkLive(): Promise<void>;
  /** Renews a connection that has gone silent. */
  checkSilence(): void;
  /** Settles when everything that had arrived has been told. */
  close(): Promise<void>;
}

const CONNECT_LIMIT_MS = 25_000;
const LIVE_CHECK_LIMIT_MS = 10_000;
/** How long a viewer's event shows that the streamer is live. */
const FRESH_MS = 30_000;
const SILENCE_LIMIT_MS = 120_000;

/** Troubles, in the library's words, that leave the connection as it is. */
const COST_ONE_MESSAGE = ['Failed to process decoded data', 'Websocket message decoding failed'];

/** Why a room has no connection and needs none yet. */
const WAITING = {
  offline: 'Idol chưa LIVE — đang dò LIVE miễn phí.',
  unknown: 'Chưa xác định được LIVE — đang kiểm tra lại miễn phí.',
  nobody: describeConnectError('user_not_found'),
} as const;

type Waiting = keyof typeof WAITING;

export function createLiveRoom(options: LiveRoomOptions): LiveRoom {
  const { tenantSlug, username, roomIdCache } = options;

  /** The only connection that may act. The latest, retired or not, answers whether the streamer is live. */
  let active: RoomConnection | undefined;
  let latest: RoomConnection | undefined;
  let status: RoomStatus = 'disconnected';
  let error = '';

  let live: boolean | undefined;
  /** The one that was entered last: every LIVE has its own. */
  let roomId: string | undefined;
  let waiting: Waiting | undefined;
  let checking = false;
  let offlineAnswers = 0;
  /** By the steady clock: the machine's own is sometimes set right by hours. */
  let messageAt = 0;
  let viewerEventAt = Number.NEGATIVE_INFINITY;

  const log = (...texts: readonly string[]) => console.log(`[${tenantSlug}]`, ...texts);
  const reconnect = createReconnect(() => void connect(), log);
  const streaks = createGiftStreaks((message, streak) =>
    tell(() => {
      const gift = normalizeGift(tenantSlug, message, getGiftMap());
      if (gift) options.onEvent(gift, streak);
    }),
  );

  /** Whoever listens may fail: that ends neither the room nor the desk. */
  function tell(listener: () => void): void {
    try {
      listener();
    } catch (failure) {
      console.error(`[${tenantSlug}]`, failure);
    }
  }

  function report(next: RoomStatus, text = ''): void {
    status = next;
    error = text;
    streaks.setPresent(next === 'connected');
    tell(() => options.onStatus(next, text));
  }

  /** From now on the connection has no say. Only the events that had arrived still count. */
  async function retire(): Promise<void> {
    const connection = active;
    active = undefined;
    await connection?.disconnect().catch(() => undefined);
    connection?.removeAllListeners();
    connection?.on(ControlEvent.ERROR, () => undefined);
  }

  function wait(reason: Waiting): void {
    reconnect.cancel();
    const retired = retire();
    if (reason === 'offline') {
      void retired.then(streaks.finish);
      live = false;
      viewerEventAt = Number.NEGATIVE_INFINITY;
      roomIdCache.forget(tenantSlug);
    }
    if (waiting !== reason) log('Chờ LIVE miễn phí —', WAITING[reason]);
    waiting = reason;
    report('disconnected', WAITING[reason]);
  }

  async function connect(): Promise<void> {
    reconnect.cancel();
    void retire();
    waiting = undefined;
    offlineAnswers = 0;
    const signing = options.signing.begin();
    const connection = new options.Connection(username, signing.client);
    active = connection;
    latest = connection;
    listenTo(connection, tenantSlug, listenerFor(connection));
    report('connecting');

    const answer = await askTikTok(connection);
    if (active !== connection) return;
    const justShown = answer === 'unknown' && performance.now() - viewerEventAt < FRESH_MS;
    if (answer !== 'live' && !justShown) return wait(answer);
    live = true;
    const postponed = signing.admit();
    if (postponed) return startOver(postponed);

    try {
      await enter(connection);
    } catch (failure) {
      if (active === connection) fail(failure, signing.failed(failure));
      return;
    }
    if (active !== connection) return;

    signing.succeeded();
    reconnect.succeeded();
    messageAt = performance.now();
    log(`Đã kết nối TikTok Live @${username}`);
    report('connected');
  }

  function enter(connection: RoomConnection): Promise<unknown> {
    // What the desk remembers may be the room of an earlier LIVE: what TikTok has just said goes first.
    roomId =
      connection.roomId ||
      roomIdCache.get(tenantSlug, username) ||
      options.roomIdHint(tenantSlug, username);
    const entering = connection.connect(roomId);
    // An attempt that was given up may still succeed, and nobody else would ever close it.
    entering
      .then(() => (active === connection ? undefined : connection.disconnect()))
      .catch(() => undefined);
    const tooLate = 'connect() timeout sau 25s — WebSocket không bắt tay được';
    return withTimeLimit(entering, CONNECT_LIMIT_MS, tooLate);
  }

  function fail(failure: unknown, retry: SigningRetry | undefined): void {
    log('Kết nối thất bại:', firstLine(failure));
    if (retry) {
      startOver(retry);
    } else if (isUserOffline(failure)) {
      report('error', describeConnectError(failure));
      if (latest) wait('offline');
    } else {
      void retire();
      lose(describeConnectError(failure), isSigningRateLimit(failure));
    }
  }

  function startOver({ status, text, waitMs }: SigningRetry): void {
    void retire();
    report(status, text);
    if (latest) reconnect.after(waitMs);
  }

  /** Whoever hears the report may close the room at once. */
  function lose(text: string, rateLimited = false): void {
    report('error', text);
    if (latest) reconnect.schedule(rateLimited);
  }

  /** A failure or a late answer tells nothing, least of all that the streamer is offline. */
  async function askTikTok(connection: RoomConnection): Promise<'live' | Waiting> {
    checking = true;
    try {
      const answer = connection.fetchIsLive();
      const isLive = await withTimeLimit(answer, LIVE_CHECK_LIMIT_MS, 'LIVE probe timeout');
      return isLive ? 'live' : 'offline';
    } catch (failure) {
      log('Không kiểm tra được LIVE:', firstLine(failure));
      return isUserNotFound(failure) ? 'nobody' : 'unknown';
    } finally {
      checking = false;
    }
  }

  async function checkLive(): Promise<void> {
    const since = performance.now();
    const connection = latest;
    if (!connection || checking || (!waiting && since - viewerEventAt < FRESH_MS)) return;

    const answer = await askTikTok(connection);
    if (latest !== connection || viewerEventAt >= since) return;
    offlineAnswers = answer === 'offline' ? offlineAnswers + 1 : 0;
    if (answer === 'live') {
      live = true;
      // A new LIVE may have begun without a word in the room of the last one.
      const isElsewhere = status === 'connected' && connection.roomId !== roomId;
      if (waiting || isElsewhere) void connect();
    } else if (answer === 'offline' && (waiting || offlineAnswers > 1)) {
      wait('offline');
    }
  }

  function checkSilence(): void {
    if (status !== 'connected' || performance.now() - messageAt <= SILENCE_LIMIT_MS) return;
    void retire();
    lose('Kết nối treo (watchdog phát hiện), đang tự kết nối lại');
  }

  const listenerFor = (connection: RoomConnection): RoomListener => ({
    isActive: () => active === connection,
    onEvent: options.onEvent,
    onGift: streaks.receive,
    onMessage() {
      messageAt = performance.now();
    },
    onViewer() {
      viewerEventAt = performance.now();
      live = true;
      offlineAnswers = 0;
      roomIdCache.remember(tenantSlug, username, connection.roomId);
    },
    onStreamEnd: () => wait('offline'),
    onDisconnected: () => lose('Mất kết nối, đang thử lại'),
    onError(info, cause) {
      log('Lỗi kết nối:', firstLine(info), firstLine(cause));
      // While an attempt is under way its own end tells the cause, which this event doesn't know.
      if (status !== 'connected' || COST_ONE_MESSAGE.includes(String(info))) return;
      lose(describeConnectError(info), isSigningRateLimit(info));
    },
  });

  return {
    username,
    state: () => ({
      status,
      error,
      isLive: live !== false,
      ...(waiting === 'offline' && { offlineConfirmed: true }),
      ...(waiting === 'nobody' && { userUnknown: true }),
    }),
    isWaiting: () => waiting !== undefined,
    connect,
    checkLive,
    checkSilence,
    async close() {
      reconnect.cancel();
      latest = undefined;
      log('Đã ngắt kết nối (không còn trong assignments)');
      await retire();
      streaks.finish();
    },
  };
}
