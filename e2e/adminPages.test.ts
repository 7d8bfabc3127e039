/*
 * Drives the desk's pages that show the service's admin page in an iframe, and reads what was
 * posted to that page from its #messages list. One desk, opened once and signed in as lan, serves
 * all the tests, so each starts on whatever page the one before has left. They run in order, and
 * the last one signs in as minh: a test added below it would find his account in the window.
 */
import type { FrameLocator } from 'playwright-core';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeAll(async () => {
  window = await openDesk();
  await window.signIn('lan');
  await window.page.click('#btnSkipOnboarding');
});

afterAll(() => window.close());

const messagesIn = (frame: FrameLocator) => frame.locator('#messages').textContent();

test("the drawer leads the admin page to a widget, and its button back to the widget's place", async () => {
  const { page } = window;
  await page.click('text=Mục cài đặt');
  await page.keyboard.type('hũ quà');
  await page.click('#nativeNavTree button');
  const frame = page.frameLocator('#embedIframe');
  await frame.locator('#messages li').first().waitFor();
  // The message is compared as a piece of JSON text, so the order of its keys counts as well as
  // their values.
  expect(await messagesIn(frame)).toContain(
    '"routeKey":"nav:overlay-gift","cardQuery":"9. 🎁 hũ quà","widgetId":"gift-jar"',
  );

  const preview = page.frameLocator('#drawerRightPreviewIframe').locator('.box:visible');
  // The preview may still be changing, so its whole list is read again until it holds this one
  // widget or five seconds are over.
  await vi.waitFor(async () => {
    const widgets = await preview.evaluateAll((boxes) => boxes.map((box) => box.dataset.widget));
    expect(widgets).toEqual(['gift-jar']);
  }, 5_000);

  await frame.locator('#qvOpenV2LayoutEditorBtn').click();
  await page.waitForSelector('#wsViewStudio');
  await page.waitForSelector('[role="dialog"]', { state: 'detached' });
  expect(await page.textContent('#warn')).toContain('(gift-jar)');
});

test('a frame of another origin commands nothing', async () => {
  const { page } = window;
  await page.keyboard.press('Alt+7');
  await page.evaluate(() => {
    const frame = document.createElement('iframe');
    frame.id = 'stranger';
    frame.src = '/lan-live/admin/?v2SingleEditor=1';
    // Without an origin of its own, it counts as a stranger.
    frame.setAttribute('sandbox', 'allow-scripts');
    document.body.prepend(frame);
    // Added in the same script as the frame, whose page can't run before this script has ended: no
    // message slips by unnoticed.
    addEventListener('message', () => document.body.setAttribute('data-heard', ''));
  });
  const stranger = page.frameLocator('#stranger');
  // The frame's page still moves while it loads: a click by place could miss.
  await stranger.locator('#qvOpenV2LayoutEditorBtn').dispatchEvent('click');
  // The mark proves that the message has been delivered, so the settings page still being there
  // means it was ignored, not that it is on its way.
  await page.waitForSelector('body[data-heard]');
  expect(await page.locator('#page-settings').count()).toBe(1);
  // The window is shared, so the extra frame must not stay for the tests below.
  await page.evaluate(() => document.getElementById('stranger')?.remove());
});

test('the payment tabs steer one and the same page', async () => {
  const { page } = window;
  await page.keyboard.press('Alt+6');
  const frame = page.frameLocator('#paymentAdminFrame');
  await frame.locator('#messages', { hasText: 'ngân hàng / qr' }).waitFor();
  await page.focus('[role="tab"][aria-selected="true"]');
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('ArrowRight');
  await frame.locator('#messages', { hasText: 'qr cố định' }).waitFor();
  // The tab that was only passed by is not told, and the page has not loaded anew.
  expect(await messagesIn(frame)).not.toContain('sepay');
  expect(await messagesIn(frame)).toContain('ngân hàng / qr');
  expect(await page.textContent('#paymentWebhookUrl')).toMatch(/^https:.*\/lan-live\/webhook$/);
});

test('a service that does not answer leaves a word and a way to try again', async () => {
  const { page, service } = window;
  await page.keyboard.press('Alt+7');
  // One request is dropped, the one that Alt+6 causes. The click on the retry button then finds a
  // service that answers.
  service.trouble('/lan-live/admin/', { kind: 'drop', times: 1 });
  await page.keyboard.press('Alt+6');
  await page.click('#page-payment >> text=Thử lại');
  await page.frameLocator('#paymentAdminFrame').locator('h1').waitFor();
});

test('after another sign-in every page is that of the new account', async () => {
  const { page, desk } = window;
  await page.click('text=Mục cài đặt');
  await page.click('#nativeNavTree button');
  await page.frameLocator('#embedIframe').locator('h1', { hasText: 'lan-live' }).waitFor();
  await desk.signIn('minh');
  await page.waitForSelector('#embedIframe', { state: 'detached' });
  // No key is pressed after the sign-in: the payment frame has to turn to the new account by
  // itself.
  await page.frameLocator('#paymentAdminFrame').locator('h1', { hasText: 'minh-live' }).waitFor();
  expect(await page.textContent('#paymentWebhookUrl')).toContain('/minh-live/');
});
