import { afterAll, beforeAll, expect, test } from 'vitest';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeAll(async () => {
  window = await openDesk();
});

afterAll(() => window.close());

const shown = () => window.page.getAttribute('main > div', 'id');

test('a wrong password is told until the next attempt; a right one shows the stage', async () => {
  const { page, signIn } = window;
  await page.clock.install();
  await page.reload();
  await signIn('lan', 'nhầm');
  const refusal = await page.textContent('#err');
  expect(refusal).toMatch(/\S/);
  expect([await page.inputValue('#user'), await page.inputValue('#pass')]).toEqual(['lan', '']);

  // The state is read every few seconds; a second reading begins once the first is taken in.
  for (const _ of ['first', 'second']) {
    const reading = page.waitForResponse(/\/local\/state$/);
    await page.clock.runFor(5_000);
    await reading;
  }
  expect(await page.textContent('#err')).toBe(refusal);

  await signIn('lan');
  await page.waitForSelector('#wsViewStudio');
  expect(await page.textContent('#who')).toBe('lan · /lan-live');
  expect(await page.title()).toMatch(/^Quorvela Desktop \d+\.\d+ — /);
});

test('keys and sidebar switch the sections', async () => {
  const { page } = window;
  const pages = [
    'pageDashboard',
    'pageLive',
    'wsViewStudio',
    'page-widgets',
    'page-ai-studio',
    'page-payment',
    'page-settings',
  ];
  for (const [index, id] of pages.entries()) {
    await page.keyboard.press(`Alt+${index + 1}`);
    expect(await shown()).toBe(id);
  }
  expect(await page.textContent('#shortcutToastHud')).toMatch(/^⌨ Alt\+7 → /);
  await page.keyboard.press('Alt+8');
  expect(await shown()).toBe('page-settings');

  await page.click('[data-nav-page="widgets"]');
  expect(await shown()).toBe('page-widgets');
  await page.keyboard.press('Control+2');
  expect(await shown()).toBe('pageLive');
});

test('the Tab key reaches the whole frame, and every stop shows', async () => {
  const { page } = window;
  // Disabled while the quota is being read.
  await page.waitForSelector('#refreshLiveSignQuota:enabled');
  // It takes the place of the shortcuts' bar.
  await page.waitForSelector('#shortcutToastHud', { state: 'detached' });
  // Within a group of choices the arrow keys go on.
  const stops = page
    .locator('#panel :is(button, input):enabled:not([tabindex="-1"])')
    .filter({ visible: true });
  const count = await stops.count();
  const reached = new Set<string>();
  // One stop more: the round passes by the page itself.
  for (let stop = 0; stop <= count; stop += 1) {
    await page.keyboard.press('Tab');
    const ringed = page.locator('#panel :is(button, input):focus-visible');
    const seen =
      (await ringed.count()) && (await ringed.evaluate((at) => getComputedStyle(at).outlineStyle));
    if (seen && seen !== 'none') reached.add(await ringed.evaluate((at) => at.outerHTML));
  }
  expect(reached.size).toBe(count);
});

test('whoever comes by keyboard reads the tooltips, too', async () => {
  const { page } = window;
  const first = page.locator('#wsTabs button').first();
  const title = await first.getAttribute('title');
  await page.focus('#sidebarToggleBtn');
  await page.keyboard.press('Tab');
  await page.locator('[role="tooltip"]', { hasText: `${title}` }).waitFor();
  await page.keyboard.press('Tab');
  expect(await first.getAttribute('title')).toBe(title);
});

test('a small window folds the spare tools into a menu, for the keyboard too', async () => {
  const { page } = window;
  const size = page.viewportSize();
  await page.setViewportSize({ width: 960, height: 600 });
  await page.click('[aria-label="Mở rộng thanh điều hướng"]');
  await page.focus('[aria-label="Công cụ khác"]');
  await page.keyboard.press('Enter');
  await page.locator('[role="menuitem"]:focus', { hasText: 'Đăng ký mới' }).waitFor();
  await page.keyboard.press('ArrowUp');
  await page.keyboard.press('ArrowUp');
  await page.keyboard.press('Enter');
  await page.waitForSelector('#contactModal');
  await page.keyboard.press('Escape');
  await page.waitForSelector('[role="dialog"]', { state: 'detached' });
  if (size) await page.setViewportSize(size);
});

test('anything is found in two keys, without a mouse and without marks', async () => {
  const { page } = window;
  await page.keyboard.press('Control+k');
  await page.keyboard.type('vietqr');
  await page.keyboard.press('Enter');
  expect(await shown()).toBe('page-payment');
  await page.waitForSelector('[role="dialog"]', { state: 'detached' });

  await page.keyboard.press('Control+k');
  await page.keyboard.type('tên lửa');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('ArrowUp');
  expect(
    await page.getAttribute('[aria-selected="true"][data-quick-item]', 'data-quick-item'),
  ).toBe('widget-rocket');
  await page.keyboard.press('F1');
  expect(await page.getAttribute('#quickSwitchTabShortcuts', 'aria-selected')).toBe('true');
  await page.keyboard.press('Escape');
  await page.waitForSelector('[role="dialog"]', { state: 'detached' });
});
