/*
 * Signs accounts in and out by adding and deleting token-keyed sessions in the store. Desktop and
 * web routes share the same functions, but a desktop session also keeps the device id, and its
 * answer repeats the username.
 */
import { randomBytes } from 'node:crypto';
import { BUILD } from '../../../src/desk/buildSettings.ts';
import { textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import type { StandinCall, StandinRoute } from '../route.ts';

const DAYS_SIGNED_IN = 30;

/** Signs in by the account's name or its channel. */
function signIn({ body, store }: StandinCall, deviceId: string) {
  const name = textOf(body.username).toLowerCase();
  // Only the input is lowercased, so stored usernames and slugs must already be in lower case to
  // match.
  const account = store.accounts.find((one) => one.username === name || one.slug === name);
  if (!account || account.password !== body.password) {
    throw new Refusal(401, 'Sai tài khoản hoặc mật khẩu');
  }

  const token = `${BUILD.tokenPrefixes.desktopSession}${randomBytes(24).toString('hex')}`;
  store.sessions.set(token, { token, slug: account.slug, deviceId });
  // `expire` is worked out for the answer alone; the session stored above holds no end date.
  return {
    success: true,
    token,
    tenantSlug: account.slug,
    expire: new Date(Date.now() + DAYS_SIGNED_IN * 86_400_000).toISOString(),
  };
}

function signOut({ headers, store }: StandinCall) {
  // A missing or unknown token deletes nothing and still succeeds, so signing out can be repeated.
  store.sessions.delete(headers.get('authorization')?.replace(/^Bearer /, '') ?? '');
  return { success: true };
}

export const routes: readonly StandinRoute[] = [
  {
    route: 'POST /api/desktop/login',
    auth: 'none',
    handle: (call) => ({
      ...signIn(call, textOf(call.body.deviceId)),
      username: textOf(call.body.username).toLowerCase(),
    }),
  },
  { route: 'POST /api/auth/login', auth: 'none', handle: (call) => signIn(call, '') },
  { route: 'POST /api/desktop/logout', auth: 'none', handle: signOut },
  { route: 'POST /api/auth/logout', auth: 'none', handle: signOut },
];
