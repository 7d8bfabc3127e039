import type { LiveMode } from '../../../account/session.ts';
import type { StopReason } from '../../connector.ts';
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

/** Ends the capture at once. The last events and the release follow by themselves. */
export type Stop = (ending: Ending, error?: string) => void;

export function createStop(core: ConnectorCore): Stop {
  const { state, service, choice, takenGifts, inTurn, notify } = core;

  return (ending, error = '') => {
    const release = releaseAfter(ending, state.mode);
    const { machine } = state;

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
    if (!machine) return;

    // The room is closed here in any case. Without this call the service's session runs out by itself.
    const released = lastEvents
      .then(() => service.localConnectorSessionCall(machine, 'release', release))
      .catch(() => undefined)
      .then(takenGifts.written);
    // It waits for nobody, since it only ends this session; whatever comes next waits for it.
    void inTurn(() => released);
  };
}
