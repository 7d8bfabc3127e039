import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { startWholeDesk, type WholeDesk } from '../standins/desk/wholeDesk.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import type { ServiceStandin } from '../standins/service/standin.ts';
import { openBrowser } from './browser.ts';

let browser: Browser;
let service: ServiceStandin;
let desk: WholeDesk;

beforeAll(async () => {
  [browser, service] = await Promise.all([openBrowser(), startServiceStandin()]);
});
beforeEach(async () => {
  desk = await startWholeDesk({ baseUrl: service.url });
});
afterEach(() => desk.remove());
afterAll(() => Promise.all([browser.close(), service.stop()]));

/** A window of the desk, in a profile of its own unless it shares one. */
async function openWindow(profile = browser.newContext()): Promise<Page> {
  // The profile arrives as a promise. Its default is evaluated anew on each call, so windows
  // opened without one share no cookies.
  const page = await (await profile).newPage();
  await page.goto(desk.launchUrl);
  return page;
}

/** What a page of the desk gets when it asks the local server. */
const ask = (page: Page, path: string, headers: Record<string, string> = {}) =>
  page.evaluate(
    async ([url, sent]) => {
      // The path is relative and resolves against the desk's own origin. A Response cannot leave
      // the page, so only its status and text are handed back.
      const response = await fetch(url, { headers: sent });
      return { status: response.status, text: await response.text() };
    },
    [path, headers] as const,
  );

test('the launch address opens the desk to its window and to no other browser', async () => {
  const page = await openWindow();
  // The window must end up at the bare root, with nothing of the launch address left in its
  // address bar.
  expect(page.url()).toBe(`${desk.url}/`);
  expect(await ask(page, '/local/state')).toMatchObject({ status: 200 });

  // A new context starts without the cookies of the first window, and it comes by the plain
  // address.
  const stranger = await (await browser.newContext()).newPage();
  const answer = await stranger.goto(desk.url);
  expect(answer?.status()).toBe(403);
  expect(await stranger.textContent('body')).toContain('Hãy mở ứng dụng từ biểu tượng Quorvela');
});

test('a page of the service works inside the desk, with the rights of the desk', async () => {
  await desk.signIn();
  await desk.command('/local/onboarding', { skipped: true }); // The guide would lie over the page.
  const page = await openWindow();
  // Drops what the service has recorded so far, so that the stats request found below was made
  // after the frame was added.
  service.forget();
  await page.evaluate(() => {
    // Key events inside a frame do not bubble into the page around it. This listener therefore
    // only hears F1 if the key is passed on from the frame.
    addEventListener('keydown', ({ key }) => document.body.setAttribute('data-key', key));
    const frame = document.createElement('iframe');
    frame.src = '/lan-live/admin/?studio=1&v2SingleEditor=1';
    document.body.append(frame);
  });
  const frame = page.frameLocator('iframe[src*="admin"]');
  await frame.locator('#stats', { hasText: '3' }).waitFor();

  const [{ headers }] = service.requests.filter(({ path }) => path.endsWith('/api/stats')) as [
    (typeof service.requests)[number],
  ];
  // The service must get the session token as a bearer header, while the browser's cookies for the
  // desk stay behind.
  expect(headers.authorization).toBe(`Bearer ${[...service.sessions.keys()][0]}`);
  expect(headers.cookie).toBeUndefined();

  // The click moves the focus into the frame, so that F1 is pressed there and not in the page
  // around it.
  await frame.locator('h1').click();
  await page.keyboard.press('F1');
  await page.locator('body[data-key="F1"]').waitFor();
});

test('a window of an account that has signed out learns nothing of the next one', async () => {
  await desk.signIn('lan');
  const profile = browser.newContext();
  // Both windows get the same context and so the same cookies: when the second signs in as someone
  // else, the first is affected too.
  const [first, second] = [await openWindow(profile), await openWindow(profile)];
  // The scope names the account this window was opened for. It is sent along with each layout
  // request below.
  const { tenantScope } = JSON.parse((await ask(first, '/local/state')).text);
  const asLan = { 'X-Quorvela-Tenant': tenantScope };
  expect(await ask(first, '/local/studio-layout', asLan)).toMatchObject({ status: 200 });

  await second.goto(`${desk.url}/legacy`);
  await second.click('text=Đăng xuất');
  await second.fill('[name=username]', 'minh');
  await second.fill('[name=password]', 'minh-2025');
  await second.click('text=Đăng nhập');
  await second.locator('#account', { hasText: 'minh' }).waitFor();

  // The same request with the same header as before, but the scope now belongs to the account that
  // has left. It must be refused with 409 instead of answered with the layout of "minh".
  const refused = await ask(first, '/local/studio-layout', asLan);
  expect(refused.status).toBe(409);
  expect(JSON.parse(refused.text)).toEqual({
    success: false,
    error: 'Tài khoản đã thay đổi. Hãy mở lại mục cài đặt.',
  });
});

test('the diagnostics package opens everywhere and holds no credentials', async () => {
  await desk.signIn();
  const [token = ''] = service.sessions.keys();
  await desk.ask('/local/state');
  const file = join(desk.data, 'diagnostics.zip');
  const answer = await desk.ask('/local/diagnostics');
  writeFileSync(file, Buffer.from(await answer.arrayBuffer()));

  // A separate program tests the archive. execFileSync throws when unzip reports an error, so a
  // damaged package fails even before the text is compared.
  expect(execFileSync('unzip', ['-t', file], { encoding: 'utf8' })).toContain('No errors');
  // With -p the contents of all entries come out as one text, so one search covers the whole
  // package.
  const content = execFileSync('unzip', ['-p', file], { encoding: 'utf8' });
  expect(content).toContain('"tenantSlug": "lan-live"');
  for (const secret of [token, 'lan-2025', 'overlay%2Blan-live', desk.controller.launchSecret]) {
    expect(content).not.toContain(secret);
  }
});

test('a desk that starts without its service is signed in, and recovers by itself', async () => {
  await desk.signIn();
  await desk.stop();
  // The connections are dropped before the new desk starts, so it has to come up without a single
  // answer from the service.
  service.trouble('/*', { kind: 'drop' });

  // The new desk takes over the data folder of the stopped one and finds the sign-in there.
  // Storing it in the shared variable lets afterEach remove it.
  desk = await startWholeDesk({ baseUrl: service.url, folders: { data: desk.data } });
  const page = await openWindow();
  const state = async () => JSON.parse((await ask(page, '/local/state')).text);
  expect(await state()).toMatchObject({ loggedIn: true, error: 'Chưa đọc được trạng thái TikTok' });

  service.calm();
  // Nobody signs in again or reloads: the state is merely asked for once a second until the error
  // has gone, for ten seconds at most.
  await vi.waitFor(async () => expect(await state()).toMatchObject({ loggedIn: true, error: '' }), {
    timeout: 10_000,
    interval: 1_000,
  });
});
