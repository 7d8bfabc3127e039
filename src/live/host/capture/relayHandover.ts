/*
 * Stops a failed capture on this machine and asks the service to take the room over in its place.
 * The epoch is compared before the stop, inside the queued turn and after the call, so a newer
 * operation is not overwritten by the outcome of this one.
 */
import type { LiveConnectorResult } from '../../connector.ts';
import { accepted } from '../serviceReply.ts';
import type { ConnectorCore } from './connectorCore.ts';
import type { Capture } from './connectorState.ts';
import type { Stop } from './stopCapture.ts';

export interface FailedCapture extends Capture {
  /** Why this machine gives up. */
  readonly reason: string;
}

/** Gives the room to the service's relay, unless something has overtaken the capture that failed. */
export type HandOver = (failed: FailedCapture) => Promise<LiveConnectorResult>;

export function createHandOver(core: ConnectorCore, stop: Stop): HandOver {
  const { state, service, inTurn, snapshot, notify } = core;

  return async ({ username, operation, reason }) => {
    const { account } = state;
    // Outside the vps mode, after a newer operation or without an account, nothing is stopped and
    // the caller just gets the reason back as the error.
    if (state.mode !== 'vps' || operation !== state.epoch || !account) {
      return { ...snapshot(), success: false, error: reason };
    }

    stop('switch_to_vps', reason);
    // Read after the stop, so that the checks below compare with the epoch the stop has left
    // behind.
    const handover = state.epoch;
    const isCancelled = () => state.mode !== 'vps' || state.epoch !== handover;

    const failure = await inTurn(async () => {
      if (isCancelled()) return null;
      const asked = service.tiktokCall(account.session, 'start-live', {
        localOnly: false,
        fallbackFromDesktop: true,
        tiktokUsername: username,
      });
      return accepted(asked).then(
        () => null,
        (error: Error) => error,
      );
    });
    // A turn that was cancelled gives null just as a successful call does. Without this check it
    // would be shown as a completed hand-over.
    if (isCancelled()) {
      return { ...snapshot(), success: false, error: 'Đã hủy chuyển sang VPS.' };
    }

    if (failure) {
      state.sourceActive = 'none';
      state.status = 'error';
      state.error = failure.message;
      state.message = `Chưa chuyển được sang VPS: ${failure.message}`;
    } else {
      state.vpsFallbackActive = true;
      state.status = 'connecting';
      state.message = `☁️ Kết nối bằng máy này gặp lỗi (${reason}) — đã tự động chuyển sang máy chủ VPS (dự phòng).`;
    }
    notify();
    return { ...snapshot(), success: !failure, fallbackToVps: !failure };
  };
}
