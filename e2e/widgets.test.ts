/*
 * Switches widgets on the page that lists them, and checks that the switches agree with each
 * other, with the service and with what the user is told. Each test starts on that page, signed in
 * as lan, in a small window. `openPage` is also called after every reload, because a reload leaves
 * the page; what the switches show then has been loaded again.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { clockOf } from '../standins/service/routes/clock.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeEach(async () => {
  window = await openDesk();
  await window.page.setViewportSize({ width: 960, height: 600 });
  await window.signIn('lan');
  await openPage();
});

afterEach(() => window.close());

async function openPage() {
  const { page } = window;
  await page.waitForSelector('#panel');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Alt+4');
  // The grid is no longer busy once its switches can be trusted to show the loaded state.
  await page.waitForSelector('#widgetsCatalogGrid[aria-busy="false"]');
}

/**
 * The search is limited to one grid because a widget such as the popup stands in both.
 */
const inLibrary = (id: string) =>
  window.page.locator(`#widgetsCatalogGrid [data-layer="${id}"] input`);
const inDonations = (id: string) =>
  window.page.locator(`#donateEffectsCatalogGrid [data-layer="${id}"] input`);

test('a widget is found and switched on by keyboard, and stays on', async () => {
  const { page } = window;
  expect(await inLibrary('rocket').isChecked()).toBe(false);
  await page.keyboard.type('ten lua');
  await page.keyboard.press('Enter');
  await page.keyboard.press('Space');
  await page.waitForSelector('text=✅ Đã bật tiện ích trên màn hình LIVE.');

  await page.reload();
  await openPage();
  expect(await inLibrary('rocket').isChecked()).toBe(true);
  // A search without a hit offers a button that brings back the whole list, 25 widgets.
  await page.keyboard.type('không có');
  await page.click('text=Xem tất cả tiện ích');
  expect(await page.locator('#widgetsCatalogGrid [data-layer]').count()).toBe(25);
});

test('the popup has one switch in two places, and a refused save is told and made up for', async () => {
  const { page, service } = window;
  const states = async () => [
    await inLibrary('popup').isChecked(),
    await inDonations('popup').isChecked(),
  ];
  await inDonations('popup').click();
  await page.waitForSelector('text=✅ Đã tắt "Popup Thông Báo Ủng Hộ".');
  expect(await states()).toEqual([false, false]);

  service.trouble('POST /lan-live/api/saveConfig', {
    kind: 'refuse',
    status: 500,
    error: 'Máy chủ bận',
  });
  await inLibrary('popup').click();
  await page.waitForSelector('text=Máy chủ bận');
  // The refused save does not turn the switches back: both show the wish, and both are marked as
  // not saved.
  expect(await states()).toEqual([true, true]);
  expect(await page.locator('[data-layer="popup"] [aria-label="Chưa lưu"]').count()).toBe(2);

  service.calm();
  // Saving another widget takes the popup along. After the reload it is on, though nobody clicked
  // it again.
  await inLibrary('pet').click();
  await page.waitForSelector('text=✅ Đã bật tiện ích');
  await page.reload();
  await openPage();
  expect(await states()).toEqual([true, true]);
});

test('the clock on air is turned at once, and says when it was not', async () => {
  const { page, service } = window;
  const clock = clockOf(service.account('lan-live'));
  await page.click('#btnWidgetsTimeMinus1m');
  await page.waitForSelector('text=Đã điều chỉnh bộ đếm giờ: -1 phút.');
  expect(clock.added).toBe(-60);

  service.trouble('POST /lan-live/api/tiktok/time-game-manual-delta', {
    kind: 'refuse',
    status: 409,
    error: 'Đồng hồ chưa chạy',
  });
  await page.click('#btnWidgetsTimePlus5m');
  await page.waitForSelector('text=Đồng hồ chưa chạy');
  // The clock counts in seconds. Had the refused five minutes been added, this would be 240
  // instead of -60.
  expect(clock.added).toBe(-60);
});
