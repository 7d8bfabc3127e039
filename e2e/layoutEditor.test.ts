import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Fields, fieldsOf, isFields, parseJson } from '../src/lib/read.ts';
import { editOnWeb, settingsOf } from '../standins/service/settings.ts';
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
  await page.waitForSelector('[data-overlay="on"]');
});

afterEach(() => window.close());

const node = (id: string) => window.page.locator(`[data-node="${id}"]`);
const badge = () => window.page.locator('#saveStatusBadge').textContent();

async function centreOf(id: string): Promise<readonly [x: number, y: number]> {
  const box = await node(id).boundingBox();
  if (!box) throw new Error(`${id} is not on the stage`);
  return [box.x + box.width / 2, box.y + box.height / 2];
}

/** Presses on the item and moves it by this share of the stage, in percent. */
async function drag(id: string, x: number, y: number): Promise<void> {
  const { page } = window;
  const { width = 0, height = 0 } = (await page.locator('#stageCanvas').boundingBox()) ?? {};
  const [startX, startY] = await centreOf(id);
  await page.mouse.move(startX, startY);
  await page.mouse.down();
  const [endX, endY] = [startX + (x / 100) * width, startY + (y / 100) * height];
  await page.mouse.move(endX, endY, { steps: 8 });
}

/** What the service keeps of a widget. */
function onService(id: string): Fields {
  const { app_widgets_settings: text } = settingsOf(window.service.account('lan-live'));
  return fieldsOf(fieldsOf(parseJson(text))[id]);
}
const placeOf = (id: string) => {
  const { x, y } = fieldsOf(onService(id).position);
  return [x, y];
};

/** Where the inspector says that the selected item is. */
const placeShown = () =>
  Promise.all(['#inspX', '#inspY'].map((field) => window.page.inputValue(field)));

/** What the overlay below the stage has heard, the latest first. */
const heard = async (): Promise<readonly Fields[]> => {
  const frame = window.page.frameLocator('#stageLiveOverlayIframe');
  const lines = await frame.locator('#messages li').allTextContents();
  return lines.map(parseJson).filter(isFields);
};

test('a dragged widget snaps, tells the overlay every step, and saves itself', async () => {
  const { page } = window;
  const before = (await heard()).length;
  await drag('gift-jar', 1, -8);
  expect(await page.textContent('#stageHud')).toMatch(/^🎁 Hũ Quà.* • X: 50% · Y: /);
  expect(await page.locator('#snapLineV').count()).toBe(1);
  expect((await heard()).length - before).toBeGreaterThan(12);
  expect((await heard())[0]).toMatchObject({ widgetId: 'gift-jar', x: 50, width: 380 });

  await page.mouse.up();
  expect(await page.locator('#snapLineV').count()).toBe(0);
  expect(await badge()).toBe('Chưa lưu (1)');
  await vi.waitFor(async () => expect(await badge()).toBe('Đã lưu'), 3_000);
  const [x, y] = placeOf('gift-jar');
  expect([x, Math.round(Number(y))]).toEqual([50, 52]);
});

test('a group moves together and back, and what the web does meanwhile stays', async () => {
  const { page, service } = window;
  const start = ['gift-jar', 'time-game'].map(placeOf);
  await node('gift-jar').click();
  await node('time-game').click({ modifiers: ['Control'] });
  await drag('time-game', 5, 6);
  editOnWeb(service.account('lan-live'), 'app_widgets_settings', {
    goal: { position: { preset: 'custom', x: 30, y: 90 } },
  });
  await page.mouse.up();
  await vi.waitFor(() => expect(placeOf('gift-jar')[1]).toBeGreaterThan(64), 3_000);
  expect(['gift-jar', 'time-game'].map(placeOf)).not.toContainEqual(start[1]);
  await vi.waitFor(async () => expect(await badge()).toBe('Đã lưu'), 3_000);

  await page.keyboard.press('Control+z');
  await vi.waitFor(() => expect(['gift-jar', 'time-game'].map(placeOf)).toEqual(start), 3_000);
  expect(placeOf('goal')).toEqual([30, 90]);
  await node('goal').click();
  expect(await placeShown()).toEqual(['30', '90']);
});

test('a bow hangs in the jar, and goes where the jar goes', async () => {
  const { page } = window;
  await page.click('text=Nơ hồng');
  const bow = page.locator('[data-kind="gj-decor"]');
  const placeOfBow = async () => {
    const [bowBox, jarBox] = await Promise.all([bow.boundingBox(), node('gift-jar').boundingBox()]);
    if (!bowBox || !jarBox) throw new Error('Jar and bow are not on the stage');
    const share = (bowBox.x + bowBox.width / 2 - jarBox.x) / jarBox.width;
    return [share, bowBox.width / jarBox.width].map((part) => Math.round(part * 20) / 20);
  };
  expect(await placeOfBow()).toEqual([0.5, 0.3]);

  await page.click('text=Khung cha');
  await page.fill('#inspW', '600');
  await page.press('#inspW', 'Tab');
  expect(await placeOfBow()).toEqual([0.5, 0.3]);
  await vi.waitFor(async () => expect(await badge()).toBe('Đã lưu'), 3_000);
  expect(onService('gift-jar')).toMatchObject({
    width: 600,
    config: { decorLayers: [{ name: 'Nơ hồng', x: 0.5, y: 0.22, scale: 0.28 }] },
  });

  // One step each: what was typed, and the bow.
  await node('gift-jar').click({ position: { x: 10, y: 10 } });
  await page.keyboard.press('Control+z');
  expect(await page.inputValue('#inspW')).toBe('380');
  await page.keyboard.press('Control+z');
  expect(await bow.count()).toBe(0);
});

test('a hanging service holds nothing up, and has everything when it is back', async () => {
  const { page, service } = window;
  const { end } = service.trouble('/lan-live/api/*', { kind: 'hold' });
  for (const id of ['time-game', 'goal', 'gift-jar']) {
    await drag(id, 2.5, 3);
    await page.mouse.up();
    await page.waitForTimeout(700);
  }
  expect(await badge()).toBe('Đang lưu...');
  await drag('gift-jar', 7.5, 0);
  expect(await page.textContent('#stageHud')).toContain('X: 60%');
  end();
  await page.mouse.up();
  await vi.waitFor(async () => expect(await badge()).toBe('Đã lưu'), 5_000);
  expect(placeOf('gift-jar')[0]).toBe(60);
  expect(['time-game', 'goal'].map((id) => placeOf(id)[0])).toEqual([26.5, 52.5]);
});

test('by keyboard alone: choose, move, take back, save; and nothing is lost on the way out', async () => {
  const { page } = window;
  await page.locator('[data-wid="goal"] > button').focus();
  await page.keyboard.press('Enter');
  // No key of the stage counts in a field, and a typed size is a step like any other.
  await page.locator('#inspW').focus();
  await page.keyboard.press('ArrowUp');
  expect(await page.inputValue('#inspW')).toBe('662');
  await page.locator('[data-wid="goal"] > button').focus();
  await page.keyboard.press('Control+z');
  expect(await page.inputValue('#inspW')).toBe('660');
  await page.keyboard.down('ArrowLeft');
  await page.keyboard.down('ArrowLeft');
  await page.keyboard.down('ArrowLeft');
  await page.keyboard.up('ArrowLeft');
  await page.keyboard.press('Shift+ArrowDown');
  expect(await placeShown()).toEqual(['49,7', '82,5']);
  await page.keyboard.press('Control+z');
  await page.keyboard.press('Control+z');
  expect(await placeShown()).toEqual(['50', '82']);
  await page.keyboard.press('Control+y');
  await page.keyboard.press('Control+s');
  await page.waitForSelector('text=Đã lưu 1 mục');
  expect(placeOf('goal')).toEqual([49.7, 82]);

  await page.keyboard.press('ArrowLeft');
  await page.goto('about:blank');
  await vi.waitFor(() => expect(placeOf('goal')).toEqual([49.6, 82]), 3_000);
});

test('a stage that was turned stays so, and the jar stands on it', async () => {
  const { page, desk } = window;
  await page.click('#ratio169Btn');
  await vi.waitFor(async () => expect(await badge()).toBe('Đã lưu'), 3_000);
  await page.click('[aria-label="Việc khác với mục đang chọn"]');
  await page.click('#btnResetLayout');
  const [jar, canvas] = await Promise.all([
    node('gift-jar').boundingBox(),
    page.locator('#stageCanvas').boundingBox(),
  ]);
  if (!jar || !canvas) throw new Error('There is no stage');
  expect(jar.y + jar.height).toBeLessThan(canvas.y + canvas.height);

  await vi.waitFor(async () => expect(await badge()).toBe('Đã lưu'), 3_000);
  await page.goto(desk.url);
  await page.waitForSelector('#ratio169Btn[aria-checked="true"]');
});
