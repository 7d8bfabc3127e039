import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type DeskWindow, openDesk } from './deskWindow.ts';

const openExternal = vi.fn(async () => undefined);
let window: DeskWindow;

beforeAll(async () => {
  window = await openDesk({ host: { openExternal } });
  await window.signIn('lan');
  await window.page.click('#btnSkipOnboarding');
});

afterAll(() => window.close());

const focused = () => window.page.evaluate(() => document.activeElement?.id);

test('a dialog gives the focus back, also into a framed page', async () => {
  const { page } = window;
  await page.focus('#copy');
  await page.keyboard.press('F1');
  await page.keyboard.press('Control+k');
  await page.keyboard.press('Escape');
  expect(await focused()).toBe('copy');

  await page.keyboard.press('Alt+6');
  const note = page.frameLocator('#paymentAdminFrame').locator('#note');
  await note.click();
  await page.keyboard.type('VCB ');
  await page.keyboard.press('Control+k');
  await page.keyboard.type('qr');
  await page.keyboard.press('Escape');
  await page.keyboard.type('0123');
  expect(await note.inputValue()).toBe('VCB 0123');
});

test('whoever uses the lower bar keeps it, while a toast tells of each key', async () => {
  const { page } = window;
  // The toast of an earlier key has the bar's place until it has gone.
  await page.waitForSelector('#shortcutToastHud', { state: 'detached' });
  const chip = page.locator('#shortcutFooterBar button').first();
  await chip.press('Enter');
  await page.waitForSelector('#shortcutToastHud');
  expect(await chip.evaluate((button) => button === document.activeElement)).toBe(true);
  await page.locator('#shortcutFooterBar button').nth(1).click();
  await page.waitForSelector('#pageLive');
});

test('a link to another site opens outside, and the framed page stays', async () => {
  const { page } = window;
  await page.keyboard.press('Alt+6');
  const frame = page.frameLocator('#paymentAdminFrame');
  await frame.locator('h1').evaluate((title) => {
    title.innerHTML = '<a href="https://zalo.me/quorvela">Zalo</a>';
  });
  await frame.locator('text=Zalo').click();
  await vi.waitFor(() => expect(openExternal).toHaveBeenCalledWith('https://zalo.me/quorvela'));
  await frame.locator('text=Zalo').waitFor();
});

test('Escape in the drawer closes it as soon as nothing typed would be lost', async () => {
  const { page } = window;
  await page.click('text=Mục cài đặt');
  await page.click('#nativeNavTree button');
  const frame = page.frameLocator('#embedIframe');
  await frame.locator('#note').click();
  await page.keyboard.press('Escape');
  await frame.locator('h1').click();
  await page.keyboard.press('Escape');
  await page.waitForSelector('#embedIframe', { state: 'detached' });
});

test('a notice that is closed gives the focus back, and the next one goes by itself', async () => {
  const { page } = window;
  await page.focus('#logout');
  await page.keyboard.press('Alt+c');
  await page.hover('#warn');
  await page.click('#warn button');
  await page.waitForSelector('#warn', { state: 'detached' });
  expect(await focused()).toBe('logout');

  // The pointer rests where the next one comes up.
  await page.clock.install();
  await page.keyboard.press('Alt+c');
  await page.waitForSelector('#warn');
  await page.clock.runFor(8_000);
  await page.waitForSelector('#warn', { state: 'detached' });
});

test('who signs out goes on typing; the account is named at every width', async () => {
  const { page, desk, signIn } = window;
  await page.press('#logout', 'Enter');
  await page.waitForSelector('#login');
  expect(await focused()).toBe('user');

  await signIn('lan');
  await page.setViewportSize({ width: 960, height: 600 });
  expect(await page.locator('#who').innerText()).toContain('lan');

  await page.goto(`${desk.url}/?onboarding=1`);
  await page.waitForSelector('#onboardingModal');
});
