/*
 * Checks how a jar's shape and a variant's upload are read. One valid skeleton and one valid
 * upload serve as the base, and most refusal cases spread a single wrong field over them, so the
 * message shows which check fired. The checks run in a fixed order, so a case must pass those
 * before its own.
 */
import { expect, test } from 'vitest';
import { readVariantGeometry, readVariantMetadata } from './aiVariant.ts';
import type { WallPoint } from './geometry.ts';

/**
 * Points are in percent of the picture. Those at y -45 lie above it and are left out of the
 * inside; x -20 and 130 lie beside it and are clamped to 0 and 1.
 */
const walls = {
  left: [
    [27, -45],
    [27, 20],
    [-20, 60],
    [30, 90],
  ],
  right: [
    [73, -45],
    [73, 20],
    [130, 60],
    [70, 90],
  ],
  floor: [
    [30, 90],
    [50, 92],
    [70, 90],
  ],
};
const skeleton = { baseStyle: 'gourd', aspect: 1.5, rimY: 14, walls };

/**
 * Steps of half a percent keep long walls within range: 129 points end at y 64, so their count
 * alone is wrong.
 */
const wall = (points: number): readonly WallPoint[] =>
  Array.from({ length: points }, (_, index) => [27, index / 2]);

test('a shape gives the mouth and the inside, and stays the same when it is read again', () => {
  const geometry = readVariantGeometry(skeleton);
  expect(geometry).toMatchObject({
    aspect: 1.5,
    mouth: { left: 0.27, right: 0.73, y: 0.14 },
    safetyFloorY: 0.92,
  });
  // The outline runs down the left wall, along the floor and up the right wall. Three points each
  // make nine, and 0.3 and 0.7 appear twice because the floor begins and ends where the walls do.
  expect(geometry.interiorPolygon.map(({ x }) => x)).toEqual([
    0.27, 0, 0.3, 0.3, 0.5, 0.7, 0.7, 1, 0.73,
  ]);
  // This holds because the result keeps the walls as they were given, with the points above the
  // picture, and not just the clamped polygon.
  expect(readVariantGeometry(geometry)).toEqual(geometry);
});

// In the last case each wall is allowed alone, but 63 + 3 + 63 makes 129 points, one more than the
// outline may have. The wall above the picture keeps one point of three, and a mouth needs two on
// either side.
test.each([
  ['no record', null, 'Khung xương bình không hợp lệ.'],
  ['too high', { ...skeleton, aspect: 3.01 }, 'Khung xương bình không hợp lệ.'],
  ['a number as text', { ...skeleton, rimY: '14' }, 'Khung xương bình không hợp lệ.'],
  ['129 points', { ...skeleton, walls: { ...walls, left: wall(129) } }, 'Vách bình không hợp lệ.'],
  [
    'a point of three',
    {
      ...skeleton,
      walls: {
        ...walls,
        floor: [
          [1, 2, 3],
          [4, 5],
        ],
      },
    },
    'Vách bình không hợp lệ.',
  ],
  [
    'a wall above the picture',
    {
      ...skeleton,
      walls: {
        ...walls,
        left: [
          [27, -45],
          [27, -1],
          [27, 90],
        ],
      },
    },
    'Miệng bình không hợp lệ.',
  ],
  [
    'too many points together',
    { ...skeleton, walls: { ...walls, left: wall(63), right: wall(63) } },
    'Vách bình có quá nhiều điểm.',
  ],
])('a shape is refused: %s', (_, shape, reason) => {
  expect(() => readVariantGeometry(shape)).toThrow(reason);
});

const layer = 'data:image/png;base64,AAAA';
const upload = {
  variantBaseStyle: 'gourd',
  variantGeometry: skeleton,
  variantRequestId: 'a1b2c3d4',
  backImageDataUrl: layer,
  frontImageDataUrl: layer,
  variantName: ' Ngọc bi\u0301ch ',
};

test('a variant tells its style, its shape and its name', () => {
  // 1024 / 683 is about 1.4993, within 0.015 of the skeleton's 1.5; the case with aspect 1.4 below
  // is about 0.099 off. The name's separate accent is joined and its outer spaces go.
  expect(readVariantMetadata(upload, 683, 1024)).toMatchObject({
    variantBaseStyle: 'gourd',
    variantDescription: '',
    name: 'Ngọc bích'.normalize('NFC'),
    badge: 'Biến thể AI',
    aspect: 1.5,
  });
  // Without a base style the upload is no variant, so neither the numeric id nor the width of 2000
  // is looked at.
  expect(readVariantMetadata({ variantRequestId: 7 }, 2000, 1)).toBeUndefined();
});

test.each([
  [{ variantBaseStyle: '../gourd' }, 'Biến thể phải theo mẫu bình và có cạnh tối đa 1080 pixel.'],
  [{ variantGeometry: { ...skeleton, aspect: 1.4 } }, 'Ảnh biến thể không khớp tỷ lệ khung bình.'],
  [{ variantRequestId: 'short' }, 'Thiếu mã yêu cầu biến thể.'],
  [{ frontImageDataUrl: '/front.png' }, 'Biến thể cần đủ lớp trước và sau.'],
  [{ variantName: 5 }, 'Tên biến thể không hợp lệ.'],
  [{ variantName: '  ' }, 'Tên biến thể cần từ 1 đến 64 ký tự.'],
])('a variant is refused: %o', (wrong, reason) => {
  expect(() => readVariantMetadata({ ...upload, ...wrong }, 683, 1024)).toThrow(reason);
});
