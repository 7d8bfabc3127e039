/*
 * Checks how the service's admin page behaves in a frame of the desk: which keys it passes on,
 * which layout editor it opens, where its sockets lead and whose account it may write to. The
 * outer page turns what reaches it into attributes of its body, which the tests read, while
 * inFrame runs code on the inner side. The frame is loaded once for all the tests, so the last
 * one, which changes the account beneath it, has to stay last.
 */
import type { Browser, FrameLocator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startWholeDesk, type WholeDesk } from '../standins/desk/wholeDesk.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import type { ServiceStandin } from '../standins/service/standin.ts';
import { openBrowser } from './browser.ts';

let browser: Browser;
let service: ServiceStandin;
let desk: WholeDesk;
let page: Page;
let frame: FrameLocator;

/** The service's admin page in a frame of a bare page of the desk, which only notes what reaches it. */
beforeAll(async () => {
  [browser, service] = await Promise.all([openBrowser(), startServiceStandin()]);
  desk = await startWholeDesk({ baseUrl: service.url });
  await desk.signIn();
  page = await browser.newPage();
  await page.goto(desk.launchUrl);
  await page.goto(`${desk.url}/login`);
  await page.evaluate(() => {
    addEventListener('keydown', (event) => {
      document.body.setAttribute('data-key', event.key);
      // Preventing the default is how the outer page says that it has a use for a key. The x is
      // left alone, as a key that the desk doesn't want.
      if (event.key !== 'x') event.preventDefault();
    });
    addEventListener('message', ({ data }) => {
      document.body.setAttribute('data-message', JSON.stringify(data));
    });
    const element = document.createElement('iframe');
    element.src = '/lan-live/admin/?studio=1&v2SingleEditor=1';
    document.body.replaceChildren(element);
  });
  frame = page.frameLocator('iframe');
  await frame.locator('#stats', { hasText: '3' }).waitFor();
});
afterAll(async () => {
  // Taken down from the outside in: the browser talks to the desk, and the desk to the service.
  await browser.close();
  await desk.remove();
  await service.stop();
});

/**
 * The function travels to the frame as text, so it can use nothing that is declared in this file.
 */
const inFrame = <T>(run: () => T | Promise<T>) => frame.locator('body').evaluate(run);

test.each([
  ['F1', 'h1', true],
  ['Control+k', 'h1', true],
  ['Alt+7', 'h1', true],
  ['Alt+c', '#note', true],
  ['Control+z', 'h1', false],
  ['Alt+Control+1', 'h1', false],
  ['Escape', 'h1', true],
  // What is typed there would go with the drawer.
  ['Escape', '#note', false],
])('%s in a framed page with the focus on %s reaches the desk: %s', async (keys, on, forwarded) => {
  // Without this, the mark of an earlier row could pass for a key that in truth stayed in the
  // frame.
  await page.evaluate(() => document.body.removeAttribute('data-key'));
  await frame.locator(on).click();
  await page.keyboard.press(keys);
  // The outer page notes only the key itself, so Control+k is expected as "k". A key that stays in
  // the frame leaves no attribute, which reads as null.
  const key = forwarded ? keys.split('+').at(-1) : null;
  expect(await page.locator('body').getAttribute('data-key')).toBe(key);
});

test('a framed page keeps the key that the desk has no use for', async () => {
  await inFrame(() => {
    // Notes the key and whether its default action is still open to the page: "c false" means that
    // the desk took it, "x true" that it was left alone.
    addEventListener('keydown', (event) => {
      document.body.setAttribute('data-kept', `${event.key} ${!event.defaultPrevented}`);
    });
  });
  await frame.locator('h1').click();
  for (const [key, kept] of [
    ['Alt+c', 'c false'],
    ['Alt+x', 'x true'],
  ] as const) {
    await page.keyboard.press(key);
    expect(await frame.locator('body').getAttribute('data-kept')).toBe(kept);
  }
});

test("the desk's layout editor takes the place of the page's own", async () => {
  expect(await frame.locator('#qvStudioDock').isVisible()).toBe(false);
  const button = frame.locator('text=📐 Mở trình biên tập bố cục');
  const message = (widgetId: string) =>
    page.locator(`body[data-message='{"type":"qv-open-layout-editor","widgetId":"${widgetId}"}']`);

  await button.click();
  await message('gift-jar').waitFor();
  await page.evaluate(() => {
    frames[0]?.postMessage({ type: 'qv-desktop-navigate', widgetId: 'rocket' }, '*');
  });
  // The second click has to wait until the page has noted the message, or the button might still
  // name the gift jar.
  await frame.locator('#messages li').waitFor();
  await button.click();
  await message('rocket').waitFor();
});

test('a framed page opens its sockets at the service', async () => {
  // The address asked for is exchanged for the service's, with path and query kept. The other two
  // values show that the page can still use WebSocket as a class with its constants.
  const socket = await inFrame(() => {
    const opened = new WebSocket('ws://127.0.0.1:31992/x?y=1', 'protocol');
    return { url: opened.url, isSocket: opened instanceof WebSocket, open: WebSocket.OPEN };
  });
  expect(socket).toEqual({
    url: `${service.url.replace('http', 'ws')}/x?y=1`,
    isSocket: true,
    open: 1,
  });
});

test('a page that shows an earlier account writes nothing into the present one', async () => {
  const write = () =>
    inFrame(async () => {
      // Both forms of fetch are tried, a Request object with a file and an address with options,
      // since a check on one could miss the other.
      const form = new FormData();
      form.append('file', new File(['x'], 'a.png'));
      const headers = { 'content-type': 'application/json' };
      const settings = { method: 'POST', headers, body: '{"lucky_spin_duration":"9"}' };
      const answers = await Promise.all([
        fetch(new Request('/api/upload', { method: 'POST', body: form })),
        fetch('/api/saveConfig', settings),
      ]);
      return answers.map(({ status }) => status);
    });
  // The same writes go through first, so the 409 after the change of account can't come from the
  // requests themselves.
  expect(await write()).toEqual([200, 200]);
  await desk.signIn('minh');
  expect(await write()).toEqual([409, 409]);
});
