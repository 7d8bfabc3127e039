import type { LiveMode, SessionRecord } from '../account/session.ts';
import type { LiveEvent, LiveEventType } from './event.ts';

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

export type StopReason =
  'manual_stop' | 'manual_disconnect' | 'logout' | 'server_shutdown' | 'account_switch';

export interface TestEventInput {
  readonly eventType?: string;
  readonly type?: string;
  readonly payload?: unknown;
}

/** The desk's one capture of the streamer's room. */
export interface LiveConnector {
  snapshot(): LiveConnectorSnapshot;
  refreshSignQuota(options?: { readonly force?: boolean }): Promise<LiveConnectorSnapshot>;
  setMode(mode: LiveMode, options?: { readonly manual?: boolean }): Promise<LiveConnectorSnapshot>;
  setUsername(name: string): void;
  clearUsername(): void;
  start(options: {
    readonly session: SessionRecord | null;
    readonly username?: string;
  }): Promise<LiveConnectorSnapshot>;
  stop(reason: StopReason): Promise<LiveConnectorSnapshot>;
  waitForLiveThenStart(options: {
    readonly session: SessionRecord | null;
  }): Promise<LiveConnectorSnapshot>;
  setAutoResume(enabled: boolean): void;
  simulateEvent(input: TestEventInput): Promise<LiveConnectorSnapshot>;
  clearEvents(): LiveConnectorSnapshot;
}
