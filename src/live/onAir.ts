import type { ChannelConnection } from '../desk/state.ts';
import { type CapturePhase, captureState, type OnAir } from './captureState.ts';
import type { LiveConnectorSnapshot } from './connector.ts';

const TEXTS: Readonly<Record<CapturePhase, string>> = {
  off: 'Chưa kết nối',
  waiting: 'Đang chờ lên LIVE',
  connecting: 'Đang kết nối',
  receiving: 'Đang nhận sự kiện',
  relayed: 'Đang nhận sự kiện',
  undelivered: 'Máy chủ chưa nhận sự kiện',
  nobody: 'Sai tên tài khoản',
  failed: 'Lỗi kết nối',
};

interface Sources {
  readonly unreachable: boolean;
  readonly loggedIn: boolean;
  readonly connection: ChannelConnection | null;
  readonly liveConnector: LiveConnectorSnapshot | null;
}

interface Shown {
  readonly state: OnAir;
  readonly text: string;
}

/** What the window says of the stream, in one colour and a few words. */
export function readOnAir({ unreachable, loggedIn, connection, liveConnector }: Sources): Shown {
  if (unreachable) return { state: 'error', text: 'Mất kết nối với ứng dụng' };
  if (!liveConnector) return { state: 'off', text: TEXTS.off };

  // Else the status is that of this machine's own capture, which may have ended since.
  const isRelays = !connection?.connector_source?.startsWith('app_direct');
  const relay = (isRelays && connection?.status) || '';
  const { phase, onAir } = captureState(liveConnector, relay);
  if (phase === 'connecting' && onAir === 'error') return { state: onAir, text: 'Mất kết nối' };
  if (phase !== 'off') return { state: onAir, text: TEXTS[phase] };

  // The service has not told, though it was asked: a channel that it doesn't know is an empty record.
  if ((loggedIn && !connection) || (liveConnector.vpsFallbackActive && !relay)) {
    return { state: 'wait', text: 'Chưa đọc được trạng thái' };
  }
  const isKnown = connection?.tiktok_username || connection?.status;
  return { state: 'off', text: isKnown ? TEXTS.off : 'Chưa cấu hình TikTok' };
}
