import type { Tone } from '../../interface/ui/kit/index.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';

interface SigningBadge {
  readonly tone: Tone;
  readonly text: string;
}

/** Who signs the connection to the room, and what a failure leads to. Green only while events arrive. */
export function signingBadge(connector: LiveConnectorSnapshot): SigningBadge {
  const { mode, status, username, signMode, running, waitingLive } = connector;
  const receives = running && status === 'connected';
  const who = username ? `@${username}` : 'bạn';

  if (mode === 'vps') {
    if (connector.vpsFallbackActive) {
      const text = '☁️ Đang nhận qua máy chủ VPS dự phòng (kết nối máy này gặp lỗi)';
      return { tone: 'warn', text };
    }
    if (waitingLive) {
      return {
        tone: 'warn',
        text: `⏳ Đang chờ ${who} lên LIVE (ưu tiên máy này • lỗi mới sang VPS)`,
      };
    }
    if (signMode === 'system') {
      return {
        tone: 'warn',
        text: '🔑 Máy này (Key hệ thống) • Tự chuyển qua VPS nếu kết nối lỗi',
      };
    }
    return receives
      ? { tone: 'ok', text: '🏠 Đang nhận bằng máy này • Tự động chuyển qua VPS nếu lỗi' }
      : { tone: 'info', text: '🛡️ Kết nối bằng máy này trước • Tự chuyển qua VPS khi gặp lỗi' };
  }

  if (waitingLive) {
    return { tone: 'warn', text: `⏳ Đang chờ ${who} lên LIVE (chỉ dùng máy này)` };
  }
  if (signMode === 'system') {
    return { tone: 'warn', text: '🔑 Máy này • Key hệ thống (IP máy đã hết hạn mức)' };
  }
  return running
    ? {
        tone: receives ? 'ok' : 'info',
        text: '🏠 Máy này • Hạn mức theo IP máy (không tự kết nối VPS)',
      }
    : { tone: 'info', text: '🏠 Máy này • Sẵn sàng (không tự kết nối VPS)' };
}
