import type { ChannelConnection } from '../desk/state.ts';
import type { LiveConnectorSnapshot } from './connector.ts';

/** Green, amber, red or grey: whether the events of the stream arrive. */
export type OnAir = 'on' | 'wait' | 'error' | 'off';

const STATUS_TEXTS: Readonly<Record<string, string>> = {
  connected: 'Đang nhận sự kiện',
  connecting: 'Đang kết nối',
  error: 'Lỗi kết nối',
  disconnected: 'Chưa kết nối',
};

export function connectionStatusText(status = ''): string {
  return STATUS_TEXTS[status] ?? 'Chưa cấu hình TikTok';
}

interface Sources {
  readonly unreachable: boolean;
  readonly connection: ChannelConnection | null;
  readonly liveConnector: LiveConnectorSnapshot | null;
}

/** What the tally shows, in one colour and a few words. */
export function readOnAir({ unreachable, connection, liveConnector }: Sources): {
  readonly state: OnAir;
  readonly text: string;
} {
  const status = connection?.status;
  const text = connectionStatusText(status);
  if (unreachable) return { state: 'error', text: 'Mất kết nối với ứng dụng' };
  if (status === 'connected') return { state: 'on', text };
  if (status === 'connecting') return { state: 'wait', text };

  // A capture without a connection goes on looking for the room: it is closed, or there is none.
  const isLooking = liveConnector?.running && liveConnector.status === 'disconnected';
  if (liveConnector?.waitingLive || (isLooking && liveConnector.offlineConfirmed)) {
    return { state: 'wait', text: 'Đang chờ lên LIVE' };
  }
  if (status === 'error' || liveConnector?.status === 'error' || isLooking) {
    return { state: 'error', text: connectionStatusText('error') };
  }
  // The service has not told: a channel that it doesn't know is an empty record.
  if (!connection) return { state: 'wait', text: 'Chưa đọc được trạng thái' };
  return { state: 'off', text };
}
