import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createAccounts } from '../../src/account/host/accounts.ts';
import { createServiceClient } from '../../src/account/host/serviceClient.ts';
import type { SessionRecord } from '../../src/account/session.ts';
import type { LiveConnector, LiveConnectorSnapshot } from '../../src/live/connector.ts';
import type { LiveEvent, SimulatedEvent } from '../../src/live/event.ts';
import {
  createInAppLiveConnector,
  type InAppLiveConnectorOptions,
} from '../../src/live/host/capture/inAppConnector.ts';
import { createTakenGifts } from '../../src/live/host/capture/takenGifts.ts';
import type {
  ConnectionManager,
  ConnectionManagerOptions,
  RoomState,
} from '../../src/live/host/tiktok/connectionManager.ts';
import type { LiveOutside } from '../../src/live/host/tiktok/outside.ts';
import { SecureConnection } from '../../src/live/host/tiktok/roomConnection.ts';
import { startServiceStandin } from '../service/service.ts';
import { signInTo } from '../service/signIn.ts';
import type { ServiceStandin } from '../service/standin.ts';

/** A room that the test plays. */
export interface StagedRoom {
  readonly username: string;
  readonly open: boolean;
  say(event: LiveEvent): void;
  report(state: Partial<RoomState>): void;
}

/**
 * The lists and `account` are the very objects that the callbacks fill, so a test sees them grow
 * while it holds the stage.
 */
export interface Stage {
  readonly service: ServiceStandin;
  readonly connector: LiveConnector;
  /** Every room that the connector opened, oldest first. */
  readonly rooms: readonly StagedRoom[];
  readonly heard: (LiveEvent | SimulatedEvent)[];
  readonly states: LiveConnectorSnapshot[];
  /** What is signed in, and how often the connector wrote to it. */
  readonly account: { session: SessionRecord | null; writes: number };
  signIn(username: string, chosen?: Partial<SessionRecord>): Promise<void>;
  end(): Promise<void>;
}

type StageOptions = Partial<Pick<LiveOutside, 'checkIsLive'>> &
  Pick<InAppLiveConnectorOptions, 'liveCheckIntervalMs' | 'liveCheckTimeoutMs'>;

/** For tests: the connector with the real client and the stand-in of the service, but rooms played by the test. */
export async function stageConnector({
  checkIsLive = async () => false,
  ...options
}: StageOptions = {}): Promise<Stage> {
  const service = await startServiceStandin();
  const rooms: StagedRoom[] = [];
  const heard: Stage['heard'] = [];
  const states: LiveConnectorSnapshot[] = [];
  const account: Stage['account'] = { session: null, writes: 0 };

  function createManager({
    onEvent,
    onStatusChange,
  }: ConnectionManagerOptions = {}): ConnectionManager {
    // State and openness belong to the manager, not to a room: rooms pushed by the same manager
    // share both.
    let state: RoomState = { status: 'disconnected', error: '', isLive: true };
    let open = true;
    return {
      // Takes the first assignment and ignores further ones. Each call adds a room, and an empty
      // list adds one with an empty username.
      syncAssignments([assignment]) {
        const { tenantSlug = '', tiktokUsername = '' } = assignment ?? {};
        rooms.push({
          username: tiktokUsername,
          get open() {
            return open;
          },
          say: (event) => onEvent?.(tenantSlug, event),
          report(change) {
            // The old error is cleared before the change is applied. After `report({ error: 'x'
            // })`, a `report({ isLive: false })` leaves the error empty and keeps the status.
            // `isLive` isn't passed to the callback; it is seen through `getStatus`.
            state = { ...state, error: '', ...change };
            onStatusChange?.(tenantSlug, state.status, state.error);
          },
        });
      },
      getStatus: () => state,
      async dispose() {
        open = false;
      },
    };
  }

  // Reads the session through a function, so one assigned later is found without building the
  // accounts anew.
  const accounts = createAccounts({ read: () => account.session });
  const connector = createInAppLiveConnector({
    service: createServiceClient(),
    sessionStore: {
      write(record) {
        account.session = record;
        // Counts the connector's own writes; `signIn` below assigns the session directly and
        // leaves the count alone.
        account.writes += 1;
      },
    },
    onStateChange: (snapshot) => states.push(snapshot),
    onLocalEvent: (event) => heard.push(event),
    outside: {
      loadConnection: async () => SecureConnection,
      checkIsLive,
      signingBase: 'http://127.0.0.1:9',
    },
    takenGifts: createTakenGifts(join(mkdtempSync(join(tmpdir(), 'live-')), 'taken-gifts')),
    // Whatever the connector requests through this gets an empty 503 and never reaches the
    // network.
    fetch: async () => new Response(null, { status: 503 }),
    loadGiftMap: () => undefined,
    createManager,
    ...options,
  });

  const stage: Stage = {
    service,
    connector,
    rooms,
    heard,
    states,
    account,
    async signIn(username, chosen) {
      // The session has to be in place before the connector is told, since `accounts` reads it
      // from there. `chosen` is spread last, so a test can override single fields of the real
      // session.
      account.session = { ...(await signInTo(service, username)), ...chosen };
      connector.accountChanged(accounts.current());
    },
    async end() {
      // The connector stops first, while the service can still answer it.
      connector.stop('logout');
      await service.stop();
    },
  };
  await stage.signIn('lan');
  return stage;
}
