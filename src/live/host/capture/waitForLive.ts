import type { SessionRecord } from '../../../account/session.ts';
import { withTimeLimit } from '../../../lib/timeLimit.ts';
import { cleanUsername } from '../../username.ts';
import { readSavedChannel } from '../savedChannel.ts';
import type { ConnectorCore } from './connectorCore.ts';
import { cancelWait } from './connectorState.ts';
import type { Start } from './startCapture.ts';

export interface WaitOptions {
  readonly checkIsLive: (username: string) => Promise<boolean>;
  /** Between two looks at the room, and before the desk waits again after the service ended a session. */
  readonly intervalMs: number;
  readonly timeoutMs: number;
  readonly start: Start;
}

export interface RoomWait {
  /** Looks at the room at once and then again and again, and starts the capture when it is live. */
  begin(session: SessionRecord | null): Promise<void>;
  /** Begins after a pause, with whoever is signed in then. */
  beginLater(): void;
}

export function createRoomWait(core: ConnectorCore, options: WaitOptions): RoomWait {
  const { state, service, choice, isCurrent, notify } = core;
  const { checkIsLive, intervalMs, timeoutMs, start } = options;

  /** Whoever starts, stops, or waits anew ends the wait. */
  async function begin(signedIn: SessionRecord | null): Promise<void> {
    choice.follow();
    const isBusy = state.running || state.pendingStart !== null || state.vpsFallbackActive;
    if (!signedIn || isBusy) return;

    const session = signedIn;
    cancelWait(state);
    const wait = state.waitEpoch;
    const operation = state.epoch;

    let username = cleanUsername(state.username || session.tiktokUsername);
    if (!username) {
      const channel = await readSavedChannel(service, session).catch(() => null);
      if (state.waitEpoch !== wait || !isCurrent(session, operation)) return;
      username = channel?.username ?? '';
      if (!username) return;
    }

    state.username = username;
    choice.save();
    state.waitingLive = true;
    state.status = 'waiting_live';
    state.error = '';
    state.message = `Đang chờ @${username} lên LIVE — App sẽ tự kết nối bằng máy này.`;
    notify();
    await look();

    async function look(): Promise<void> {
      const isLive = await isLiveNow(username);
      if (state.waitEpoch !== wait) return;

      if (!isCurrent(session, operation)) {
        cancelWait(state);
        notify();
      } else if (isLive) {
        await start({ session, tiktokUsername: username });
      } else {
        state.waitTimer = setTimeout(look, intervalMs);
      }
    }
  }

  /** A room that can't be looked at, or not in time, counts as not live. */
  const isLiveNow = (username: string) =>
    withTimeLimit(checkIsLive(username), timeoutMs, 'LIVE probe timeout').catch(() => false);

  return {
    begin,
    beginLater() {
      state.waitTimer = setTimeout(() => begin(core.session()), intervalMs);
    },
  };
}
