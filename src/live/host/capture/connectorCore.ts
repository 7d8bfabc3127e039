import type { Account } from '../../../account/account.ts';
import type { AccountService } from '../../../account/service.ts';
import type { SessionStore } from '../../../account/session.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { LiveConnector, LiveConnectorSnapshot } from '../../connector.ts';
import type { LiveEvent, LiveEventMeta, SimulatedEvent } from '../../event.ts';
import { countEvent, recentEventRow } from '../../recentEvents.ts';
import type { RoomState } from '../tiktok/connectionManager.ts';
import { createIpSignQuota, type IpSignQuota } from '../tiktok/signQuota.ts';
import { type AccountChoice, createAccountChoice } from './accountChoice.ts';
import { type ChannelMemory, createChannelMemory } from './channelMemory.ts';
import { createChannelTurns } from './channelTurns.ts';
import { type ConnectorState, initialState } from './connectorState.ts';
import type { TakenGifts } from './takenGifts.ts';

export interface CoreOptions {
  readonly service: AccountService;
  /** Keeps what the streamer chooses for the next start of the desk. */
  readonly sessionStore: Pick<SessionStore, 'write'>;
  /** Called after every change of the state. */
  readonly onStateChange?: (snapshot: LiveConnectorSnapshot) => void;
  /** Called with every event, before it goes to the service. */
  readonly onLocalEvent?: (event: LiveEvent | SimulatedEvent, meta: LiveEventMeta) => void;
  /** The address of the signing service. */
  readonly signingBase: string;
  readonly takenGifts: TakenGifts;
  /** Asks for the signing quota. */
  readonly fetch?: typeof fetch;
}

/** What every operation of the connector stands on. */
export interface ConnectorCore {
  readonly state: ConnectorState;
  readonly service: AccountService;
  readonly choice: AccountChoice;
  readonly signQuota: IpSignQuota;
  readonly takenGifts: TakenGifts;
  readonly inTurn: LiveConnector['inTurn'];
  readonly channelVersion: LiveConnector['channelVersion'];
  /** The channel's account while it is signed in: for what the service does only for accounts. */
  signedIn(): Account | null;
  /** To be asked after every wait: refuses when something has overtaken the operation. */
  requireCurrent(operation: number): void;
  /** What the connection to the room says of it; nothing without one. */
  room(): RoomState | undefined;
  /** Of the room that is open, else of the one that would open next. */
  channel(): ChannelMemory;
  /** Counts and lists the event, and hands it to its consumers on this machine. */
  publish(event: LiveEvent | SimulatedEvent, meta: LiveEventMeta): void;
  snapshot(): LiveConnectorSnapshot;
  notify(): void;
}

const SHOWN_EVENTS = 25;
const KEPT_EVENTS = 40;
/** Whatever trouble the desk mends sooner is none that the streamer has to act on. */
const OVERDUE_MS = 10_000;

export const OVERTAKEN = 'Kết nối đã dừng hoặc tài khoản đã thay đổi.';

export function createConnectorCore(options: CoreOptions): ConnectorCore {
  const { service, sessionStore, onStateChange, onLocalEvent, signingBase, takenGifts } = options;
  const state = initialState();
  const channels = new Map<string, ChannelMemory>();
  const signQuota = createIpSignQuota({
    signingBase,
    onChange: notify,
    ...(options.fetch && { fetchImpl: options.fetch }),
  });

  const room = () => state.manager?.getStatus(state.machine?.slug ?? '');

  function channel(): ChannelMemory {
    const session = state.account?.session;
    const username = state.capture?.username ?? state.username;
    const key = [session?.baseUrl, session?.tenantSlug, username.toLowerCase()].join('|');
    const known = channels.get(key) ?? createChannelMemory(key, takenGifts);
    channels.set(key, known);
    return known;
  }

  function snapshot(): LiveConnectorSnapshot {
    const { error, username, recentEvents, running } = state;
    const { offlineConfirmed = false, userUnknown = state.userUnknown } = room() ?? {};
    return {
      success: error === '',
      mode: state.mode,
      vpsFallbackActive: state.vpsFallbackActive,
      running,
      status: state.status,
      isLive: state.isLive,
      offlineConfirmed,
      userUnknown,
      undelivered: state.undelivered,
      overdue: running && performance.now() - state.wellAt > OVERDUE_MS,
      sourceActive: state.sourceActive,
      standby: state.standby,
      username,
      tiktokUsername: username,
      tenantSlug: state.account?.session.tenantSlug ?? '',
      hasSession: state.machine !== null,
      signMode: state.signMode,
      signQuota: signQuota.snapshot(),
      waitingLive: state.waitingLive,
      autoResume: state.autoResume,
      error,
      lastError: error,
      message: state.message,
      lastFlushAt: state.lastFlushAt,
      stats: state.stats,
      recentEvents: recentEvents.slice(0, SHOWN_EVENTS),
      leaderboardStorage: 'ram',
      leaderboards: channel().leaderboard.snapshot(),
    };
  }

  /** A consumer's failure must cost neither the event nor the capture. */
  function tell(consumer: () => void): void {
    try {
      consumer();
    } catch (failure) {
      console.error('[Quorvela Desktop]', failure);
    }
  }

  function notify(): void {
    tell(() => onStateChange?.(snapshot()));
  }

  return {
    state,
    service,
    choice: createAccountChoice(state, sessionStore),
    signQuota,
    takenGifts,
    ...createChannelTurns(),
    signedIn: () => (state.account?.isCurrent() ? state.account : null),
    requireCurrent(operation) {
      if (operation !== state.epoch) throw new Refusal(409, OVERTAKEN);
    },
    room,
    channel,
    publish(event, meta) {
      state.stats = countEvent(state.stats, event);
      state.recentEvents = [recentEventRow(event), ...state.recentEvents].slice(0, KEPT_EVENTS);
      tell(() => onLocalEvent?.(event, meta));
    },
    snapshot,
    notify,
  };
}
