import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { startServiceStandin } from '../../../standins/service/service.ts';
import type { ServiceStandin } from '../../../standins/service/standin.ts';
import type { SessionRecord } from '../session.ts';
import { createServiceClient } from './serviceClient.ts';

/**
 * Sixteen characters, the shortest id that the pattern in deviceId.ts accepts.
 */
const DEVICE = 'device-of-a-test';
const DAY_MS = 86_400_000;
const client = createServiceClient();
let service: ServiceStandin;

beforeAll(async () => {
  service = await startServiceStandin();
});
afterEach(() => service.calm());
afterAll(() => service.stop());

/**
 * The slash after the address is deliberate: the session must come back with the base URL that has
 * none. `more` is spread last, so it can add options or replace a credential.
 */
const signIn = (username = 'lan', more = {}) =>
  client.loginAccount(`${service.url}/`, {
    username,
    password: 'lan-2025',
    deviceId: DEVICE,
    ...more,
  });

test('a sign-in gives a session of its own, and a sign-out ends it', async () => {
  // The blanks and capitals must be gone from the name in the session.
  const session = await signIn(' LAN ');
  expect(session).toMatchObject({
    baseUrl: service.url,
    tenantSlug: 'lan-live',
    username: 'lan',
    deviceId: DEVICE,
    mode: 'desktop',
    warning: '',
    liveMode: 'app_direct',
  });
  // A stored record that holds a password reads as signed out, so one left in here would cost the
  // user the sign-in at the next read.
  expect(session).not.toHaveProperty('password');

  await client.logoutAccount(session);
  // `logoutAccount` resolves even when its request fails, so only the service's own list shows
  // that the token has ended.
  expect(service.sessions.has(session.token)).toBe(false);
});

test.each([
  ['a service elsewhere', 'https://evil.example', {}, 'Địa chỉ máy chủ không hợp lệ'],
  ['a blank name', '', { username: '  ' }, 'Thiếu tài khoản hoặc mật khẩu'],
  ['a long name', '', { username: 'x'.repeat(65) }, 'Tài khoản hoặc mật khẩu không hợp lệ'],
  ['a broken device id', '', { deviceId: 'x' }, 'Thiếu mã máy'],
  ['a wrong password', '', { password: ' ' }, 'Sai tài khoản hoặc mật khẩu'],
])('%s is refused', async (_, baseUrl, changes, message) => {
  const credentials = { username: 'lan', password: 'lan-2025', deviceId: DEVICE, ...changes };
  await expect(client.loginAccount(baseUrl || service.url, credentials)).rejects.toMatchObject({
    status: 401,
    message,
  });
});

test('the web route follows only when the desktop route is missing and the user agreed', async () => {
  // A desktop route that answers with a failure does exist, so the user's consent to the web route
  // changes nothing and the service's message is passed on.
  service.trouble('/api/desktop/login', { kind: 'refuse', status: 500, error: 'Bảo trì' });
  await expect(signIn('lan', { allowWebLogin: true })).rejects.toThrow('Bảo trì');

  const error = 'Không tìm thấy API này';
  // This error text is what marks the route as missing, although the answer arrives as an ordinary
  // reply with `success: false`.
  service.trouble('/api/desktop/login', { kind: 'answer', body: { success: false, error } });
  // Without consent, the refusal carries a field that tells the caller to ask the user and then
  // sign in again with `allowWebLogin`.
  await expect(signIn()).rejects.toMatchObject({ fields: { requiresWebLoginConfirmation: true } });
  const session = await signIn('lan', { allowWebLogin: true });
  expect(session).toMatchObject({
    mode: 'web',
    warning: expect.stringContaining('Phiên web đang mở'),
  });
});

test.each([
  ['without an end', { tenantSlug: 'lan-live' }],
  ['for a channel that has no address', { tenantSlug: 'lan live', expire: '2999-01-01' }],
])('a sign-in %s would read as signed out, and is refused', async (_, body) => {
  // The answer claims success and has a token, so the refusal can only come from the missing end
  // or from the blank in the channel's name.
  service.trouble('/api/desktop/login', {
    kind: 'answer',
    body: { success: true, token: 'qvd_1', ...body },
  });
  await expect(signIn()).rejects.toThrow('Phản hồi không hợp lệ');
});

test.each([
  ['is down', { kind: 'refuse', status: 503 }, 'sự cố (HTTP 503)'],
  ['answers with a page', { kind: 'garbage' }, 'sự cố (HTTP 200)'],
  ['forgets the token', { kind: 'answer', body: { success: true } }, 'sự cố (HTTP 200)'],
  ['says no', { kind: 'refuse', status: 401 }, 'Sai tài khoản hoặc mật khẩu'],
  ['says no in its own way', { kind: 'answer', body: { success: false } }, 'Sai tài khoản'],
] as const)('when the service %s, nothing else is blamed', async (_, trouble, message) => {
  // The expected texts are parts of the message. A service that is down or answers nonsense is
  // named with its HTTP status, so the user doesn't go looking for a mistake in the password.
  service.trouble('/api/desktop/login', trouble);
  await expect(signIn()).rejects.toThrow(message);
});

test('a clock that is weeks ahead or behind is named', async () => {
  // Only `Date` is faked, so the timers behind the real request keep running. The clock is 40 days
  // ahead and the session ends 10 days before that, which is 30 days from the real now: a good
  // session that looks long over.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 40 * DAY_MS });
  const session = { success: true, token: 'qvd_1', tenantSlug: 'lan-live' };
  const expire = new Date(Date.now() - 10 * DAY_MS).toISOString();
  service.trouble('/api/desktop/login', { kind: 'answer', body: { ...session, expire } });
  await expect(signIn()).rejects.toThrow('đồng hồ');
  vi.useRealTimers();

  // A clock that is behind shows up earlier, as a certificate that is not valid yet. The replaced
  // `fetch` fails as Node's does, with the code in `cause`.
  const behind = createServiceClient({
    async fetch() {
      throw new TypeError('fetch failed', { cause: { code: 'CERT_NOT_YET_VALID' } });
    },
  });
  const credentials = { username: 'lan', password: 'lan-2025', deviceId: DEVICE };
  await expect(behind.loginAccount(service.url, credentials)).rejects.toThrow('đồng hồ');
});

test('a redirect never carries the password along', async () => {
  service.trouble('/api/desktop/login', { kind: 'redirect', to: '/api/auth/login' });
  service.forget();
  await expect(signIn()).rejects.toThrow('Không kết nối được Quorvela');
  // The redirect's target is on the same server and still gets no request: `requestService` lets
  // `fetch` fail on a redirect instead of following it.
  expect(service.requests.map(({ path }) => path)).toEqual(['/api/desktop/login']);
});

test('a command gives the reply, or why not', async () => {
  const session = await signIn();
  expect(await client.tiktokCall(session, 'connect', { tiktokUsername: '@lan' })).toMatchObject({
    success: true,
  });
  // The name given to `connect` comes back without its @, which also shows that both commands
  // reached the same channel.
  expect(await client.tiktokCall(session, 'status')).toMatchObject({
    success: true,
    reply: { connection: { tiktok_username: 'lan' } },
  });

  // The action is called `event-test`, but the client sends it to `test-event`, so the trouble has
  // to be set there.
  const route = '/lan-live/api/tiktok/test-event';
  service.trouble(route, { kind: 'refuse', status: 409, error: 'Bận' });
  expect(await client.tiktokCall(session, 'event-test')).toEqual({
    success: false,
    status: 409,
    error: 'Bận',
  });
  // A body that can't be read has no `error` field, so the client's own text fills in.
  service.trouble(route, { kind: 'garbage' });
  expect(await client.tiktokCall(session, 'event-test')).toMatchObject({
    error: 'Phản hồi không hợp lệ',
  });

  const ended: SessionRecord = { ...session, token: 'qvd_ended' };
  expect(await client.tiktokCall(ended, 'status')).toMatchObject({
    status: 401,
    error: 'Phiên hết hạn. Đăng nhập lại.',
  });
  // Without a channel there is no address to ask. The result is made before any request and
  // therefore has no status.
  expect(await client.tiktokCall({ ...session, tenantSlug: '' }, 'status')).toEqual({
    success: false,
    error: 'Phiên không hợp lệ',
  });
});

test("the connector's own calls carry nothing of the account", async () => {
  const address = { baseUrl: service.url, slug: 'lan-live', connectorSession: 'qc_1' };
  service.forget();
  await client.localConnectorSessionCall(address, 'ingest', { events: [] });
  // Node gives header names in lower case, whatever case the client sent them in.
  const headers = service.requests[0]?.headers;
  expect(headers).toMatchObject({ 'x-connector-session': 'qc_1' });
  expect(headers).not.toHaveProperty('authorization');
  expect(headers).not.toHaveProperty('x-quorvela-device');
});

test('the overlay link carries its key as a fragment', async () => {
  const session = await signIn();
  // The key is `overlay+lan-live/key`; its plus sign and slash must arrive encoded as %2B and %2F.
  // Browsers don't send a fragment to the server.
  expect(await client.readOverlayUrl(session)).toBe(
    `${service.url}/lan-live/overlay/#overlay_token=overlay%2Blan-live%2Fkey`,
  );
  service.trouble('/lan-live/api/overlay/link', { kind: 'refuse', status: 503 });
  await expect(client.readOverlayUrl(session)).rejects.toThrow('Không lấy được mã link Overlay');
});
