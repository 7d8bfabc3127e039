import { fieldsOf, textOf } from '../lib/read.ts';

export type LiveMode = 'app_direct' | 'vps';

/** The signed-in account of the whole desk. Never holds a password. */
export interface SessionRecord {
  readonly token: string;
  readonly expire: string;
  readonly tenantSlug: string;
  readonly username: string;
  readonly baseUrl: string;
  readonly deviceId: string;
  readonly mode: 'desktop' | 'web';
  readonly warning: string;
  readonly liveMode: LiveMode;
  readonly liveModeManual: boolean;
  readonly tiktokUsername: string;
}

export interface SessionStore {
  read(): SessionRecord | null;
  write(record: SessionRecord): void;
  clear(): void;
  /** The last chance to remove what a sign-out had to leave behind. */
  stop(): void;
}

/**
 * A stored session or a fresh sign-in in its normal form; null when it is none, has ended, or holds a
 * password.
 */
export function readSession(value: unknown, now = Date.now()): SessionRecord | null {
  const stored = fieldsOf(value);
  const token = textOf(stored.token);
  const expire = textOf(stored.expire);
  const tenantSlug = textOf(stored.tenantSlug);
  if (!token || !tenantSlug || stored.password || !(Date.parse(expire) > now)) return null;

  return {
    token,
    expire,
    tenantSlug,
    username: textOf(stored.username),
    baseUrl: textOf(stored.baseUrl),
    deviceId: textOf(stored.deviceId),
    mode: stored.mode === 'web' ? 'web' : 'desktop',
    warning: textOf(stored.warning),
    liveMode: stored.liveMode === 'vps' ? 'vps' : 'app_direct',
    liveModeManual: stored.liveModeManual === true,
    tiktokUsername: textOf(stored.tiktokUsername),
  };
}

/** Looser than the service's own slug rule, which sign-in applies. */
const SCOPE_SLUG = /^[a-z0-9_-]{1,100}$/;

type Account = Pick<SessionRecord, 'tenantSlug' | 'baseUrl'>;

/** Names the account whose data a window shows, without its token; empty when nobody is signed in. */
export function tenantScopeKey(session: Account | null | undefined): string {
  const slug = session?.tenantSlug.toLowerCase() ?? '';
  if (!session || !SCOPE_SLUG.test(slug) || !URL.canParse(session.baseUrl)) return '';

  const base = new URL(session.baseUrl);
  return base.protocol === 'https:' || base.protocol === 'http:' ? `${base.origin}/${slug}` : '';
}
