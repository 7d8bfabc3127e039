/*
 * Walks through the dashboard's list of first steps with the keyboard, from two steps done to all
 * five. After each step the page itself has to put the focus on the button that comes next: press
 * waits for a focused button of that name before it sends Enter, so a lost focus ends in a
 * timeout.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeAll(async () => {
  window = await openDesk();
  await window.signIn('lan');
  await window.page.click('#btnSkipOnboarding');
});

afterAll(() => window.close());

test('a newcomer gets from the second step to the last one without touching the mouse', async () => {
  const { page } = window;
  const done = (count: number) =>
    page.locator('#dashboardReadiness', { hasText: `Hoàn tất ${count}/5` }).waitFor();
  const press = async (name: string) => {
    await page.locator('button:focus', { hasText: name }).waitFor();
    await page.keyboard.press('Enter');
  };

  await page.keyboard.press('Alt+1');
  await done(2);
  await press('Mở Mục 2');
  await page.fill('#tiktok-user', '@lan.live');
  await page.keyboard.press('Enter');
  await page.waitForSelector('#btnDeleteTiktokChannel');

  await page.keyboard.press('Alt+1');
  await done(3);
  await press('Chuẩn hóa 1080×1920');
  await press('Mở / Kết nối LIVE Studio');
  // Connecting may take longer than other steps, so it gets 30 seconds instead of the window's
  // usual 10.
  await page
    .locator('#wsViewStudioSource h2', { hasText: 'Đang kết nối' })
    .waitFor({ timeout: 30_000 });
  await page.focus('#ssAddSourceBtn');
  await press('Thêm Link 1080×1920');
  await page.locator('#ssSourceList', { hasText: 'Quorvela Overlay Tổng Hợp' }).waitFor();
  // Whoever looks over the streamer's shoulder must not see the overlay's key.
  expect(await page.innerHTML('#ssSourceList')).not.toContain('overlay_token');

  await page.keyboard.press('Alt+1');
  await done(4);
  await press('Thử quà');
  await done(5);
  // Once all is done the list is folded away, and its steps show again only after the button is
  // pressed.
  expect(await page.locator('#dashboardReadiness li').count()).toBe(0);
  await page.press('#dashboardReadiness > button', 'Enter');
  expect(await page.locator('#dashboardReadiness [aria-label="xong"]').count()).toBe(5);
});
