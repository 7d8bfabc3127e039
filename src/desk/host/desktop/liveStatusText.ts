import type { LiveConnectorSnapshot } from '../../../live/connector.ts';

/** What of the capture the tray tells. */
export type TrayLiveState = Pick<
  LiveConnectorSnapshot,
  'status' | 'vpsFallbackActive' | 'running' | 'mode' | 'signMode' | 'username'
>;

/** The live connection in one line. */
export function liveStatusText(live: TrayLiveState | null): string {
  if (!live) return '⚪ Chưa kết nối LIVE';

  const user = live.username && `@${live.username}`;
  if (live.status === 'waiting_live') return `⏳ Đang chờ ${user} lên LIVE`;
  if (live.vpsFallbackActive) return `☁️ Đang nhận ${user} qua VPS dự phòng`;
  if (live.running && live.status === 'connected') {
    if (live.mode === 'vps') return `🏠 Đang nhận ${user} bằng máy này (có VPS dự phòng)`;
    if (live.signMode === 'system') return `🔑 Đang nhận ${user} (key hệ thống)`;
    return `🏠 Đang nhận ${user} bằng máy này`;
  }
  if (live.running) return `🔄 Đang kết nối ${user}...`;
  return live.mode === 'vps' ? '☁️ Đang dùng máy chủ VPS' : '⚪ Chưa kết nối LIVE';
}
