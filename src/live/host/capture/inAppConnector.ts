/*
 * Assembles the connector from parts that all work on one core and its state object. Stop,
 * hand-over, room wait and start are created in that order, and each is given the ones it has to
 * call, so a failed capture can reach the relay and an ended session can lead back to waiting for
 * the room. The object returned at the end mixes those parts with small actions written here,
 * which change the state directly. Work that outlasts an await checks afterwards whether its
 * account still stands.
 */
import type { LiveConnector, StopReason } from '../../connector.ts';
import { createTestEvent, eventToTestInput } from '../../testEvent.ts';
import { cleanUsername, isSameUser } from '../../username.ts';
import { accepted } from '../serviceReply.ts';
import type { ConnectionManager, ConnectionManagerOptions } from '../tiktok/connectionManager.ts';
import { startGiftMapLoader } from '../tiktok/giftMap.ts';
import type { LiveOutside } from '../tiktok/outside.ts';
import type { RoomIdCache } from '../tiktok/roomIdCache.ts';
import { createAccountChanged } from './accountChanged.ts';
import { type CoreOptions, createConnectorCore } from './connectorCore.ts';
import { cancelWait, clearActivity } from './connectorState.ts';
import { createIngest } from './ingest.ts';
import { createHandOver } from './relayHandover.ts';
import { createSetMode } from './setMode.ts';
import { createStart, type Start } from './startCapture.ts';
import { createStop } from './stopCapture.ts';
import { createRoomWait } from './waitForLive.ts';

export interface InAppLiveConnectorOptions extends Omit<CoreOptions, 'signingBase'> {
  /** TikTok and its signer. */
  readonly outside: LiveOutside;
  readonly roomIdCache?: RoomIdCache;
  readonly createManager?: (options: ConnectionManagerOptions) => ConnectionManager;
  readonly loadGiftMap?: typeof startGiftMapLoader;
  /** Between two looks at a room that is not live yet. */
  readonly liveCheckIntervalMs?: number;
  readonly liveCheckTimeoutMs?: number;
}

/** The one capture of the process. Its creation starts nothing. */
export function createInAppLiveConnector(options: InAppLiveConnectorOptions): LiveConnector {
  const { outside } = options;
  // The signing base comes from outside, which is why the options type leaves it out of what a
  // caller may pass.
  const core = createConnectorCore({ ...options, signingBase: outside.signingBase });
  const { state, service, signedIn, choice, signQuota, publish, snapshot, notify } = core;

  const stop = createStop(core);
  const handOver = createHandOver(core, stop);
  const roomWait = createRoomWait(core, {
    checkIsLive: outside.checkIsLive,
    intervalMs: options.liveCheckIntervalMs ?? 60_000,
    timeoutMs: options.liveCheckTimeoutMs ?? 10_000,
    // The arrow puts off reading start until the wait has found a room. The constant is assigned
    // further down, so passing it directly here would throw a ReferenceError.
    start: (request) => start(request),
  });
  const start: Start = createStart(core, {
    stop,
    handOver,
    ingest: createIngest(core, {
      stop,
      waitAgain: (offlineConfirmed) => {
        // With auto-resume off, the wait begins again only if the room was confirmed offline.
        if (state.autoResume || offlineConfirmed) roomWait.beginLater();
      },
    }),
    async loadOpenRoom() {
      // The import and the connection class are loaded when a start asks for them, so creating the
      // connector does not pay for either.
      const { createOpenRoom } = await import('./roomReports.ts');
      const Connection = await outside.loadConnection();
      // On a shared name the later spread wins: outside overrides options, and the connection
      // class and hand-over named here override both.
      return createOpenRoom(core, { ...options, ...outside, Connection, handOver });
    },
    loadGiftMap: options.loadGiftMap ?? startGiftMapLoader,
  });

  function end(reason: StopReason): void {
    // A start that is still under way is told to give up before the capture is stopped.
    state.pendingStart?.giveUp();
    stop(reason);
  }

  return {
    snapshot,
    accountChanged: createAccountChanged(core, end),
    start,
    stop: end,
    inTurn: core.inTurn,
    channelVersion: core.channelVersion,
    setMode: createSetMode(core, stop),
    refreshSignQuota: signQuota.refresh,

    setUsername(name) {
      const username = cleanUsername(name);
      if (!username) return;
      // Compared before the assignment below; afterwards the two names would be the same and a
      // running wait would never move to the new streamer.
      const isOther = !isSameUser(username, state.username);
      state.username = username;
      choice.save();
      if (state.waitingLive && isOther) void roomWait.begin();
    },

    clearUsername() {
      // While a room is captured, or about to be, its streamer stands.
      if (state.running || state.pendingStart) return;
      if (!state.username && !state.vpsFallbackActive) return;
      cancelWait(state);
      state.username = '';
      state.vpsFallbackActive = false;
      choice.save();
      notify();
    },

    waitForLiveThenStart: roomWait.begin,

    setAutoResume(enabled) {
      // Switching this on starts nothing by itself; the flag is read when the service ends a
      // session. Switching it off also cancels a wait that is already running.
      state.autoResume = enabled;
      if (!enabled) cancelWait(state);
    },

    async simulateEvent(request) {
      const account = signedIn();
      const event = createTestEvent(request);
      // The event is published here first, signed in or not, so a refusal by the service below
      // does not take it back.
      publish(event, {
        tenantSlug: account?.session.tenantSlug ?? 'default',
        username: state.username,
        source: 'simulate_event',
      });

      if (!account) {
        state.message = `Đã tạo sự kiện thử (${event.type}) trong nhật ký App.`;
      } else {
        const input = eventToTestInput(event);
        const error = await accepted(service.tiktokCall(account.session, 'test-event', input)).then(
          () => '',
          (refusal: Error) => refusal.message,
        );
        // The account changed during the call, so neither its error nor its success may be written
        // over the state of the new one.
        if (!account.isCurrent()) return snapshot();
        state.error = error;
        if (!error) state.message = `Đã gửi sự kiện thử (${event.type}) tới Overlay.`;
      }
      notify();
      return snapshot();
    },

    clearEvents() {
      clearActivity(state);
      notify();
      return snapshot();
    },
  };
}
