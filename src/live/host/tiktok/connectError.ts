import { messageOf } from '../../../lib/failure.ts';
import { fieldsOf, listOf } from '../../../lib/read.ts';

/** What went wrong with a room, told from the client library's errors, which only their texts tell apart. */

/** The error's message with those of the requests behind it. */
function wholeText(error: unknown): string {
  const inner = listOf(fieldsOf(fieldsOf(error).config).requestErrs);
  return [error, ...inner].map(messageOf).join(' | ');
}

/** Without the stack or the whole page that the library writes below some messages. */
export function firstLine(error: unknown): string {
  return (messageOf(error).split('\n')[0] ?? '').slice(0, 300);
}

export function isUserNotFound(error: unknown): boolean {
  return /19881007|user_not_found/.test(wholeText(error));
}

export function isUserOffline(error: unknown): boolean {
  const named = error instanceof Error && error.name === 'UserOfflineError';
  return named || /isn.t online|not online/i.test(messageOf(error));
}

/**
 * The library stumbles over the signer's 429 itself: over a header that it looks for in the wrong place,
 * or, when the answer is no JSON, over its first letter.
 */
export function isSigningRateLimit(error: unknown): boolean {
  return (
    error instanceof SyntaxError || /retry-after|SignatureRateLimitError/.test(messageOf(error))
  );
}

/** The sentence for the streamer. The connector tells a signing failure from an offline streamer by its words. */
export function describeConnectError(error: unknown): string {
  if (isSigningRateLimit(error)) {
    return 'TikTok đang giới hạn tốc độ kết nối (SignAPI/EulerStream quá tải) — hệ thống sẽ tự kết nối lại, không cần thao tác gì thêm.';
  }
  if (isUserNotFound(error)) {
    return 'Không tìm thấy tài khoản TikTok này (user_not_found) — vui lòng kiểm tra lại @username.';
  }
  if (/isn't online|UserOfflineError|Failed to extract Room ID from API/.test(wholeText(error))) {
    return "Tài khoản TikTok hiện chưa mở phiên Live (The requested user isn't online) — hệ thống sẽ tự thử lại.";
  }
  return firstLine(error);
}
