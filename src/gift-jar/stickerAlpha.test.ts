/*
 * Draws small pictures in code and checks what removeBackground makes of them. The pictures from
 * ring are coloured by distance from the point (20, 20), so ground, outline and filling lie in
 * circles and single pixels can be read back. One test follows a full cut, one a picture that
 * needs none, and a table pairs unusable input with a part of its error message.
 */
import { expect, test } from 'vitest';
import { removeBackground } from './stickerAlpha.ts';

const SIZE = 40;

type Colour = readonly [number, number, number, number?];

/** A picture whose pixels are told by their distance from its middle. */
function ring(colourAt: (distance: number, x: number, y: number) => Colour): Uint8ClampedArray {
  const pixels = new Uint8ClampedArray(SIZE * SIZE * 4);
  for (let at = 0; at < SIZE * SIZE; at++) {
    const [x, y] = [at % SIZE, Math.floor(at / SIZE)];
    const [red, green, blue, alpha = 255] = colourAt(Math.hypot(x - 20, y - 20), x, y);
    pixels.set([red, green, blue, alpha], at * 4);
  }
  return pixels;
}

const WHITE = [255, 255, 255] as const;
const RED = [200, 0, 0] as const;

const pixelAt = (data: Uint8ClampedArray, x: number, y: number) => [
  ...data.subarray((y * SIZE + x) * 4, (y * SIZE + x) * 4 + 4),
];

test('the ground goes as far as it reaches in, and takes its share of the outline along', () => {
  const outline = [213, 255, 255] as const;
  const drawn = ring((distance) => {
    if (distance > 14) return WHITE;
    if (distance > 13) return outline;
    return distance > 5 ? RED : WHITE;
  });
  const { data, mode } = removeBackground(drawn, SIZE, SIZE);
  expect(mode).toBe('border-color');
  expect(pixelAt(data, 1, 1)).toEqual([0, 0, 0, 0]);
  // White like the ground, but the red ring shuts it off from the border.
  expect(pixelAt(data, 20, 20)).toEqual([255, 255, 255, 255]);
  // This pixel lies 42 from white in red alone, so its share is (42 - 24) / 36 = 0.5. Red becomes
  // (213 - 127.5) / 0.5 = 171, and alpha 127.5 rounds to 128.
  expect(pixelAt(data, 20, 6)).toEqual([171, 255, 255, 128]);
  expect(pixelAt(data, 20, 10)).toEqual([200, 0, 0, 255]);
});

test('a sticker that came cut out stays as it is', () => {
  const drawn = ring((distance) => (distance > 14 ? [9, 9, 9, 0] : RED));
  // Gets a copy because removeBackground may write into the array it is given.
  expect(removeBackground(drawn.slice(), SIZE, SIZE)).toMatchObject({
    mode: 'native-alpha',
    data: drawn,
  });
});

test.each([
  ['a scene', ring((_, x) => [x * 6, 255 - x * 6, 90]), 'nền phức tạp'],
  ['nothing', ring(() => [0, 0, 0, 0]), 'quá trống'],
  ['one colour', ring(() => RED), 'Không tách được'],
  ['a piece of a picture', new Uint8ClampedArray(8), 'tối đa 1080'],
])('%s is no sticker', (_, drawn, reason) => {
  expect(() => removeBackground(drawn, SIZE, SIZE)).toThrow(reason);
});
