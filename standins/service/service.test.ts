import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { type ServiceStandinOptions, startServiceStandin } from './service.ts';
import { editOnWeb } from './settings.ts';

const stops: (() => Promise<void>)[] = [];
// Runs after failed tests too, so no server stays open. `splice(0)` empties the list while handing
// it over, and the next test begins with none.
afterEach(async () => {
  for (const stop of stops.splice(0)) await stop();
});

async function start(options?: ServiceStandinOptions) {
  const service = await startServiceStandin(options);
  // Registered before anything else can fail. The function is passed without its object, so `stop`
  // must not depend on `this`.
  stops.push(service.stop);

  const post = (path: string, body: unknown, headers: Record<string, string> = {}) =>
    fetch(service.url + path, {
      method: 'POST',
      headers: { 'content-type': 'application/json', ...headers },
      body: JSON.stringify(body),
    });
  // Gives back the headers of a signed-in request. The device has to be the one named at the
  // login, because the service compares the two.
  const signIn = async (username: string) => {
    const body = { username, password: `${username}-2025`, deviceId: 'device-of-a-test' };
    const { token } = await (await post('/api/desktop/login', body)).json();
    return { authorization: `Bearer ${token}`, 'x-quorvela-device': 'device-of-a-test' };
  };
  const status = async (path: string, headers: Record<string, string> = {}) =>
    (await fetch(service.url + path, { headers })).status;
  return { service, post, signIn, status };
}

test('a sign-in opens its own channel, with its own device only', async () => {
  const { post, signIn, status } = await start();
  expect((await post('/api/desktop/login', { username: 'nobody' })).status).toBe(401);

  // One sign-in is tried three ways: on its own channel, on another channel, and with another
  // device. The first alone may pass.
  const lan = await signIn('lan');
  expect(await status('/lan-live/api/tiktok/status', lan)).toBe(200);
  expect(await status('/minh-live/api/tiktok/status', lan)).toBe(401);
  expect(
    await status('/lan-live/api/tiktok/status', { ...lan, 'x-quorvela-device': 'another' }),
  ).toBe(401);

  // The same headers worked above, so the 401 that follows comes from the logout.
  await post('/api/desktop/logout', {}, lan);
  expect(await status('/lan-live/api/tiktok/status', lan)).toBe(401);
});

test('a held request is recorded, waits, and then gets its usual answer', async () => {
  const { service, status } = await start();
  // With `times: 1` the trouble takes the first request and lets the second through.
  const { end } = service.trouble('GET /api/landing', { kind: 'hold', times: 1 });

  // Not awaited here: the answer comes after `end()`, and waiting for it now would block the test.
  const held = status('/api/landing');
  // The first request has to have arrived before the second is sent, or the second could be the
  // one that is held.
  await vi.waitFor(() => expect(service.requests).toHaveLength(1));
  expect(await status('/api/landing')).toBe(200);
  end();
  expect(await held).toBe(200);
});

test('trouble made over HTTP lasts until the calm', async () => {
  const { post, status } = await start();
  // Names the path without a method, unlike the trouble above. Control paths are answered before
  // troubles are looked at, so the calm below gets through.
  await post('/control/trouble', { route: '/api/landing', kind: 'refuse', status: 503 });
  expect(await status('/api/landing')).toBe(503);

  await post('/control/calm', {});
  expect(await status('/api/landing')).toBe(200);
});

test('settings and sign-ins outlive the program when there is a file', async () => {
  // A new folder for each run, so nothing from an earlier run can make the test pass.
  const file = join(mkdtempSync(join(tmpdir(), 'standin-')), 'service.json');
  const first = await start({ file });
  const lan = await first.signIn('lan');
  // Changes the account directly and not by a request. It has to come before `stop`, which saves
  // the store.
  editOnWeb(first.service.account('lan-live'), 'app_widgets_settings', {
    rocket: { enabled: true },
  });
  await first.service.stop();

  const second = await start({ file });
  expect(await second.status('/lan-live/api/tiktok/status', lan)).toBe(200);
  const overlay = await fetch(`${second.service.url}/lan-live/overlay-rocket`);
  // The page holds the settings as JSON inside a quoted text, so the quotes are expected with a
  // backslash before them.
  expect(await overlay.text()).toContain('rocket\\":{\\"enabled\\":true');
});
