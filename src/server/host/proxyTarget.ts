import type { SessionRecord } from '../../account/session.ts';

const MIB = 1024 * 1024;

/** Routes of the service as a whole, which no channel has. */
const PLATFORM = /^\/api\/(desktop|landing|register|verify|help)(\/|$)/i;
const GAME_AUDIO =
  /\/api\/tiktok\/(temple|tutien|cauca|dabong|cultivation|fishing|football)-audio$/i;

/** The service's path for a path of the local server: what names no channel is meant for the session's. */
export function servicePath(path: string, session: SessionRecord | null): string {
  const isChannelRoute = /^\/(api|exec)(\/|$)/.test(path) && !PLATFORM.test(path);
  return session?.tenantSlug && isChannelRoute ? `/${session.tenantSlug}${path}` : path;
}

export function isUpload(method: string | undefined, path: string): boolean {
  return method === 'POST' && /api\/upload$/i.test(path);
}

export interface ProxyLimits {
  readonly maxBytes: number;
  readonly tooLarge: string;
  readonly timeoutMs: number;
}

const OTHERS: ProxyLimits = {
  maxBytes: 25 * MIB,
  tooLarge: 'Dữ liệu gửi lên vượt quá giới hạn cho phép (25 MB).',
  timeoutMs: 60_000,
};

export function limitsOf(method: string | undefined, path: string): ProxyLimits {
  if (isUpload(method, path)) {
    return {
      // A file of 100 MB and the form around it.
      maxBytes: 110 * MIB,
      tooLarge: 'Tệp tải lên vượt quá dung lượng cho phép (tối đa 100 MB).',
      timeoutMs: 600_000,
    };
  }
  if (path.endsWith('/api/tiktok/gift-jar-image')) return { ...OTHERS, timeoutMs: 200_000 };
  return GAME_AUDIO.test(path) ? { ...OTHERS, timeoutMs: 85_000 } : OTHERS;
}
