import type { LiveConnector } from '../../connector.ts';
import type { ConnectorCore } from './connectorCore.ts';
import type { Stop } from './stopCapture.ts';

/** Changes what a failure does to the capture. An open one goes on, unless the handover is forced. */
export function createSetMode(core: ConnectorCore, stop: Stop): LiveConnector['setMode'] {
  const { state, choice, snapshot, notify } = core;

  return (mode, { manual = false, forceHandover = false } = {}) => {
    const saved = manual ? { manual: mode === 'vps' } : {};
    if (mode === 'vps' && forceHandover) {
      stop('switch_to_vps');
      choice.save(saved);
      return snapshot();
    }

    // The relay may go on with the room, but it no longer does so for this machine.
    if (state.vpsFallbackActive) state.status = 'disconnected';
    state.vpsFallbackActive = false;
    state.mode = mode;
    state.sourceActive = state.running ? 'local' : 'none';
    state.message = modeMessage(core);
    choice.save(saved);
    notify();
    return snapshot();
  };
}

function modeMessage({ state }: ConnectorCore): string {
  const { mode, capture } = state;
  if (mode === 'vps') {
    return capture
      ? `⚡ Đang nhận LIVE bằng máy này (@${capture.username}) — có máy chủ VPS dự phòng khi lỗi.`
      : '☁️ Chế độ VPS dự phòng: vẫn kết nối bằng máy này trước, chỉ chuyển sang VPS khi gặp lỗi.';
  }
  return capture
    ? `⚡ Đang lấy sự kiện Live trực tiếp trong App (@${capture.username}) — không dùng VPS.`
    : '⚡ Chế độ Kết nối bằng máy này đã sẵn sàng — không tự kết nối VPS.';
}
