import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fieldsOf, listOf, parseJson } from '../src/lib/read.ts';
import { settingsOf } from '../standins/service/settings.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;

beforeEach(async () => {
  window = await openDesk();
  await window.signIn('lan');
  await window.page.waitForSelector('#panel');
  await window.desk.command('/local/onboarding', { skipped: true });
  await window.page.reload();
  await window.page.waitForSelector('#panel');
  await window.openSettings('Hũ quà');
});

afterEach(() => window.close());

const jar = (name: string) => window.page.getByRole('button', { name, exact: true });
const shelf = () => window.page.locator('[data-hits] > button');

async function saveJar() {
  await window.page.click('text=Lưu Cài Đặt');
  await window.page.waitForSelector('text=Chưa lưu', { state: 'detached' });
  return savedJar();
}

function savedJar() {
  const { app_widgets_settings: text } = settingsOf(window.service.account('lan-live'));
  return fieldsOf(fieldsOf(fieldsOf(parseJson(text))['gift-jar']).config);
}

test('a jar is found without marks, and stands as soon as its pictures are there', async () => {
  const { page } = window;
  await page.getByLabel('Tìm mẫu hũ').fill('ho lo');
  await vi.waitFor(async () => expect(await shelf().count()).toBe(6));
  await page.keyboard.press('Escape');
  await page.click('nav button:has-text("Hũ cổ điển")');
  expect(await shelf().count()).toBe(10);

  const asked = page.waitForRequest(/jar-assets\/prepare$/);
  await jar('Biến thể Ngân hà').click();
  expect((await asked).postDataJSON().paths).toHaveLength(3);
  await page.waitForSelector('text=Đã chọn Ngân hà');
  expect(await saveJar()).toMatchObject({ jarStyle: 'glass', jarVariant: 'galaxy' });
});

test('of two quick choices the second one counts, however late the first one is', async () => {
  const { page } = window;
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  await page.route(/jar-assets\/prepare$/, async (route) => {
    await held;
    await route.continue();
  });
  await jar('Biến thể Ngọc bích').click();
  expect(await jar('Biến thể Ngọc bích').getAttribute('aria-pressed')).toBe('true');
  await jar('🍬 Hũ kẹo').click();
  await page.waitForSelector('text=Đã chọn 🍬 Hũ kẹo');
  const late = page.waitForResponse(/jar-assets\/prepare$/);
  release();
  await late;
  await page.waitForTimeout(300);
  expect(await saveJar()).toMatchObject({ jarStyle: 'candy', jarVariant: '' });
});

test('what hangs on the jar stays where it was dragged, whatever moves on the stage', async () => {
  const { page } = window;
  await page.click('nav button:has-text("Phụ kiện")');
  await jar('❤️ Tim').click();
  await page.waitForSelector('text=✅ Đã thêm phụ kiện');
  const heart = page.getByTitle('Kéo để di chuyển phụ kiện trên hũ');
  const field = (name: string) => page.getByRole('spinbutton', { name, exact: true });
  expect([await field('X').inputValue(), await field('Y').inputValue()]).toEqual(['0,8', '0,55']);

  await heart.hover();
  await page.mouse.down();
  await page.mouse.move(1340, 300, { steps: 8 });
  await page.mouse.up();
  expect(await field('X').inputValue()).toBe('1,2');
  await jar('Khoá').click();
  const place = await heart.boundingBox();
  await heart.hover();
  await page.mouse.down();
  await page.mouse.move(700, 300, { steps: 4 });
  await page.mouse.up();
  expect(await heart.boundingBox()).toEqual(place);

  const { decorLayers } = await saveJar();
  const [layer] = listOf(decorLayers).map(fieldsOf);
  expect(layer).toMatchObject({ name: 'Tim', x: 1.2, locked: true });

  await page.keyboard.press('Escape');
  await page.keyboard.press('Alt+3');
  await page.click('[data-wid="goal"] > button');
  await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('Control+s');
  await page.waitForSelector('text=Đã lưu 1 mục');
  expect(listOf(savedJar().decorLayers)).toEqual([layer]);
});
