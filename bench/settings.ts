/**
 * The largest settings of a widget in the real desk: from the key that opens them until they can be used, beside their
 * markup without any program; and from a key in one field until it shows, beside a key that does nothing.
 */
import { openDesk } from '../e2e/deskWindow.ts';
import { FIRST_GIFT_TIME, giftTimeRule } from '../src/widget-settings/giftTimes.ts';
import { rulesOf } from '../standins/service/settings.ts';
import { compare } from './compare.ts';

const GIFTS = 100;
const DIALOG = '#nativeLayerModalBackdrop';

const { page, service, signIn, close } = await openDesk();
rulesOf(service.account('lan-live')).rules = Array.from({ length: GIFTS }, (_, index) =>
  giftTimeRule({ ...FIRST_GIFT_TIME, giftName: `Quà ${index}`, giftId: `${index}` }, index),
);
// The overlay page and the gifts' pictures are the service's: how fast they are drawn is not the desk's affair.
for (const route of ['GET /shared/tiktok/gift-icons/*', 'GET /lan-live/overlay*']) {
  service.trouble(route, { kind: 'refuse', status: 404 });
}
await page.setViewportSize({ width: 1380, height: 880 });
await signIn('lan');
await page.waitForSelector('#panel');
await page.keyboard.press('Escape');

/** From the press of a key until the frame is on screen that it leads to. */
async function untilShown(key: string): Promise<number> {
  await page.evaluate(() => {
    const { promise: shown, resolve } = Promise.withResolvers<number>();
    const start = () => {
      const pressed = performance.now();
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port2.onmessage = () => resolve(performance.now() - pressed);
        port1.postMessage('painted');
      });
    };
    addEventListener('keydown', start, { capture: true, once: true });
    Object.assign(globalThis, { shown });
  });
  await page.keyboard.press(key);
  return Number(await page.evaluate(() => Reflect.get(globalThis, 'shown')));
}

async function openSettings(): Promise<number> {
  await page.keyboard.press('Control+k');
  await page.fill('#quickSwitchSearchInput', 'Trò Chơi Đếm Giờ');
  const time = await untilShown('Enter');
  await page.waitForSelector('#nativeTimeGameSpecialBox li b', { state: 'attached' });
  return time;
}

async function closeSettings(): Promise<void> {
  await page.keyboard.press('Escape');
  await page.waitForSelector(DIALOG, { state: 'detached' });
}

// The first time, the gifts are still to be read.
await openSettings();
const markup = await page.evaluate((dialog) => document.querySelector(dialog)?.outerHTML, DIALOG);
await closeSettings();

/** The same markup, with nothing behind it. */
async function showMarkup(): Promise<number> {
  await page.evaluate((html = '') => {
    const place = document.createElement('div');
    place.id = 'bare';
    document.body.append(place);
    addEventListener('keydown', () => (place.innerHTML = html), { once: true });
  }, markup);
  const time = await untilShown('Shift');
  await page.evaluate(() => document.getElementById('bare')?.remove());
  return time;
}

const NAMES = { open: `settings with ${GIFTS} gifts`, key: 'a key in one of their fields' };
await compare(
  15,
  async () => {
    const open = await openSettings();
    await page.focus('[data-setting="onZeroPopupText"] input');
    await page.waitForSelector('text=Không mở được trang này');
    const key = await untilShown('a');
    await closeSettings();
    return { desk: { [NAMES.open]: open, [NAMES.key]: key } };
  },
  async () => {
    const open = await showMarkup();
    const key = await untilShown('Shift');
    return { least: { [NAMES.open]: open, [NAMES.key]: key } };
  },
);
await close();
