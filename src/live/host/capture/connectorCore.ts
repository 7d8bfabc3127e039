import type { AccountService } from '../../../account/service.ts';
import { type SessionRecord, type SessionStore, sameAccount } from '../../../account/session.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { LiveConnectorSnapshot } from '../../connector.ts';
import type { LiveEvent, LiveEventMeta, SimulatedEvent } from '../../event.ts';
import { countEvent, recentEventRow } from '../../recentEvents.ts';
import { createIpSignQuota, type IpSignQuota } from '../tiktok/signQuota.ts';
import { type AccountChoice, createAccountChoice } from './accountChoice.ts';
import { type ChannelMemory, createChannelMemory } from './channelMemory.ts';
import { type ConnectorState, initialState } from './connectorState.ts';
import type { TakenGifts } from './takenGifts.ts';

export interface CoreOptions {
  readonly service: AccountService;
  readonly sessionStore: SessionStore;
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
  session(): SessionRecord | null;
  /** To be asked after every wait: whether the operation still counts, and its account is still signed in. */
  isCurrent(session: SessionRecord, operation: number): boolean;
  requireCurrent(session: SessionRecord, operation: number): void;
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

  function isCurrent(session: SessionRecord, operation: number): boolean {
    return operation === state.epoch && sameAccount(sessionStore.read(), session);
  }

  function channel(): ChannelMemory {
    const account = state.capture?.session ?? sessionStore.read();
    const username = state.capture?.username ?? state.username;
    const key = [account?.baseUrl, account?.tenantSlug, username.toLowerCase()].join('|');
    const known = channels.get(key) ?? createChannelMemory(key, takenGifts);
    channels.set(key, known);
    return known;
  }

  function snapshot(): LiveConnectorSnapshot {
    const { error, username, recentEvents, running } = state;
    const room = state.manager?.getStatus(state.tenantSlug);
    return {
      success: error === '',
      mode: state.mode,
      vpsFallbackActive: state.vpsFallbackActive,
      running,
      status: state.status,
      isLive: state.isLive,
      offlineConfirmed: room?.offlineConfirmed ?? false,
      userUnknown: room?.userUnknown ?? false,
      undelivered: state.undelivered,
      overdue: running && performance.now() - state.wellAt > OVERDUE_MS,
      sourceActive: state.sourceActive,
      standby: state.standby,
      username,
      tiktokUsername: username,
      tenantSlug: state.tenantSlug,
      hasSession: state.connectorSession !== '',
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
      console.error(`[${state.tenantSlug}]`, failure);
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
    session: () => sessionStore.read(),
    isCurrent,
    requireCurrent(session, operation) {
      if (!isCurrent(session, operation)) throw new Refusal(409, OVERTAKEN);
    },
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
