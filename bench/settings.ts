/**
 * The largest settings of a widget in the real desk: from the key that opens them until they can be used, beside their
 * markup without any program; and from a key in one field until it shows, beside a key that does nothing.
 */
import { openDesk } from '../e2e/deskWindow.ts';
import { vgvCreateRow } from '../src/rules/vip/createRow.ts';
import { vgvRuleFromRow } from '../src/rules/vip/writeRule.ts';
import { FIRST_GIFT_TIME, giftTimeRule } from '../src/widget-settings/giftTimes.ts';
import { rulesOf } from '../standins/service/settings.ts';
import { compare } from './compare.ts';

const RULES = 100;
const DIALOG = '#nativeLayerModalBackdrop';

const { page, service, signIn, close } = await openDesk();
rulesOf(service.account('lan-live')).rules = Array.from({ length: RULES }, (_, index) => [
  giftTimeRule({ ...FIRST_GIFT_TIME, giftName: `Quà ${index}`, giftId: `${index}` }, index),
  vgvRuleFromRow(vgvCreateRow('vip-gift-video', { giftName: `Quà ${index}` })),
]).flat();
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

interface Settings {
  readonly name: string;
  /** The last thing that its list shows. */
  readonly list: string;
  readonly field: string;
}

const CLOCK: Settings = {
  name: 'Trò Chơi Đếm Giờ',
  list: '#nativeTimeGameSpecialBox li b',
  field: '[data-setting="onZeroPopupText"] input',
};
const VIP: Settings = {
  name: 'Video Quà Tặng',
  list: '#nativeVipRuleEditor_vip-gift-video li b',
  field: '[placeholder="VD: Rose / Lion"]',
};

async function openSettings({ name, list }: Settings): Promise<number> {
  await page.keyboard.press('Control+k');
  await page.fill('#quickSwitchSearchInput', name);
  const time = await untilShown('Enter');
  await page.waitForSelector(`${DIALOG} ${list}`, { state: 'attached' });
  return time;
}

async function closeSettings(): Promise<void> {
  await page.keyboard.press('Escape');
  await page.waitForSelector(DIALOG, { state: 'detached' });
}

const readMarkup = () =>
  page.evaluate((dialog) => document.querySelector(dialog)?.outerHTML ?? '', DIALOG);

// The first time, the rules are still to be read, and none is open.
await openSettings(VIP);
await page.click(`${DIALOG} [aria-label="#50: Mở rộng chi tiết luật"]`);
const vipMarkup = await readMarkup();
await closeSettings();
await openSettings(CLOCK);
const clockMarkup = await readMarkup();
await closeSettings();

/** The same markup, with nothing behind it. */
async function showMarkup(markup: string): Promise<number> {
  await page.evaluate((html) => {
    const place = document.createElement('div');
    place.id = 'bare';
    document.body.append(place);
    addEventListener('keydown', () => (place.innerHTML = html), { once: true });
  }, markup);
  const time = await untilShown('Shift');
  await page.evaluate(() => document.getElementById('bare')?.remove());
  return time;
}

async function useSettings(settings: Settings) {
  const open = await openSettings(settings);
  await page.focus(`${DIALOG} ${settings.field}`);
  await page.waitForSelector('text=Không mở được trang này');
  const key = await untilShown('a');
  await closeSettings();
  return { open, key };
}

const NAMES = {
  clock: `settings with ${RULES} gifts`,
  vip: `settings with ${RULES} VIP rules`,
  key: 'a key in one of their fields',
  vipKey: 'a key in one of the VIP rules',
};
await compare(
  15,
  async () => {
    const [clock, vip] = [await useSettings(CLOCK), await useSettings(VIP)];
    return {
      desk: {
        [NAMES.clock]: clock.open,
        [NAMES.vip]: vip.open,
        [NAMES.key]: clock.key,
        [NAMES.vipKey]: vip.key,
      },
    };
  },
  async () => {
    const [clock, vip] = [await showMarkup(clockMarkup), await showMarkup(vipMarkup)];
    const key = await untilShown('Shift');
    return {
      least: { [NAMES.clock]: clock, [NAMES.vip]: vip, [NAMES.key]: key, [NAMES.vipKey]: key },
    };
  },
);
await close();
