/*
 * Sums up how the connection is made, as one tone and one line of text for the user. The cases are
 * tried in a fixed order and the first that fits returns, so a later case can rely on the earlier
 * ones being ruled out.
 */
import type { Tone } from '../../interface/ui/kit/index.ts';
import { captureState } from '../captureState.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';

interface SigningBadge {
  readonly tone: Tone;
  readonly text: string;
}

/** Who signs the connection to the room, and what a failure leads to. Green only while events arrive. */
export function signingBadge(connector: LiveConnectorSnapshot): SigningBadge {
  const { mode, username, signMode, running } = connector;
  const { phase } = captureState(connector);
  const hasBackup = mode === 'vps';
  const who = username ? `@${username}` : 'bạn';

  // Comes first, so an active fallback is told even while the phase is waiting or the system
  // signs.
  if (hasBackup && connector.vpsFallbackActive) {
    const text = '☁️ Đang nhận qua máy chủ VPS dự phòng (kết nối máy này gặp lỗi)';
    return { tone: 'warn', text };
  }
  if (phase === 'waiting') {
    const then = hasBackup ? 'ưu tiên máy này • lỗi mới sang VPS' : 'chỉ dùng máy này';
    return { tone: 'warn', text: `⏳ Đang chờ ${who} lên LIVE (${then})` };
  }
  // Returns a warning even when the phase is receiving; the green tone is reached only past this
  // point.
  if (signMode === 'system') {
    const text = hasBackup
      ? '🔑 Máy này (Key hệ thống) • Tự chuyển qua VPS nếu kết nối lỗi'
      : '🔑 Máy này • Key hệ thống (IP máy đã hết hạn mức)';
    return { tone: 'warn', text };
  }

  const tone = phase === 'receiving' ? 'ok' : 'info';
  if (hasBackup) {
    const text =
      phase === 'receiving'
        ? '🏠 Đang nhận bằng máy này • Tự động chuyển qua VPS nếu lỗi'
        : '🛡️ Kết nối bằng máy này trước • Tự chuyển qua VPS khi gặp lỗi';
    return { tone, text };
  }
  // Follows `running`, not the phase: a running connector that receives nothing yet shows this
  // text in the info tone.
  const text = running
    ? '🏠 Máy này • Hạn mức theo IP máy (không tự kết nối VPS)'
    : '🏠 Máy này • Sẵn sàng (không tự kết nối VPS)';
  return { tone, text };
}
