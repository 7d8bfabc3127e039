import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fieldsOf, parseJson } from '../src/lib/read.ts';
import { settingsOf } from '../standins/service/settings.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeEach(async () => {
  window = await openDesk();
  const { page, desk, signIn } = window;
  await page.setViewportSize({ width: 1380, height: 880 });
  await signIn('lan');
  await page.waitForSelector('#panel');
  await desk.command('/local/onboarding', { skipped: true });
  await page.keyboard.press('Escape');
  await page.waitForSelector('#stageNodesRoot');
});

afterEach(() => window.close());

const names = () =>
  window.page
    .locator('[data-wid]')
    .evaluateAll((rows) => rows.map((row) => row.getAttribute('data-wid')));

test('the list finds layers, orders them for the eye only, and locks them', async () => {
  const { page } = window;
  await page.fill('input[placeholder*="lớp widget"]', 'hu qua');
  expect(await names()).toEqual(['gift-jar']);
  await page.fill('input[placeholder*="lớp widget"]', 'không có');
  await page.waitForSelector('text=Không có lớp nào khớp');
  await page.keyboard.press('Escape');

  const [first, second] = await names();
  await page.click(`[data-wid="${first}"] > button`);
  await page.click(`[data-wid="${first}"] [title="Đưa lớp lên trên"]`);
  expect((await names()).slice(0, 2)).toEqual([second, first]);
  expect(await page.textContent('#saveStatusBadge')).toBe('Đã lưu');

  await page.click('[data-wid="gift-jar"] > button');
  await page.click('[data-lock-wid="gift-jar"]');
  await page.waitForSelector('[data-node="gift-jar"][data-locked="true"]');
});

test('a donate effect and its widget have one switch, and the service hears of it', async () => {
  const { page, service } = window;
  await page.click('#donateEffectsLayerCard h3 button');
  const effect = '[data-donate-effect-id="donate-popup"]';
  await page.click(`${effect} [role="switch"]`);
  expect(await page.isChecked('[data-toggle-wid="popup"]')).toBe(false);
  const isOn = () => {
    const { overlay_ui_settings: text } = settingsOf(service.account('lan-live'));
    return fieldsOf(fieldsOf(parseJson(text)).popup).enabled;
  };
  await vi.waitFor(() => expect(isOn()).toBe(false), 3_000);

  await page.click('[data-donate-effect-id="sakura"] > button');
  await page.click('[data-donate-effect-id="sakura"] [title^="Sao chép link"]');
  await page.waitForSelector('text=Đã sao chép link riêng');
  const link = await page.evaluate(() => navigator.clipboard.readText());
  expect(link).toMatch(/\/lan-live\/overlay\/\?only=sakura#/);
});

test('the channel is saved and received from beside the stage', async () => {
  const { page } = window;
  await page.click('h3 button:has-text("Nguồn Sự Kiện")');
  await page.fill('#tiktok-user', '@lan.live');
  await page.click('#btnSaveTiktokChannel');
  await page.waitForSelector('#btnDeleteTiktokChannel');
  await page.click('text=VPS dự phòng >> visible=true');
  await page.waitForSelector('#liveConnectorModeBadge:has-text("Máy chủ VPS")');
});
