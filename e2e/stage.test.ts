import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fieldsOf, parseJson } from '../src/lib/read.ts';
import { settingsOf } from '../standins/service/settings.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeEach(async () => {
  window = await openDesk();
});

afterEach(() => window.close());

const JAR = '#onboardingModal button:has-text("Hũ Quà")';

/** The guide's third step switches widgets of the account's stage. */
async function openGuide(page = window.page): Promise<void> {
  await page.waitForSelector('#panel');
  // `count()` answers at once instead of waiting, so the panel must be there first. The help
  // button is clicked only if the guide has not opened by itself.
  if ((await page.locator('#onboardingModal').count()) === 0) {
    await page.click('[aria-label="Hướng dẫn"]');
  }
  await page.click('[data-onboarding-step="3"]');
  // The switch is disabled while the stage is not loaded, so an enabled one means that its state
  // can be read and clicked.
  await page.waitForSelector(`${JAR}:enabled`);
}

test('an account that is left during a slow save takes nothing along', async () => {
  const { page, service, signIn } = window;
  await signIn('lan');
  await openGuide();
  const before = await page.getAttribute(JAR, 'aria-pressed');

  // The delay lets lan's save still be on its way while the page logs out and minh signs in.
  service.trouble('POST /lan-live/api/saveConfig', { kind: 'delay', ms: 1_500 });
  await page.click(JAR);
  await page.waitForSelector(`${JAR}:not([aria-pressed="${before}"])`);
  await page.keyboard.press('Escape');
  await page.click('#logout');
  await page.waitForSelector('#login');
  await signIn('minh');
  await openGuide();

  expect(await page.textContent('#who')).toBe('minh · /minh-live');
  // `before` was read from lan's stage. The comparison works because both accounts start with the
  // jar in the same state; a click carried over would show the opposite.
  expect(await page.getAttribute(JAR, 'aria-pressed')).toBe(before);
  expect(await page.locator('#err, #warn').count()).toBe(0);

  // A drawer that closes saves whatever is left, and reads the stage after that.
  await page.keyboard.press('Escape');
  await page.click('text=Mục cài đặt');
  await page.click('#nativeNavTree button');
  await page.waitForSelector('#embedIframe');
  // The wait is set up before the key press, or a quick answer could pass unnoticed. As the save
  // comes before this read, an empty list of writes afterwards means that there was nothing to
  // save.
  const read = page.waitForResponse(/studio-layout\?remote=1$/);
  await page.keyboard.press('Escape');
  await read;
  const written = service.requests.filter(
    ({ method, path }) => method === 'POST' && path.startsWith('/minh-live/'),
  );
  expect(written.map(({ path }) => path)).toEqual([]);
});

test('two windows keep all edits while the service loses answers and hangs', async () => {
  const { page, service, desk, signIn } = window;
  await signIn('lan');
  await page.waitForSelector('#panel');
  // A context of its own shares no cookies or storage with the first window.
  const profile = await page.context().browser()?.newContext();
  const other = (await profile?.newPage()) ?? page;
  await other.goto(desk.launchUrl);
  await openGuide();
  await openGuide(other);
  const isOn = (id: string) => {
    const { app_widgets_settings: text } = settingsOf(service.account('lan-live'));
    return fieldsOf(fieldsOf(parseJson(text))[id]).enabled;
  };
  const widget = (name: string) => `#onboardingModal button:has-text("${name}")`;

  // It arrives, and nobody learns of it.
  service.trouble('POST /lan-live/api/saveConfig', { kind: 'lose', times: 1 });
  await page.click(widget('Đếm giờ'));
  await page.waitForSelector('#err');
  // The page reports an error although the service has stored the change, so this is read from the
  // service.
  expect(isOn('time-game')).toBe(false);
  await other.click(JAR);
  await vi.waitFor(() => expect(isOn('gift-jar')).toBe(false));
  // The second window was opened before the clock was switched off. Its save of the jar must not
  // bring the older state of the clock back.
  expect(isOn('time-game')).toBe(false);

  // Out and in again before a window notices.
  await desk.command('/local/logout');
  await desk.signIn('lan');
  await page.click(widget('Đếm giờ'));
  // Both widgets were off. The click turns the clock on again, and the jar keeps the other
  // window's edit.
  await vi.waitFor(() => expect([isOn('time-game'), isOn('gift-jar')]).toEqual([true, false]));

  const { end } = service.trouble('POST /lan-live/api/saveConfig', { kind: 'hold' });
  // Earlier saves were POSTs too. With the record emptied, the next one found is the save that is
  // held.
  service.forget();
  await other.click(JAR);
  await vi.waitFor(() => expect(service.requests.map(({ method }) => method)).toContain('POST'));
  // The desk must answer this command while the save still hangs; the jar changes on the service
  // only after `end()`.
  expect(await desk.command('/local/onboarding', { currentStep: 3 })).toMatchObject({
    success: true,
  });
  expect(isOn('gift-jar')).toBe(false);
  end();
  await vi.waitFor(() => expect(isOn('gift-jar')).toBe(true));
});

test('a desk that starts without the service loads everything by itself later', async () => {
  const { page, service, desk, signIn, restart } = window;
  await signIn('lan');
  await page.waitForSelector('#panel');
  // Leaves the guide at its third step, so the jar's switch is on the page after the restart
  // without a click.
  await desk.command('/local/onboarding', { currentStep: 3 });

  service.trouble('/*', { kind: 'drop' });
  await restart();
  await page.waitForSelector(`${JAR}:disabled`);
  expect(await page.textContent('#who')).toBe('lan · /lan-live');

  service.calm();
  // Nothing is clicked or reloaded after the service is back: the desk has to try again unasked.
  await page.waitForSelector(`${JAR}:enabled`);
});

test('a service that hangs leaves the desk usable', async () => {
  const { page, service, desk, signIn } = window;
  await signIn('lan');
  await page.waitForSelector('#panel');
  await desk.command('/local/onboarding', { skipped: true });

  service.trouble('/*', { kind: 'hold' });
  await page.reload();
  await page.waitForSelector('#panel', { timeout: 6_000 });
  await page.keyboard.press('Alt+t');
  await page.keyboard.press('Alt+7');
  await page.click('#chkCloseToTray');
  // Asks the desk for the stored preference, since the checkbox alone would change even if nothing
  // was kept.
  await vi.waitFor(async () => {
    const { preferences } = await (await desk.ask('/local/preferences')).json();
    expect(preferences.closeToTray).toBe(false);
  }, 3_000);
  await page.click('#logout');
  await page.waitForSelector('#login', { timeout: 1_500 });
  service.calm();
});
