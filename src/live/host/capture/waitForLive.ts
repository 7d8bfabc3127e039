import { withTimeLimit } from '../../../lib/timeLimit.ts';
import { readSavedChannel } from '../savedChannel.ts';
import { describeConnectError, isUserNotFound } from '../tiktok/connectError.ts';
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
  begin(): Promise<void>;
  /** Begins after a pause. */
  beginLater(): void;
}

export function createRoomWait(core: ConnectorCore, options: WaitOptions): RoomWait {
  const { state, service, signedIn, choice, notify } = core;
  const { checkIsLive, intervalMs, timeoutMs, start } = options;

  /** Whoever starts, stops, or waits anew ends the wait. */
  async function begin(): Promise<void> {
    const account = signedIn();
    const isBusy = state.running || state.pendingStart !== null || state.vpsFallbackActive;
    if (!account || isBusy) return;

    cancelWait(state);
    const wait = state.waitEpoch;
    let { username } = state;
    if (!username) {
      const channel = await readSavedChannel(service, account.session).catch(() => null);
      if (state.waitEpoch !== wait) return;
      username = channel?.username ?? '';
      if (!username) return;
    }

    state.username = username;
    choice.save();
    state.waitingLive = true;
    state.status = 'waiting_live';
    state.error = '';
    tell(false);
    await look();

    function tell(userUnknown: boolean): void {
      state.userUnknown = userUnknown;
      state.message = userUnknown
        ? `Kết nối @${username}: ${describeConnectError('user_not_found')}`
        : `Đang chờ @${username} lên LIVE — App sẽ tự kết nối bằng máy này.`;
      notify();
    }

    async function look(): Promise<void> {
      const found = await lookAt(username);
      if (state.waitEpoch !== wait) return;

      // Without an account nobody could open the room: the same one may sign in again.
      if (found === 'live' && signedIn()) {
        await start({ tiktokUsername: username });
      } else {
        if (found !== 'unclear') tell(found === 'nobody');
        state.waitTimer = setTimeout(look, intervalMs);
      }
    }
  }

  async function lookAt(username: string): Promise<'live' | 'offline' | 'nobody' | 'unclear'> {
    try {
      const answer = checkIsLive(username);
      const isLive = await withTimeLimit(answer, timeoutMs, 'LIVE probe timeout');
      return isLive ? 'live' : 'offline';
    } catch (failure) {
      return isUserNotFound(failure) ? 'nobody' : 'unclear';
    }
  }

  return {
    begin,
    beginLater() {
      state.waitTimer = setTimeout(begin, intervalMs);
    },
  };
}
