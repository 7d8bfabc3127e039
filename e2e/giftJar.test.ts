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
  await window.page.click('#btnSaveNativeLayerSettings');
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

test('the AI paints the jar anew, also after a reload in between, and it is kept on the service', async () => {
  const { page, service } = window;
  const paint = 'POST /lan-live/api/tiktok/gift-jar-image';
  const asked = () =>
    service.requests.filter(({ path }) => path.endsWith('/gift-jar-image')).length;
  const { end } = service.trouble(paint, { kind: 'hold' });
  await jar('✨ Tạo Biến Thể bằng AI').click();
  await page.getByLabel('Yêu cầu màu sắc').fill('gốm sứ xanh ngọc');
  await jar('✨ Tạo biến thể').click();
  await vi.waitFor(() => expect(asked()).toBe(1), 8_000);
  await page.reload();
  end();

  await page.waitForSelector('#panel');
  await window.openSettings('Hũ quà');
  await jar('✨ Tạo Biến Thể bằng AI').click();
  await jar('Nhận lại kết quả').click();
  await jar('Lưu và chọn').click({ timeout: 20_000 });
  await page.getByLabel('Tên biến thể trong mẫu hũ').fill('Sứ sen');
  await jar('Lưu và chọn').click();
  await page.waitForSelector('text=Đã thêm biến thể vào mẫu hũ và chọn bản nháp');
  await page.keyboard.press('Escape');

  expect(await jar('Biến thể Sứ sen').getAttribute('aria-pressed')).toBe('true');
  const { artworkSkin } = await saveJar();
  const { image, backImage, variantBaseStyle } = fieldsOf(artworkSkin);
  expect(variantBaseStyle).toBe('glass');
  expect([image, backImage]).not.toContainEqual(expect.stringMatching(/^data:|gift-jar-library/));
});

test('a sticker that the AI has drawn hangs on the jar without its ground', async () => {
  const { page } = window;
  await page.click('nav button:has-text("Phụ kiện")');
  await jar('✨ Tạo sticker bằng AI').click();
  await page.getByLabel('Mô tả sticker').fill('mèo thần tài');
  await jar('✨ Tạo sticker').click();
  await jar('Thêm vào hũ').click({ timeout: 20_000 });
  await page.waitForSelector('text=Đã thêm sticker vào hũ');
  await page.keyboard.press('Escape');
  const { decorLayers } = await saveJar();
  expect(listOf(decorLayers)).toMatchObject([{ type: 'image', name: 'Sticker AI' }]);
});
