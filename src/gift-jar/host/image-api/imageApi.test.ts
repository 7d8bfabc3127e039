import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { createRecordingShell } from '../../../../standins/desk/recordingShell.ts';
import { encodeRgbaToPngBuffer } from '../pictures/pngWriter.ts';
import { imageBaseUrl, readImageApi } from './imageApi.ts';
import { requestJarImage } from './requestJarImage.ts';

test.each([
  'http://images.example/v1',
  'https://lan:key@images.example/v1',
  'https://images.example/v1?key=1',
  'https://localhost',
  'https://localhost.',
  'https://printer.local./v1',
  'https://10.0.0.7',
  'https://172.20.1.1',
  'https://100.100.1.1',
  'https://2130706433',
  'https://[::1]',
])('no key is sent to %s', (address) => {
  expect(() => imageBaseUrl(address)).toThrow('Base URL phải là địa chỉ HTTPS công khai');
});

test('a public address stands without its last slashes', () => {
  expect(imageBaseUrl(' https://172.32.1.1/v1// ')).toBe('https://172.32.1.1/v1');
  expect(() => imageBaseUrl('images')).toThrow('Base URL tạo ảnh không hợp lệ.');
});

test('the stored key is read by this user alone', () => {
  const file = join(mkdtempSync(join(tmpdir(), 'api-')), 'gift-jar-ai.json');
  const apiKeyEnc = Buffer.from('sk-test').toString('base64');
  writeFileSync(file, JSON.stringify({ api: { apiKeyEnc, quality: 'low' } }));
  const { protectedStorage } = createRecordingShell();
  expect(readImageApi(file, protectedStorage)).toMatchObject({
    apiKey: 'sk-test',
    quality: 'low',
    model: 'gpt-image-1.5',
  });
  expect(readImageApi(file, undefined)).toMatchObject({ apiKey: '' });
});

afterEach(() => vi.restoreAllMocks());

const api = {
  model: 'gpt-image-1.5',
  quality: 'high',
  baseUrl: 'https://images.example/v1',
  apiKey: 'k',
};
const pictureOf = (width: number) => {
  const picture = { width, height: 64, rgba: new Uint8Array(width * 64 * 4) };
  return encodeRgbaToPngBuffer(picture).toString('base64');
};
/** The API answers with this, and what it was asked is kept. */
function answering(body: unknown, status = 200) {
  const asked: { readonly url: string; readonly body: unknown }[] = [];
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, init) => {
    asked.push({ url: String(url), body: init?.body });
    return Response.json(body, { status });
  });
  return asked;
}

test('a prompt alone is sent as JSON, with a picture as a form', async () => {
  const asked = answering({ data: [{ b64_json: pictureOf(64) }] });
  const referenceBuffer = Buffer.from('cat');
  await requestJarImage({ prompt: 'x'.repeat(5000) }, api);
  await requestJarImage({ prompt: 'Hũ', referenceBuffer, referenceMime: 'image/jpeg' }, api);

  const [plain, edit] = asked;
  expect(plain?.url).toBe('https://images.example/v1/images/generations');
  expect(JSON.parse(String(plain?.body))).toMatchObject({ n: 1, prompt: 'x'.repeat(4000) });
  expect(edit?.url).toBe('https://images.example/v1/images/edits');
  const form = edit?.body instanceof FormData ? Object.fromEntries(edit.body) : {};
  expect(form).toMatchObject({ n: '1', input_fidelity: 'high', image: { name: 'reference.jpg' } });
});

test.each([
  [{ error: { message: 'sk-secret' } }, 401, 'OpenAI tạo ảnh lỗi HTTP 401. Kiểm tra key'],
  [{}, 503, 'Máy chủ OpenAI đang gặp sự cố tạm thời (503).'],
  [{ data: [] }, 200, 'OpenAI không trả dữ liệu hình ảnh'],
  [{ data: [{ b64_json: 'AAAA' }] }, 200, 'không phải là tệp PNG'],
  [{ data: [{ b64_json: pictureOf(1081) }] }, 200, 'API phải trả ảnh 1K'],
])('an answer is refused: %o', async (body, status, reason) => {
  const asked = answering(body, status);
  await expect(requestJarImage({ prompt: 'Hũ' }, api)).rejects.toThrow(reason);
  expect(asked).toHaveLength(1);
});
