/*
 * Turns a connector snapshot into a Vietnamese sentence. The phase from captureState picks the
 * wording; the snapshot itself supplies the name and, in some phases, the mode and the signing
 * mode.
 */
import { captureState } from '../../../live/captureState.ts';
import type { LiveConnectorSnapshot } from '../../../live/connector.ts';

/** The live connection in one line, for the tray. */
export function liveStatusText(live: LiveConnectorSnapshot | null): string {
  if (!live) return '⚪ Chưa kết nối LIVE';

  // An empty username stays empty instead of becoming a lone "@".
  const user = live.username && `@${live.username}`;
  switch (captureState(live).phase) {
    case 'waiting':
      return `⏳ Đang chờ ${user} lên LIVE`;
    case 'connecting':
      return `🔄 Đang kết nối ${user}...`;
    case 'relayed':
      return `☁️ Đang nhận ${user} qua VPS dự phòng`;
    case 'receiving':
      // Mode goes first: a snapshot with both 'vps' and 'system' tells of the VPS in reserve and
      // leaves the key out.
      if (live.mode === 'vps') return `🏠 Đang nhận ${user} bằng máy này (có VPS dự phòng)`;
      if (live.signMode === 'system') return `🔑 Đang nhận ${user} (key hệ thống)`;
      return `🏠 Đang nhận ${user} bằng máy này`;
    case 'undelivered':
      return `⚠️ Máy chủ chưa nhận sự kiện của ${user}`;
    case 'nobody':
      return `⚠️ TikTok không có ${user}`;
    case 'failed':
      return `⚠️ Lỗi kết nối ${user}`;
    case 'off':
      return live.mode === 'vps' ? '☁️ Đang dùng máy chủ VPS' : '⚪ Chưa kết nối LIVE';
  }
}
