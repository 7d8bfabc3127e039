/*
 * Edits the list of VIP gift rules in the settings and compares the result with the rules that the
 * service has stored. Before each test, rules are put straight into the service and then loaded by
 * the page. The page numbers only its own three, while the stored list also holds rules of the
 * time game between them. Tests address rules by their number on the page and check by id on the
 * service, so the order set up at the start is part of every expectation.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fieldsOf } from '../src/lib/read.ts';
import { assignmentsOf } from '../standins/service/routes/effect-studio.ts';
import { rulesOf } from '../standins/service/settings.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

/**
 * Functions and not values: the window is a new one for each test, and the list of rules is
 * replaced as a whole, so both have to be looked up at each use.
 */
const lan = () => window.service.account('lan-live');
const stored = () => rulesOf(lan()).rules.map(fieldsOf);
const storedIds = () => stored().map(({ id }) => id);

/**
 * The test of a change on the web looks for `later` again after a save: editing the gift's name
 * must leave the rest of the action in place.
 */
const rule = (id: string, giftName: string) => ({
  id,
  sourceWidget: 'vip-gift-video',
  enabled: true,
  trigger: { type: 'gift' },
  conditions: [{ giftNameIn: [giftName] }],
  actions: [{ type: 'play_video', url: '/r2/a.webm', volume: 80, later: true }],
});
const studioRule = { ...rule('studio', 'Lion'), effectStudioModule: 'module_26_gift_vip_video' };

beforeEach(async () => {
  window = await openDesk();
  await window.signIn('lan');
  await window.page.waitForSelector('#panel');
  await window.page.keyboard.press('Escape');
  const { rules } = rulesOf(lan());
  // The stored order becomes vip-1, tg-1, tg-2, vip-2, studio. The page shows #1 for vip-1, #2 for
  // vip-2 and #3 for studio. The assignment below refers to the last one by its id.
  rulesOf(lan()).rules = [rule('vip-1', 'Rose'), ...rules, rule('vip-2', 'Donut'), studioRule];
  assignmentsOf(lan()).list = [{ id: 'a1', ruleId: 'studio' }];
  await window.openSettings('Video Quà Tặng');
  await window.page.waitForSelector('#btnAddVipEventRule');
});

afterEach(() => window.close());

const SAVE = '#btnSaveVipRules_vip-gift-video';

test('a new rule with a video goes to the top by keyboard, and nothing else of the list changes', async () => {
  const { page } = window;
  const before = stored();
  await page.press('#btnAddVipEventRule', 'Enter');
  // Three rules are there, so the new one is #4. It comes opened and with the focus on it.
  await page.waitForSelector('[aria-label="#4: Thu gọn luật"]:focus');
  await page.selectOption('[title="Chế độ xử lý nền khi tải tệp"]', 'none');
  await page.setInputFiles('#nativeVipRuleEditor_vip-gift-video input[type="file"]', {
    name: 'thien-nga.webm',
    mimeType: 'video/webm',
    buffer: Buffer.from('a small video'),
  });
  await page.waitForSelector('text=Đã tải tệp thành công', { timeout: 15_000 });

  // One step after the other, without looking for the button again.
  await page.focus('[aria-label="#4: Đưa lên 1 bậc"]');
  await page.keyboard.press('Enter');
  // The focus has moved along with the rule, from #4 to #3, so a further key press would go on
  // moving the same rule.
  await page.waitForSelector('[aria-label="#3: Đưa lên 1 bậc"]:focus');
  await page.press('[aria-label="#3: Đưa lên đầu danh sách ưu tiên"]', 'Enter');

  // A look elsewhere drops nothing.
  await page.keyboard.press('Escape');
  await window.openSettings('Video Quà Tặng');
  await page.click(SAVE);
  await page.waitForSelector('text=✅ Đã lưu 4 luật Video Quà VIP!');

  // With the time game's rules left out, the rest is in the order of the page, and the new rule
  // has to be first.
  const [added, ...others] = stored().filter(({ sourceWidget }) => sourceWidget !== 'time-game');
  expect(added?.actions).toMatchObject([{ type: 'play_video', url: /^\/r2\/media\/.*webm$/ }]);
  // `arrayContaining` ignores order. It shows that each earlier rule, the time game's included, is
  // stored unchanged; the next line checks the order.
  expect(stored().filter((one) => one !== added)).toEqual(expect.arrayContaining(before));
  expect(others.map(({ id }) => id)).toEqual(['vip-1', 'vip-2', 'studio']);
  expect(await page.isEnabled(SAVE)).toBe(false);
});

test('a rule that the web has changed meanwhile is shown before it is written, and no edit is lost', async () => {
  const { page } = window;
  await page.click('[aria-label="#1: Mở rộng chi tiết luật"]');
  await page.fill('[placeholder="VD: Rose / Lion"]', 'Lion');
  const [first, ...others] = stored();
  // Changed after the page has loaded its list, so the page still holds the rule as enabled when
  // it saves.
  rulesOf(lan()).rules = [{ ...first, enabled: false }, ...others];

  await page.click(SAVE);
  await page.waitForSelector('text=Luật đã thay đổi trên Web');
  // The first click on save has written nothing: the gift is still Rose and the web's switch
  // stands.
  expect(stored()[0]).toEqual({ ...first, enabled: false });
  await page.click('[role="alert"] button');
  await page.waitForSelector('[title="Bật luật #1"]:not(:checked)');
  await page.click(SAVE);
  await page.waitForSelector('text=✅ Đã lưu 3 luật');
  // Both changes end up in one rule: switched off by the web, Lion from the page.
  expect(stored()[0]).toMatchObject({
    enabled: false,
    conditions: [{ giftNameIn: ['Lion'] }],
    actions: [{ later: true }],
  });
});

test('rules of the effect studio are switched and removed where they belong', async () => {
  const { page } = window;
  const enabled = () => stored().find(({ id }) => id === 'studio')?.enabled;
  await page.click('[title="Bật luật #3"]');
  await page.click(SAVE);
  await vi.waitFor(() => expect(enabled()).toBe(false));
  // The button is disabled once nothing is left to save. Waiting for it keeps the removal a save
  // of its own.
  await page.waitForSelector(`${SAVE}:disabled`);

  await page.click('[aria-label="#3: Xoá luật này"]');
  await page.click(SAVE);
  await vi.waitFor(() => expect(storedIds()).toEqual(['vip-1', 'tg-1', 'tg-2', 'vip-2']));
});

test('another account sees nothing of a list that is edited, nor of its slow save', async () => {
  const { page, service, signIn, openSettings } = window;
  const slow = service.trouble('POST /lan-live/api/tiktok/event-rules', { kind: 'hold' });
  await page.click('[title="Bật luật #1"]');
  await page.click(SAVE);
  await page.waitForSelector('text=⏳ Đang lưu...');
  await page.keyboard.press('Escape');
  await page.click('#logout');
  // The logout has to be confirmed in a dialog here before the login appears.
  await page.click('[role="dialog"] button >> text=Đăng xuất');
  await page.waitForSelector('#login');
  await signIn('minh');
  await page.waitForSelector('#panel');
  await page.keyboard.press('Escape');
  await openSettings('Video Quà Tặng');
  await page.waitForSelector(`${SAVE}:disabled`);
  // Let go only when minh's list is open, so that the answer to lan's save arrives in a window
  // that belongs to someone else.
  slow.end();

  await page.waitForSelector('text=Danh Sách Luật Phát Video Theo Quà Tặng VIP (0)');
  expect(await page.locator('[role="alert"], #err, #warn').count()).toBe(0);
  const written = service.requests.filter(
    ({ method, path }) => method === 'POST' && path === '/minh-live/api/tiktok/event-rules',
  );
  expect(written).toEqual([]);
});
