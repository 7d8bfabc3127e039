import type { LiveMode } from '../../../account/session.ts';
import type { LiveConnectorSnapshot, StopReason } from '../../connector.ts';
import type { ConnectorCore } from './connectorCore.ts';
import { cancelWait, endCapture, forgetAccount } from './connectorState.ts';

/** Beside the host's reasons: a start makes way for itself, the service ended the session, the relay takes over. */
export type Ending = StopReason | 'restart' | 'server_stop' | 'switch_to_vps';

/** What the service does with the room when this machine leaves it. */
interface Release {
  readonly preferLocal: boolean;
  readonly keepLocalOnly: boolean;
  readonly endSession: true;
  readonly handoverToVps: boolean;
}

function releaseAfter(ending: Ending, mode: LiveMode): Release {
  const leavesForGood = ending === 'logout' || ending === 'server_shutdown';
  const keepLocalOnly = mode === 'app_direct' && ending !== 'logout' && ending !== 'switch_to_vps';
  return {
    preferLocal: keepLocalOnly,
    keepLocalOnly,
    endSession: true,
    handoverToVps: ending === 'switch_to_vps' || (mode === 'vps' && leavesForGood),
  };
}

/** Ends the capture. Everything but the service's release has changed when the call returns its promise. */
export type Stop = (ending: Ending, error?: string) => Promise<LiveConnectorSnapshot>;

export function createStop(core: ConnectorCore): Stop {
  const { state, service, choice, takenGifts, session, snapshot, notify } = core;
  let released: Promise<unknown> = Promise.resolve();

  return async (ending, error = '') => {
    const release = releaseAfter(ending, state.mode);
    const account = state.capture?.session ?? session();
    const address = { slug: state.tenantSlug, connectorSession: state.connectorSession };

    if (ending !== 'restart') {
      cancelWait(state);
      state.pendingStart = null;
    }
    const lastEvents = endCapture(state);
    state.error = error;

    if (ending === 'switch_to_vps') {
      state.mode = 'vps';
      state.sourceActive = 'vps';
      choice.save();
      state.message = error
        ? `☁️ Kết nối trên máy gặp lỗi (${error}) — đã tự động chuyển sang máy chủ VPS (dự phòng).`
        : 'Đã chuyển sang máy chủ VPS (dự phòng).';
    } else {
      state.vpsFallbackActive = false;
      state.sourceActive = 'none';
      state.message = 'Đã dừng lấy sự kiện trực tiếp trong App.';
    }
    if (ending === 'logout') forgetAccount(state);
    notify();

    if (account && address.slug && address.connectorSession) {
      // The room is closed here in any case. Without this call the service's session runs out by itself.
      const call = lastEvents
        .then(() =>
          service.localConnectorSessionCall(
            { baseUrl: account.baseUrl, ...address },
            'release',
            release,
          ),
        )
        .catch(() => undefined)
        .then(takenGifts.written);
      released = Promise.all([released, call]);
    }
    // Whoever stops a second time, or starts anew, finds the last session released.
    await released;
    return snapshot();
  };
}
