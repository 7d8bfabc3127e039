import { deflateSync } from 'node:zlib';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { inspectPngBuffer } from './pngHeader.ts';
import { decodePngBufferToRgba } from './pngReader.ts';
import { encodeRgbaToPngBuffer, PNG_SIGNATURE } from './pngWriter.ts';

const [width, height] = [70, 90];
/** Slopes, an edge and noise, so that an encoder has a use for every filter. */
const rgba = Uint8Array.from({ length: width * height * 4 }, (_, index) => {
  const [x, y] = [(index >> 2) % width, Math.floor(index / 4 / width)];
  const slope = [3 * x, 2 * y, x + y, x > 30 ? 255 : 90][index % 4] ?? 0;
  return y > 60 ? (index * 7919) % 251 : slope;
});
const picture = { width, height, rgba };

test('a written picture is read again, here and elsewhere', async () => {
  const file = encodeRgbaToPngBuffer(picture);
  expect(inspectPngBuffer(file)).toEqual({ width, height });
  expect(decodePngBufferToRgba(file)).toEqual(picture);
  const elsewhere = await sharp(file).raw().toBuffer();
  expect(elsewhere.equals(rgba)).toBe(true);
  expect(() => encodeRgbaToPngBuffer({ ...picture, height: height + 1 })).toThrow(RangeError);
});

const source = sharp(Buffer.from(rgba), { raw: { width, height, channels: 4 } });

test.each([
  ['colours with alpha', source.clone()],
  ['colours', source.clone().removeAlpha()],
  ['grey with alpha', source.clone().greyscale().toColourspace('b-w')],
  ['grey', source.clone().removeAlpha().greyscale().toColourspace('b-w')],
])('a filtered file is read: %s', async (_, image) => {
  const file = await image.png({ adaptiveFiltering: true }).toBuffer();
  const expected = await sharp(file).toColourspace('srgb').ensureAlpha().raw().toBuffer();
  expect(Buffer.from(decodePngBufferToRgba(file).rgba).equals(expected)).toBe(true);
});

/** A file of chunks as they are named; their checks are never looked at. */
function fileOf(...chunks: readonly (readonly [type: string, data: Uint8Array])[]) {
  const parts = chunks.flatMap(([type, data]) => {
    const length = Buffer.alloc(4);
    length.writeUInt32BE(data.length);
    return [length, Buffer.from(type), data, Buffer.alloc(4)];
  });
  return Buffer.concat([PNG_SIGNATURE, ...parts]);
}
function header(across: number, down: number, ...rest: readonly number[]) {
  const data = Buffer.alloc(13);
  data.writeUInt32BE(across, 0);
  data.writeUInt32BE(down, 4);
  data.set(rest.length > 0 ? rest : [8, 6], 8);
  return ['IHDR', data] as const;
}
const pixels = (bytes: readonly number[]) => ['IDAT', deflateSync(Buffer.from(bytes))] as const;
const end = ['IEND', Buffer.alloc(0)] as const;

test('pixels may come in pieces, with other chunks between them', () => {
  const [, data] = pixels([0, 1, 2, 3, 4]);
  const file = fileOf(
    header(1, 1),
    ['IDAT', data.subarray(0, 5)],
    ['tEXt', Buffer.from('x')],
    ['IDAT', data.subarray(5)],
  );
  expect([...decodePngBufferToRgba(file).rgba]).toEqual([1, 2, 3, 4]);
});

test.each([
  ['too short', Buffer.alloc(32), 'File PNG quá nhỏ hoặc bị hỏng.'],
  ['no PNG', Buffer.alloc(40), 'Chữ ký PNG không hợp lệ.'],
  ['no header', fileOf(end, end, end), 'Không tìm thấy chunk IHDR trong file PNG.'],
  ['no pixels', fileOf(header(1, 1), end), 'Không tìm thấy dữ liệu ảnh (IDAT) trong file PNG.'],
  [
    'cut off',
    fileOf(header(1, 1), pixels([0])).subarray(0, -1),
    'File PNG bị cắt ngắn ở chunk IDAT.',
  ],
  ['pixels first', fileOf(pixels([0]), header(1, 1)), 'Chunk IDAT xuất hiện trước IHDR.'],
  ['too wide', fileOf(header(4097, 1), end), 'Kích thước PNG vượt quá giới hạn cho phép: 4097x1'],
  ['a palette', fileOf(header(1, 1, 8, 3), end), 'Color type 3 không được hỗ trợ trực tiếp.'],
  [
    'interlaced',
    fileOf(header(1, 1, 8, 6, 0, 0, 1), end),
    'PNG interlaced (Adam7) không được hỗ trợ',
  ],
  [
    'too much',
    fileOf(header(4096, 4096), pixels([0])),
    'Kích thước giải nén PNG vượt quá giới hạn 64MB',
  ],
  [
    'a bomb',
    fileOf(header(1, 1), ['IDAT', deflateSync(Buffer.alloc(65 << 20))]),
    'Kích thước giải nén PNG vượt quá giới hạn 64MB',
  ],
  ['no stream', fileOf(header(1, 1), ['IDAT', Buffer.alloc(0)]), 'Lỗi giải nén zlib PNG: '],
  [
    'a line too few',
    fileOf(header(1, 2), pixels([0, 1, 2, 3, 4])),
    'cần 10 bytes nhưng chỉ có 5 bytes.',
  ],
  [
    'no such filter',
    fileOf(header(1, 1), pixels([5, 1, 2, 3, 4])),
    'Loại bộ lọc PNG không hợp lệ (5) tại dòng 0',
  ],
])('a file is refused: %s', (_, file, reason) => {
  expect(() => decodePngBufferToRgba(file)).toThrow(reason);
});

test.each([
  ['too short', fileOf(header(64, 64)), 'File PNG bị hỏng hoặc quá nhỏ.'],
  ['too small', fileOf(header(63, 64), end), 'Kích thước PNG không hợp lệ (63x64).'],
  [
    'without alpha',
    fileOf(header(64, 64, 8, 2), end),
    'Ảnh hũ phải ở định dạng PNG RGBA có kênh trong suốt (colorType=6).',
  ],
  ['the header later', fileOf(end, header(64, 64)), 'Thiếu header IHDR trong PNG.'],
])('a file can be no layer: %s', (_, file, reason) => {
  expect(() => inspectPngBuffer(file)).toThrow(reason);
});
