/*
 * Checks the settings page of a desk whose host and updater are in the hands of the test. The host
 * records what it is asked and does nothing, and it reports auto launch as off whatever is
 * requested. The updater's snapshot is overlaid with a state that the last test prepares. All
 * tests share one window, which stays on the settings section, and they share the record of host
 * calls.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { createQuietUpdater } from '../standins/desk/quietUpdater.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

const appControl = vi.fn(async () => undefined);
let update = {};
let revision = 0;
let window: DeskWindow;

beforeAll(async () => {
  window = await openDesk({
    host: { appControl, getAutoLaunch: () => false },
    createUpdater(links) {
      const updater = createQuietUpdater(links);
      // Read anew on each call: fields in update win over those of the quiet updater, and the
      // revision wins over both.
      const snapshot = () => ({ ...updater.snapshot(), ...update, revision });
      // A check fetches nothing and just returns the prepared state, so a click on the button is
      // enough to show it.
      return { ...updater, snapshot, checkForUpdates: async () => snapshot() };
    },
  });
  await window.signIn('lan');
  await window.page.click('#btnSkipOnboarding');
  await window.page.keyboard.press('Alt+7');
});

afterAll(() => window.close());

test('a switch shows what the host holds, whatever was asked', async () => {
  const { page, desk } = window;
  await page.click('#chkAutoResumeLive');
  await page.waitForSelector('text=Đã lưu tuỳ chọn.');
  // Asked of the desk and not read off the page, so the switch is known to be stored and not
  // merely drawn.
  expect(await (await desk.ask('/local/preferences')).json()).toMatchObject({
    preferences: { autoResumeLive: false },
  });

  // Windows does not take it.
  await page.click('#chkAutoLaunch');
  await page.waitForSelector('text=Chưa lưu được.');
  // The host still answers false after the click, so the switch must go back to off and the
  // message must name the place in Windows.
  expect(await page.isChecked('#chkAutoLaunch')).toBe(false);
  expect(await page.textContent('#err')).toContain('Startup Apps');

  // The next one is taken, and nothing is wrong any more.
  await page.click('#chkCloseToTray');
  await page.waitForSelector('#err', { state: 'detached' });
});

test('the desk is only quit by those who mean it', async () => {
  const { page } = window;
  await page.click('#btnQuitApp');
  await page.waitForSelector('[role="dialog"] >> text=Bạn muốn thoát?');
  // The keyboard starts on "no".
  await page.keyboard.press('Enter');
  await page.click('#btnHideToTray');
  // Had Enter confirmed the question, another call would stand before "hide". The exact list rules
  // that out.
  await vi.waitFor(() => expect(appControl.mock.calls).toEqual([['hide']]));
});

test('the package for the support is a download', async () => {
  const { page } = window;
  // The wait for the download is set up together with the click, as a download that starts at once
  // could otherwise be missed.
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.click('#btnExportDiagnostics'),
  ]);
  expect(download.suggestedFilename()).toMatch(/^quorvela-diagnostics.*\.zip$/i);
  // failure() waits until the download has finished, and gives null if it went through.
  expect(await download.failure()).toBeNull();
});

test('an update is told wherever one is, and waits while a live runs', async () => {
  const { page } = window;
  const show = async (state: object) => {
    update = { availableVersion: '9.1.0', ...state };
    // Each prepared state gets a higher revision than the one before, so it can be told apart as
    // newer.
    revision += 1;
    // The desk may have read it by itself already, and lie over the button.
    await page.dispatchEvent('#btnCheckUpdate', 'click');
  };
  await show({ status: 'downloaded', blockedByLive: true });
  await page.waitForSelector('#updaterLiveBlockedNotice');
  expect(await page.isEnabled('#btnInstallUpdate')).toBe(false);
  await page.click('#desktopUpdateProgress button');
  await page.waitForSelector('#desktopUpdateProgress', { state: 'detached' });

  await show({ status: 'downloaded' });
  await page.waitForSelector('#btnInstallUpdate:enabled');
  // The progress was closed while the live blocked the update. It must stay closed when the same
  // version becomes installable, though the button is enabled now.
  expect(await page.locator('#desktopUpdateProgress').count()).toBe(0);

  await show({ status: 'installing' });
  await page.waitForSelector('[role="dialog"] #desktopUpdateProgress');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Alt+1');
  await page.keyboard.press('Control+k');
  // During the installation neither Escape nor the shortcuts may put the dialog away.
  expect(await page.locator('[role="dialog"] #desktopUpdateProgress').count()).toBe(1);
  // The settings page alone makes 1. If only Alt+1 had worked the count would be 0, and if only
  // Control+k had, it would be 2.
  expect(await page.locator('#page-settings, #quickSwitchModal').count()).toBe(1);
});
