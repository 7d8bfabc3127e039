import type { Account } from '../account/account.ts';
import type { LiveMode } from '../account/session.ts';
import type { Fields } from '../lib/read.ts';
import type { LiveEvent, LiveEventType } from './event.ts';
import type { LeaderboardSnapshot } from './leaderboard.ts';

export type LiveStatus = 'disconnected' | 'waiting_live' | 'connecting' | 'connected' | 'error';
export type SignMode = 'ip' | 'system';

export interface SignQuotaWindow {
  readonly max: number;
  readonly remaining: number;
  readonly resetAt: string | null;
}

export interface IpSignQuotaSnapshot {
  readonly scope: 'ip';
  readonly loading: boolean;
  readonly checkedAt: string | null;
  readonly error: string;
  readonly stale: boolean;
  readonly availableNow: number | null;
  readonly windows: Readonly<Record<'day' | 'hour' | 'minute', SignQuotaWindow>> | null;
}

export interface LiveConnectorStats {
  readonly comments: number;
  readonly gifts: number;
  readonly likes: number;
  readonly follows: number;
  readonly joins: number;
  readonly shares: number;
  readonly ingested: number;
  readonly pushed: number;
}

export interface RecentEventRow {
  readonly id: string;
  readonly type: LiveEventType;
  readonly user: string;
  readonly nickname: string;
  readonly uniqueId: string;
  readonly giftName: string;
  readonly repeatCount: number;
  readonly coins: number;
  readonly comment: string;
  readonly summary: string;
  readonly timestamp: number;
  readonly timeText: string;
}

/** What everyone sees of the capture: the interface, the tray, the updater. */
export interface LiveConnectorSnapshot {
  readonly success: boolean;
  readonly mode: LiveMode;
  readonly vpsFallbackActive: boolean;
  readonly running: boolean;
  readonly status: LiveStatus;
  readonly isLive: boolean;
  readonly offlineConfirmed: boolean;
  /** TikTok knows nobody of the captured name. */
  readonly userUnknown: boolean;
  /** Why the service did not take the last events; empty while it does. */
  readonly undelivered: string;
  /** For more than ten seconds nothing of the captured room has reached the service, though the streamer is live. */
  readonly overdue: boolean;
  readonly sourceActive: string;
  readonly standby: boolean;
  readonly username: string;
  readonly tiktokUsername: string;
  readonly tenantSlug: string;
  readonly hasSession: boolean;
  readonly signMode: SignMode;
  readonly signQuota: IpSignQuotaSnapshot;
  readonly waitingLive: boolean;
  readonly autoResume: boolean;
  readonly error: string;
  readonly lastError: string;
  readonly message: string;
  readonly lastFlushAt: string;
  readonly stats: LiveConnectorStats;
  readonly recentEvents: readonly RecentEventRow[];
  readonly leaderboardStorage: 'ram';
  readonly leaderboards: LeaderboardSnapshot;
}

/** How a start or a handover ended: the state after it, whose `success` and `error` are the operation's own. */
export interface LiveConnectorResult extends LiveConnectorSnapshot {
  /** The capture is open, or was already open for that user. */
  readonly accepted?: boolean;
  /** The service began the session but can't give this machine the room. */
  readonly serverStarted?: boolean;
  /** The service's relay has taken the room over. */
  readonly fallbackToVps?: boolean;
}

/** The body of one delivery to the service; the field names are the service's. */
export interface IngestBatch {
  readonly events: readonly LiveEvent[];
  readonly status: LiveStatus;
  readonly error: string;
  readonly isLive: boolean;
  readonly offlineConfirmed?: true;
  readonly preferLocal: boolean;
}

/** Why the host stops the capture: it decides what the service does with the room afterwards. */
export type StopReason = 'manual_stop' | 'manual_disconnect' | 'logout' | 'server_shutdown';

export interface TestEventRequest {
  /** A gift unless it names another type of event. */
  readonly type?: string;
  /** Laid over the sample's own payload. */
  readonly payload?: Fields;
}

/**
 * The desk's one capture of the streamer's room. It belongs to the account's channel, and has a session of its own at
 * the service: it goes on when the sign-in ends. No operation throws: a failure stands in the result and in the snapshot.
 */
export interface LiveConnector {
  snapshot(): LiveConnectorSnapshot;
  /** Only another account ends what the last one has captured. */
  accountChanged(account: Account | null): void;
  refreshSignQuota(options?: { readonly force?: boolean }): Promise<IpSignQuotaSnapshot>;
  setMode(
    mode: LiveMode,
    options?: {
      /** The streamer's own choice: it survives the next start of the desk. */
      readonly manual?: boolean;
      /** Hands a running capture to the service's relay at once. */
      readonly forceHandover?: boolean;
    },
  ): LiveConnectorSnapshot;
  setUsername(name: string): void;
  clearUsername(): void;
  /** Without a user name: the connector's own, else the service's channel. */
  start(options?: { readonly tiktokUsername?: string }): Promise<LiveConnectorResult>;
  /** Everything has ended here when it returns. The service hears of it in its turn. */
  stop(reason: StopReason): void;
  /**
   * Runs what changes the channel at the service, once it has heard everything from before, the capture's own calls
   * included. A late "disconnect" would end the next live.
   */
  inTurn<T>(run: () => Promise<T>): Promise<T>;
  /** Another one after each such change; none while the service has yet to hear of something. */
  channelVersion(): number | undefined;
  /** Settles after the first look at the room. */
  waitForLiveThenStart(): Promise<void>;
  setAutoResume(enabled: boolean): void;
  simulateEvent(request: TestEventRequest): Promise<LiveConnectorSnapshot>;
  clearEvents(): LiveConnectorSnapshot;
}
