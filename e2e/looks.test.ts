/*
 * Walks one window of the desk through its screens, once in the dark and once in the light theme,
 * and expects faintTexts() to find nothing on them. The walk is a single chain: each step starts
 * from what the one before left open, so a dialog that stays open or a section that is not
 * switched affects what follows. It starts and ends signed out, which lets the second theme begin
 * at the login screen in the same window.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { faintTexts } from './contrast.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeAll(async () => {
  window = await openDesk();
});

afterAll(() => window.close());

test.each(['dark', 'light'])('every text of the %s theme can be read', async (theme) => {
  const { page, desk, signIn } = window;
  // Asks the page to do without motion, so that a text is not measured in the middle of a fade.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  const look = async (place: string) => {
    // Set anew before each measurement, as the page may have been reloaded or redrawn since the
    // last one.
    await page.evaluate((name) => document.documentElement.setAttribute('data-theme', name), theme);
    // The place stands on both sides only so that a failure names the screen it happened on.
    expect([place, await faintTexts(page)]).toEqual([place, []]);
  };

  // The wrong password is meant: it brings up the error message, which is then measured along with
  // the login form.
  await signIn('lan', 'nhầm');
  await page.waitForSelector('#err');
  await look('login');
  await signIn('lan');
  await page.waitForSelector('#panel');
  await page.keyboard.press('Escape');

  for (let section = 1; section <= 7; section += 1) {
    await page.keyboard.press(`Alt+${section}`);
    await look(`section ${section}`);
  }
  await page.keyboard.press('Alt+3');
  for (const name of ['Mục Hiển Thị Hiệu Ứng Donate', 'Nguồn Sự Kiện TikTok LIVE']) {
    const fold = page.locator(`#wsViewStudio h3 button:has-text("${name}")`);
    // A click on an open fold would close it, and the second theme may find it open already from
    // the first.
    if ((await fold.getAttribute('aria-expanded')) === 'false') await fold.click();
  }
  await page.waitForSelector('#liveSignModeBadge');
  await look('what stands below the layers');
  await page.keyboard.press('Alt+2');
  for (const step of [2, 3, 1]) {
    await page.click(`[data-step="${step}"]`);
    // The list of sources arrives later than the step itself, and would be missing from the
    // measurement without this wait.
    if (step === 2) await page.waitForSelector('#ssSourceList li');
    // A simulated gift gives this step an event to show.
    if (step === 3) await page.click('[data-sim-live="gift"]');
    await look(`live step ${step}`);
  }
  for (const keys of ['Control+k', 'F1', 'Alt+t']) {
    await page.keyboard.press(keys);
    await look(keys);
  }
  await page.keyboard.press('Escape');
  await page.keyboard.press('Alt+a');
  for (const tab of ['Read', 'Rules', 'Test', 'Persona']) {
    await page.click(`#tabTikTokAi${tab}`);
    await look(`assistant: ${tab}`);
  }
  await page.keyboard.press('Escape');
  for (const name of ['Mục cài đặt', 'Liên hệ Hỗ trợ']) {
    await page.click(`aside [aria-label="${name}"]`);
    await look(name);
    await page.keyboard.press('Escape');
  }
  await window.openSettings('Video Quà Tặng');
  await page.click('[role="dialog"] #btnAddVipEventRule');
  await page.waitForSelector('[role="dialog"] [data-opened="true"]');
  await look('a VIP rule');
  await page.keyboard.press('Escape');
  for (const name of ['Tên Lửa', 'Thông Báo Ủng Hộ', 'Bảng Xếp Hạng Quà']) {
    await window.openSettings(name);
    await page.waitForSelector('[role="dialog"] #nativeLayerSettingsCard h3');
    await look(name);
    await page.keyboard.press('Escape');
  }
  await window.openSettings('Trò Chơi Đếm Giờ');
  await page.waitForSelector('#nativeTimeGameSpecialBox li');
  await page.keyboard.type('chu');
  await look('settings of a widget');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await window.openSettings('Hũ quà');
  await page.click('[aria-label="❤️ Tim"]');
  await look('the gift jar');
  await page.click('text=Tạo Biến Thể bằng AI');
  await look('a jar that the AI paints');
  // The AI view was opened from the settings of the jar, so Escape is pressed once for each.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await page.click('[aria-label="Hướng dẫn"]');
  await look('guide');
  // The sign-out goes through the desk and not through the page, so the reload brings the window
  // back to the login screen for the next theme.
  await desk.command('/local/logout');
  await page.reload();
});
