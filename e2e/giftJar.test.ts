import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fieldsOf, parseJson } from '../src/lib/read.ts';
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

async function savedJar() {
  await window.page.click('text=Lưu Cài Đặt');
  await window.page.waitForSelector('text=Chưa lưu', { state: 'detached' });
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
  expect(await savedJar()).toMatchObject({ jarStyle: 'glass', jarVariant: 'galaxy' });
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
  expect(await savedJar()).toMatchObject({ jarStyle: 'candy', jarVariant: '' });
});
