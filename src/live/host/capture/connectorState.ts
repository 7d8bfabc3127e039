import type { Account } from '../../../account/account.ts';
import type { ConnectorAddress } from '../../../account/service.ts';
import type { LiveMode } from '../../../account/session.ts';
import type {
  LiveConnectorResult,
  LiveConnectorStats,
  LiveStatus,
  RecentEventRow,
  SignMode,
} from '../../connector.ts';
import { NO_STATS } from '../../recentEvents.ts';
import type { ConnectionManager } from '../tiktok/connectionManager.ts';
import type { Delivery } from './delivery.ts';

/** One opening of the room, with the count of `epoch` with which it began. */
export interface Capture {
  /** The room's streamer. The connector's `username` may be another by now: the choice for the next start. */
  readonly username: string;
  readonly operation: number;
}

/** A start on its way. */
export interface PendingStart {
  readonly username: string;
  readonly result: Promise<LiveConnectorResult>;
  /** Whoever waits for the result gets it at once: the start was stopped. */
  readonly giveUp: () => void;
}

/** What the connector's operations share. Whoever changes it calls `notify`. */
export interface ConnectorState {
  mode: LiveMode;
  /** The capture stands; false while it is being opened. */
  running: boolean;
  status: LiveStatus;
  isLive: boolean;
  /** Which side feeds the room: "none", "local", "vps", or what the service calls it. */
  sourceActive: string;
  /** The relay receives first, this machine stands by. */
  standby: boolean;
  username: string;
  /** Whose channel it is. When the sign-in has ended, it is still theirs. */
  account: Account | null;
  /** This machine's own session at the service. It knows nothing of the account's. */
  machine: ConnectorAddress | null;
  error: string;
  message: string;
  lastFlushAt: string;
  signMode: SignMode;
  vpsFallbackActive: boolean;
  autoResume: boolean;
  stats: LiveConnectorStats;
  recentEvents: readonly RecentEventRow[];
  /** Whose room they are of. */
  activityOf: string;
  /** Why the service did not take the last events. */
  undelivered: string;
  /** When the room last was as it should be, up to the service; by the steady clock. */
  wellAt: number;

  /** Counts the captures that began or ended: an operation that finds another number was overtaken. */
  epoch: number;
  capture: Capture | null;
  pendingStart: PendingStart | null;
  manager: ConnectionManager | null;
  delivery: Delivery | null;
  flushTimer: NodeJS.Timeout | undefined;
  /** When the service hears of the capture's state again, events or not; by the steady clock. */
  nextFlushAt: number;

  waitingLive: boolean;
  /** Whoever is waited for: TikTok knows nobody of that name. */
  userUnknown: boolean;
  /** Counts the waits for the room in the same way. */
  waitEpoch: number;
  waitTimer: NodeJS.Timeout | undefined;
}

export function initialState(): ConnectorState {
  return {
    mode: 'app_direct',
    running: false,
    status: 'disconnected',
    isLive: false,
    sourceActive: 'none',
    standby: false,
    username: '',
    account: null,
    machine: null,
    error: '',
    message: 'Chế độ Kết nối bằng máy này (mặc định) đã sẵn sàng.',
    lastFlushAt: '',
    signMode: 'ip',
    vpsFallbackActive: false,
    autoResume: false,
    stats: NO_STATS,
    recentEvents: [],
    activityOf: '',
    undelivered: '',
    wellAt: 0,
    epoch: 0,
    capture: null,
    pendingStart: null,
    manager: null,
    delivery: null,
    flushTimer: undefined,
    nextFlushAt: 0,
    waitingLive: false,
    userUnknown: false,
    waitEpoch: 0,
    waitTimer: undefined,
  };
}

/**
 * Closes the room on this machine. Everything has changed when the call returns its promise, which settles
 * when the last events have gone to the service, or after about a second.
 */
export async function endCapture(state: ConnectorState): Promise<void> {
  const { manager, delivery } = state;
  state.epoch += 1;
  clearTimeout(state.flushTimer);
  Object.assign(state, {
    running: false,
    capture: null,
    manager: null,
    delivery: null,
    machine: null,
    status: 'disconnected',
    isLive: false,
    standby: false,
    error: '',
    undelivered: '',
  } satisfies Partial<ConnectorState>);
  await delivery?.finish(manager?.dispose());
}

/** Ends the wait for the room, and the pause before the next one. */
export function cancelWait(state: ConnectorState): void {
  state.waitEpoch += 1;
  clearTimeout(state.waitTimer);
  if (state.waitingLive && state.status === 'waiting_live') state.status = 'disconnected';
  state.waitingLive = false;
  state.userUnknown = false;
}

export function clearActivity(state: ConnectorState): void {
  state.stats = NO_STATS;
  state.recentEvents = [];
}

/** Nothing is left of the account. */
export function forgetAccount(state: ConnectorState): void {
  const { mode, username, account, lastFlushAt, message } = initialState();
  Object.assign(state, { mode, username, account, lastFlushAt, message });
  clearActivity(state);
}
