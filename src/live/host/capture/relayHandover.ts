import type { SessionRecord } from '../../../account/session.ts';
import type { LiveConnectorResult } from '../../connector.ts';
import { accepted } from '../serviceReply.ts';
import type { ConnectorCore } from './connectorCore.ts';
import type { Stop } from './stopCapture.ts';

export interface FailedCapture {
  readonly session: SessionRecord;
  readonly username: string;
  readonly operation: number;
  /** Why this machine gives up. */
  readonly reason: string;
}

/** Gives the room to the service's relay, unless something has overtaken the capture that failed. */
export type HandOver = (failed: FailedCapture) => Promise<LiveConnectorResult>;

export function createHandOver(core: ConnectorCore, stop: Stop): HandOver {
  const { state, service, isCurrent, snapshot, notify } = core;

  return async ({ session, username, operation, reason }) => {
    if (state.mode !== 'vps' || operation !== state.epoch) {
      return { ...snapshot(), success: false, error: reason };
    }

    const stopped = stop('switch_to_vps', reason);
    const handover = state.epoch;
    await stopped;
    const isCancelled = () => state.mode !== 'vps' || !isCurrent(session, handover);
    const cancelled = () => ({ ...snapshot(), success: false, error: 'Đã hủy chuyển sang VPS.' });
    if (isCancelled()) return cancelled();

    const failure = await accepted(
      service.tiktokCall(session, 'start-live', {
        localOnly: false,
        fallbackFromDesktop: true,
        tiktokUsername: username,
      }),
    ).then(
      () => null,
      (error: Error) => error,
    );
    if (isCancelled()) return cancelled();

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
