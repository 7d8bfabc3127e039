/*
 * Runs a whole desk against a simulated web service and, in one test, a simulated TikTok, mostly
 * through the local HTTP calls that a window makes. One service is shared by all tests, while a
 * desk is opened inside each test and removed after it. Faults are set with service.trouble and
 * lifted with service.calm, and dropping service.sessions makes the service refuse the sign-in.
 * Effects that the desk does not await are polled with vi.waitFor.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { createQuietUpdater } from '../../../standins/desk/quietUpdater.ts';
import { startWholeDesk, type WholeDesk } from '../../../standins/desk/wholeDesk.ts';
import { startServiceStandin } from '../../../standins/service/service.ts';
import type { ServiceStandin } from '../../../standins/service/standin.ts';
import { startTikTokStandin } from '../../../standins/tiktok/tiktok.ts';
import type { Updater, UpdaterLinks } from '../../updates/updater.ts';

let service: ServiceStandin;
let desk: WholeDesk | undefined;

beforeAll(async () => {
  service = await startServiceStandin();
});
afterEach(async () => {
  // Lifts the faults before the desk is removed, so that its stop has no held call to wait for.
  service.calm();
  await desk?.remove();
});
afterAll(() => service.stop());

/**
 * Remembers the latest desk for afterEach. A test that opens a second one has to stop the first
 * itself, as the restart test does.
 */
const open = async (options = {}) => {
  desk = await startWholeDesk({ baseUrl: service.url, ...options });
  return desk;
};
const stateOf = async ({ ask }: WholeDesk) => (await ask('/local/state')).json();

test('somebody signs in, is still there after a restart, and signs out for good', async () => {
  const first = await open();
  expect(await stateOf(first)).toMatchObject({ loggedIn: false, version: '2.5.7' });
  expect(await first.command('/local/login', { username: 'lan', password: 'x' })).toMatchObject({
    success: false,
    error: 'Sai tài khoản hoặc mật khẩu',
  });

  await first.signIn();
  expect(await stateOf(first)).toMatchObject({
    loggedIn: true,
    tenantScope: `${service.url}/lan-live`,
    error: '',
    connection: { status: 'disconnected' },
    links: {
      admin: `${service.url}/lan-live/admin/`,
      overlay: `${service.url}/lan-live/overlay/#overlay_token=overlay%2Blan-live%2Fkey`,
    },
  });

  const sources = await (await first.ask('/local/studio-source')).text();
  expect(sources).toMatch(/\/lan-live\/overlay-rocket\/#overlay_token=/);

  await first.stop();
  const second = await open({ folders: { data: first.data } });
  expect(await stateOf(second)).toMatchObject({ loggedIn: true, username: 'lan' });
  await second.command('/local/logout');
  expect(await stateOf(second)).toMatchObject({ loggedIn: false });
  // The desk answers the sign-out without awaiting the service, so the session there may end a
  // little later.
  await vi.waitFor(() => expect(service.sessions.size).toBe(0));
});

test('a sign-out counts at once, however long the service takes', async () => {
  const desk = await open();
  await desk.signIn();
  // Holds the service's answer to the logout. The session file must vanish and the state must
  // change while that call is still open.
  service.trouble('/api/desktop/logout', { kind: 'hold' });
  const signOut = desk.command('/local/logout');
  await vi.waitFor(() => expect(existsSync(join(desk.data, 'session.bin'))).toBe(false));
  expect(await stateOf(desk)).toMatchObject({ loggedIn: false });
  service.calm();
  expect(await signOut).toEqual({ success: true });
});

test('a refused session signs the desk out, and the reason stays until the next sign-in', async () => {
  const desk = await open();
  await desk.signIn();
  // The service now knows no session, so the next read of the channel status is refused with 401,
  // which signs the desk out.
  service.sessions.clear();
  const expired = { loggedIn: false, error: 'Phiên hết hạn. Đăng nhập lại.' };
  expect(await stateOf(desk)).toMatchObject(expired);
  // The second read shows that the reason outlives the answer that first carried it; only the next
  // sign-in removes it.
  expect(await stateOf(desk)).toMatchObject({ ...expired, version: '2.5.7' });

  await desk.signIn('minh');
  expect(await stateOf(desk)).toMatchObject({ loggedIn: true, error: '' });
});

test.each([
  ['fails', { kind: 'drop' }, 'Chưa đọc được trạng thái TikTok'],
  ['answers garbage', { kind: 'garbage' }, 'Phản hồi không hợp lệ'],
  ['refuses', { kind: 'refuse', status: 500, error: 'Bảo trì' }, 'Bảo trì'],
] as const)(
  'when the service %s, the desk stays signed in and says what is wrong',
  async (...row) => {
    const [, trouble, error] = row;
    const desk = await open();
    await desk.signIn();
    service.trouble('/:slug/api/tiktok/status', trouble);
    // A failed status call leaves no known record, hence the null connection, but only a 401 would
    // end the session.
    expect(await stateOf(desk)).toMatchObject({ loggedIn: true, error, connection: null });
    service.calm();
    expect(await stateOf(desk)).toMatchObject({ loggedIn: true, error: '' });
  },
);

test('an answer for one account never reaches the next', async () => {
  const desk = await open();
  await desk.signIn();
  const held = service.trouble('/lan-live/api/tiktok/status', { kind: 'hold' });
  const old = stateOf(desk);
  // Waits until the question about lan-live has reached the service. Otherwise the next sign-in
  // could overtake it, and no old answer would be under way.
  await vi.waitFor(() => expect(service.requests.at(-1)?.path).toContain('lan-live'));
  await desk.signIn('minh');
  held.end();
  // The late answer belongs to an account that is no longer current, so the old request reports
  // nobody signed in instead of mixing in minh's data.
  expect(await old).toEqual({ success: true, loggedIn: false });
  expect(await stateOf(desk)).toMatchObject({ username: 'minh' });
});

test('the wait for the room begins once a pending update has given way', async () => {
  const tiktok = await startTikTokStandin();
  vi.stubEnv('QUORVELA_TIKTOK_URL', tiktok.url);
  // The room exists but is not live, so a desk that resumes has something to wait for.
  tiktok.room('lan.live').endLive();
  let isDue = true;
  let tell = () => {};
  const desk = await open({
    autoResumeLive: true,
    createUpdater(links: UpdaterLinks): Updater {
      const updater = createQuietUpdater(links);
      // Reads isDue at each call, so the test can change the updater's mind; tell then sends the
      // new snapshot to the controller.
      const snapshot = () => ({ ...updater.snapshot(), installOnStartup: isDue });
      tell = () => links.onStateChange(snapshot());
      return { ...updater, snapshot };
    },
  });
  await desk.signIn();
  await desk.command('/local/action', { action: 'connect', tiktokUsername: 'lan.live' });
  expect(desk.controller.getLiveSnapshot().waitingLive).toBe(false);

  // installOnStartup goes from true to false, and that change alone lets the controller resume.
  isDue = false;
  tell();
  await vi.waitFor(() => expect(desk.controller.getLiveSnapshot().waitingLive).toBe(true));
  vi.unstubAllEnvs();
  await tiktok.stop();
});

test('one refused call signs nobody out; a refused sign-in does', async () => {
  const desk = await open();
  await desk.signIn();
  // Only this one path answers 401. The desk then doubts the sign-in and reads the channel status,
  // which the service still grants, so the session stays.
  service.trouble('/:slug/api/password', { kind: 'refuse', status: 401 });
  expect((await desk.ask('/lan-live/api/password')).status).toBe(401);
  expect(await stateOf(desk)).toMatchObject({ loggedIn: true });

  // Now the status is refused as well, and the same doubt ends in a sign-out.
  service.sessions.clear();
  await desk.ask('/lan-live/api/config');
  await vi.waitFor(async () => expect(await stateOf(desk)).toMatchObject({ loggedIn: false }));
});

test('without the launch cookie, a page reads what overlays need, and never with the account’s rights', async () => {
  const { signIn, launchUrl } = await open();
  await signIn();
  const { origin } = new URL(launchUrl);
  const read = async (path: string) => (await fetch(origin + path)).status;

  // 404 tells that the path is open without the cookie and only the file is missing; a closed path
  // gives 403.
  expect(await read('/shared/jars/none.png')).toBe(404);
  expect(await read('/lan-live/api/tiktok/fishing-state')).not.toBe(403);
  // Some of these resemble overlay paths. In one, %61 is an encoded "a" that is sent as written;
  // in the last, fetch resolves the ".." itself, so the request goes out as /lan-live/api/config.
  for (const path of [
    '/',
    '/local/state',
    '/top-xu/config.json',
    '/overlay/api/auth/session',
    '/overlay-vip/api/config',
    '/overlay/%61pi/auth/session',
    '/lan-live/overlay/../api/config',
  ]) {
    // The path stands beside the status so that a mismatch names the path it belongs to.
    expect([path, await read(path)]).toEqual([path, 403]);
  }
});

// Four spellings of the stored folder: with and without the account's prefix, in capitals, and
// percent-encoded, where %72%32 is "r2".
test.each([
  '/lan-live/r2/page.html',
  '/lan-live/R2/page.html',
  '/%72%32/page.html',
  '/R2/page.html',
])('a stored page can’t act as the desk when it is opened as %s', async (path) => {
  const { signIn, ask } = await open();
  await signIn();
  const answer = await ask(path);
  // A bare sandbox policy gives the page an opaque origin and no scripts, so it cannot use the
  // desk's rights.
  expect(answer.headers.get('content-security-policy')).toBe('sandbox');
});
