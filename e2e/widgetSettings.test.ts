/*
 * Changes widget settings through the settings dialog while the web or the service interferes, and
 * checks whose value wins. Each test starts signed in as lan with the guide closed. `editOnWeb`
 * changes the service behind the page's back, `service.trouble` makes a request fail, and
 * `clockOnService` reads what is really stored. The values differ at each place, so a field shows
 * by its content where it was read from.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fieldsOf, parseJson } from '../src/lib/read.ts';
import { otherSettingsOf } from '../standins/service/routes/layout.ts';
import { editOnWeb, rulesOf, settingsOf } from '../standins/service/settings.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeEach(async () => {
  window = await openDesk();
  await window.signIn('lan');
  await window.page.waitForSelector('#panel');
  await window.page.keyboard.press('Escape');
});

afterEach(() => window.close());

const lan = () => window.service.account('lan-live');

/**
 * The widgets' settings are stored as one JSON text. While no clock setting has been saved, this
 * gives an empty object, as the first test expects.
 */
const clockOnService = () => {
  const { app_widgets_settings: text } = settingsOf(lan());
  return fieldsOf(fieldsOf(fieldsOf(parseJson(text))['time-game']).config);
};

test('a setting is found in a few keys, shows on the overlay at once, and the web keeps what it may', async () => {
  const { page, openSettings } = window;
  await page.setViewportSize({ width: 960, height: 600 });
  await openSettings('Trò Chơi Đếm Giờ');
  // The preview lists the messages that it hears, so it has to be up before anything is typed.
  await page.frameLocator('#nativeModalPreviewIframe').locator('#stage').waitFor();
  // Typed without a click and without accents: the dialog opens with the focus in its search, and
  // Enter leads to the setting found.
  await page.keyboard.type('mau chu');
  await page.keyboard.press('Enter');
  await page.keyboard.type('#ffd54a');
  const heard = page.frameLocator('#nativeModalPreviewIframe').locator('#messages li').first();
  await vi.waitFor(async () => expect(await heard.textContent()).toContain('#ffd54a'));
  // The overlay already shows the colour, yet nothing is stored: the preview runs ahead of the
  // save.
  expect(clockOnService()).toEqual({});

  // Saves and waits for the question about a conflict, so it is of use only after a change on the
  // web to a setting edited here. Escape and a click at the edge must leave that question open.
  const save = async () => {
    await page.keyboard.press('Control+s');
    await page.waitForSelector('text=Trên web vừa có thay đổi');
    // No answer by accident.
    await page.keyboard.press('Escape');
    await page.mouse.click(5, 300);
  };
  const config = { clockTextColor: '#00ff00', clockFontSize: 50 };
  // The colour collides with the typed #ffd54a; the font size was not touched here. Keeping the
  // web's version must give #00ff00 and 50.
  editOnWeb(lan(), 'app_widgets_settings', { 'time-game': { config } });
  await save();
  await page.click('text=Giữ bản web cho các mục trên');
  await page.waitForSelector('text=Đã lưu cài đặt');
  expect(clockOnService()).toEqual(config);
  const field = page.locator('[data-setting="clockTextColor"] input[type="text"]');
  expect(await field.inputValue()).toBe('#00ff00');

  // The same conflict the other way round: #112233 is typed, the web says red, and the app's
  // version is kept.
  await field.fill('#112233');
  editOnWeb(lan(), 'app_widgets_settings', { 'time-game': { config: { clockTextColor: 'red' } } });
  await save();
  await page.click('text=Giữ bản trong app');
  await vi.waitFor(() => expect(clockOnService().clockTextColor).toBe('#112233'));
});

test('the seconds of a gift are written once, and nothing else of the rules', async () => {
  const { page, service, openSettings } = window;
  const [rose, other] = rulesOf(lan()).rules;
  await openSettings('Trò Chơi Đếm Giờ');
  await page.fill('[title="Số giây cộng/trừ: Rose"]', '45');
  await page.keyboard.press('Tab');
  await page.waitForSelector('text=Đã cập nhật số giây mốc quà!');
  const writes = service.requests.filter(
    ({ method, path }) => method === 'POST' && path.endsWith('/event-rules'),
  );
  // Filling in the field and leaving it with Tab must not lead to two writes.
  expect(writes).toHaveLength(1);
  const [written, untouched] = rulesOf(lan()).rules;
  expect(untouched).toEqual(other);
  // The 45 goes into three fields, as seconds, as deltaSeconds and in the label "+45s", while the
  // icon's position stays at 20.
  expect(written).toMatchObject({
    ...fieldsOf(rose),
    actions: [{ seconds: 45, deltaSeconds: 45, labelText: '+45s', iconX: 20 }],
  });

  service.trouble('POST /lan-live/api/tiktok/event-rules', {
    kind: 'refuse',
    status: 500,
    error: 'Máy chủ bận',
  });
  await page.fill('[title="Số giây cộng/trừ: Rose"]', '99');
  await page.keyboard.press('Enter');
  await page.waitForSelector('text=Máy chủ bận');
  // After a refusal the field keeps the 99 and is marked as invalid, so the input can be tried
  // again.
  expect(await page.inputValue('[aria-invalid="true"]')).toBe('99');
});

test('what the service keeps in a route of its own is read from there, and saved there or not at all', async () => {
  const { page, service, openSettings } = window;
  const amounts = page.locator('[data-setting="donateAmounts"] input');
  const onService = otherSettingsOf(lan());
  onService.lucky_donate_amounts = '[15000,70000]';
  await openSettings('Vòng Quay');
  await vi.waitFor(async () => expect(await amounts.inputValue()).toBe('15000, 70000'));

  // The stage's own copy of them is another one, and is read anew each time.
  const config = { donateAmounts: '1' };
  // The stage's copy says 1. A field that took its value from there would not show 15000, 70000
  // any more.
  editOnWeb(lan(), 'app_widgets_settings', { 'lucky-wheel': { config } });
  await page.keyboard.press('Escape');
  const read = page.waitForResponse(/studio-layout\?remote=1$/);
  await openSettings('Vòng Quay');
  await read;
  expect(await amounts.inputValue()).toBe('15000, 70000');

  await amounts.fill('30000');
  const trouble = { kind: 'refuse', status: 503, error: 'Đang bảo trì' } as const;
  // The read is refused, not the write: a save that can't read the route first must leave the
  // stored amounts alone.
  service.trouble('GET /lan-live/api/config', trouble);
  await page.keyboard.press('Control+s');
  await page.waitForSelector('header >> text=Đang bảo trì');
  expect(onService.lucky_donate_amounts).toBe('[15000,70000]');

  // Nothing is lost with the dialog.
  await page.keyboard.press('Escape');
  service.calm();
  await openSettings('Vòng Quay');
  expect(await amounts.inputValue()).toBe('30000');
  await page.keyboard.press('Control+s');
  await page.waitForSelector('text=Đã lưu cài đặt');
  // The text 30000 from the field is stored as a JSON list of numbers.
  expect(onService.lucky_donate_amounts).toBe('[30000]');
});
