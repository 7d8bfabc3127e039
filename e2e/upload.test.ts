import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Locator, Response } from 'playwright-core';
import { build } from 'vite';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type DeskWindow, openDesk } from './deskWindow.ts';

const folder = mkdtempSync(join(tmpdir(), 'upload-'));
let window: DeskWindow;
let picture: Locator;
let video: Locator;

/** The upload fields of the gallery, in a window of the desk. */
beforeAll(async () => {
  const root = join(import.meta.dirname, '..');
  await build({
    configFile: join(root, 'vite.config.ts'),
    root: join(root, 'src/media/ui/gallery'),
    logLevel: 'warn',
    build: { outDir: folder, emptyOutDir: true },
  });
  window = await openDesk({ folders: { interface: folder } });
  await window.desk.signIn();
  // The sign-in went to the desk and not through the page, so the page is loaded again to start
  // with the account.
  await window.page.reload();
  picture = window.page.locator('section', { hasText: 'Ảnh nền' });
  video = window.page.locator('section', { hasText: 'Video quà VIP' });
});

afterAll(() => window.close());

/** What a short recording of the page's own making looks like, as a file. */
const record = (): Promise<readonly number[]> =>
  window.page.evaluate(async () => {
    const canvas = document.createElement('canvas');
    const pen = canvas.getContext('2d');
    const recorder = new MediaRecorder(canvas.captureStream(30), { mimeType: 'video/webm' });
    const pieces: Blob[] = [];
    recorder.ondataavailable = ({ data }) => pieces.push(data);
    recorder.start(100);
    // A busy machine records its first picture late.
    const size = () => pieces.reduce((sum, piece) => sum + piece.size, 0);
    // Ten frames can pass in less than two tenths of a second, so the loop also goes on until
    // 1,000 bytes have come in. Each frame draws the square elsewhere, since a canvas stream gets
    // a new picture only when the canvas is painted.
    for (let frame = 0; frame < 10 || size() < 1_000; frame += 1) {
      pen?.fillRect(frame % 50, frame % 50, 50, 50);
      await new Promise(requestAnimationFrame);
    }
    // The handler is set before `stop()`. The recorder hands out its last piece before it reports
    // the stop, so `pieces` is complete after this wait.
    const stopped = new Promise((done) => {
      recorder.onstop = done;
    });
    recorder.stop();
    await stopped;
    // What `evaluate` returns has to be serialisable: the bytes travel as plain numbers and become
    // a Buffer again in the test.
    return [...new Uint8Array(await new Blob(pieces).arrayBuffer())];
  });

/**
 * Success may be told as a status and refusal as an alert, so both roles are searched. A message
 * that doesn't appear fails the test by timeout.
 */
const statusOf = (field: Locator, text: string) =>
  field.locator(':is([role="status"], [role="alert"])', { hasText: text }).waitFor();

test('a picture and a short video reach the service, and show', async () => {
  const png = await window.page.screenshot({ clip: { x: 0, y: 0, width: 40, height: 40 } });
  await picture.locator('input[type="file"]').setInputFiles({
    name: 'ảnh.png',
    mimeType: 'image/png',
    buffer: png,
  });
  await statusOf(picture, '✅ Đã tải tệp thành công.');
  expect(await picture.locator('input[type="text"]').inputValue()).toMatch(/^\/r2\/media\/.*png$/);
  // `decode()` rejects if the picture can't be loaded, so this shows that the link leads to a real
  // image. `play()` does the same for the video below.
  await picture.locator('img').evaluate((image: HTMLImageElement) => image.decode());

  await video.locator('input[type="file"]').setInputFiles({
    name: 'clip.webm',
    mimeType: 'video/webm',
    buffer: Buffer.from(await record()),
  });
  await statusOf(video, '✅ Đã tải tệp thành công.');
  await video.locator('video').evaluate((playing: HTMLVideoElement) => playing.play());
  // One request for each of the two files. An upload sent twice would make it three.
  expect(
    window.service.requests.filter(({ path }) => path === '/lan-live/api/upload'),
  ).toHaveLength(2);
});

test('an upload that the service works on is followed until it is done', async () => {
  const jar = window.page.locator('section', { hasText: 'Ảnh hũ' });
  const file = { name: 'hũ.png', mimeType: 'image/png', buffer: Buffer.from('x') };
  await jar.locator('input[type="file"]').setInputFiles(file);
  // This message shows only while the service is still working, so it has to be seen before the
  // one of success.
  await statusOf(jar, 'Đang tách kính hũ 2.5D và tối ưu tệp...');
  await statusOf(jar, '✅ Đã tải tệp thành công.');
  expect(await jar.locator('input[type="text"]').inputValue()).toMatch(/-done\.png$/);
});

test('a file is refused before it is sent, in words', async () => {
  // The earlier tests have sent POSTs from this same window; without this the empty list below
  // could not be expected.
  window.service.forget();
  const file = join(folder, 'a.png');
  // 10 * 1024 * 1024 + 1 is 10,485,761 bytes, a single byte above the limit.
  writeFileSync(file, Buffer.alloc(10 * 1024 * 1024 + 1));
  await picture.locator('input[type="file"]').setInputFiles(file);
  await statusOf(picture, 'Tệp vượt quá dung lượng cho phép (tối đa 10 MB).');
  expect(window.service.requests.filter(({ method }) => method === 'POST')).toEqual([]);
});

test('a cancelled upload and one of an earlier account change nothing', async () => {
  const { service, desk } = window;
  const link = picture.locator('input[type="text"]');
  const before = await link.inputValue();
  const file = { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from('x') };

  // The hold covers both uploads of this test: the first is ended by the cancel button, the second
  // is still open when the account changes.
  const held = service.trouble('POST /:slug/api/upload', { kind: 'hold' });
  await picture.locator('input[type="file"]').setInputFiles(file);
  await statusOf(picture, '⏳ Đang tải tệp lên...');
  await picture.locator('text=Hủy').click();
  await statusOf(picture, 'Đã hủy tải tệp.');

  await picture.locator('input[type="file"]').setInputFiles(file);
  await statusOf(picture, '⏳ Đang tải tệp lên...');
  await desk.signIn('minh');
  // An answer about lan can come from the same address, so the body has to name minh's before the
  // held upload is let go.
  const isTold = async (response: Response) =>
    response.url().endsWith('/local/state') && (await response.text()).includes('minh-live');
  await window.page.waitForResponse(isTold);
  held.end();
  // That nothing happens gives no event to wait for, so the late answer gets half a second to do
  // harm.
  await window.page.waitForTimeout(500);
  expect(await link.inputValue()).toBe(before);
});
