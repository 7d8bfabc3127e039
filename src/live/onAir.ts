import type { ChannelConnection } from '../desk/state.ts';
import { type CapturePhase, type CaptureState, captureState, type OnAir } from './captureState.ts';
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
  readonly connection: ChannelConnection | null;
  readonly liveConnector: LiveConnectorSnapshot | null;
}

interface Shown {
  readonly phase: CaptureState['phase'];
  readonly state: OnAir;
  readonly text: string;
}

/** What the window says of the stream, in one colour and a few words. */
export function readOnAir({ unreachable, connection, liveConnector }: Sources): Shown {
  if (unreachable) return { phase: 'failed', state: 'error', text: 'Mất kết nối với ứng dụng' };
  if (!liveConnector) return { phase: 'off', state: 'off', text: TEXTS.off };

  // Else the status is that of this machine's own capture, which may have ended since.
  const isRelays = !connection?.connector_source?.startsWith('app_direct');
  const { phase, onAir } = captureState(liveConnector, isRelays ? connection?.status : '');
  if (phase === 'connecting' && onAir === 'error') {
    return { phase, state: onAir, text: 'Mất kết nối' };
  }
  if (phase !== 'off') return { phase, state: onAir, text: TEXTS[phase] };

  // The service has not told: a channel that it doesn't know is an empty record.
  if (!connection) return { phase, state: 'wait', text: 'Chưa đọc được trạng thái' };
  const isKnown = connection.tiktok_username || connection.status;
  return { phase, state: 'off', text: isKnown ? TEXTS.off : 'Chưa cấu hình TikTok' };
}
