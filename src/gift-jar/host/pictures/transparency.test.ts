/*
 * Draws a round jar on white, with small changes for each case, and checks alpha at chosen points
 * after the surroundings have been cleared. The cases cover a closed outline, a broken one, and a
 * picture that doesn't count as being on white.
 */
import { expect, test } from 'vitest';
import { ensureJarAlphaTransparency } from './transparency.ts';

const SIZE = 200;
const WHITE = [255, 255, 255, 255];
const [DARK, GLASS] = [
  [20, 90, 80, 255],
  [150, 215, 205, 255],
];

/** A round jar on white, as an image service draws it. */
function jar(colourAt = (_x: number, _y: number): readonly number[] | undefined => undefined) {
  const rgba = new Uint8Array(SIZE * SIZE * 4);
  for (let pixel = 0; pixel < SIZE * SIZE; pixel++) {
    const [x, y] = [(pixel % SIZE) / SIZE, Math.floor(pixel / SIZE) / SIZE];
    const away = Math.hypot(x - 0.5, y - 0.55);
    // The dark ring is 0.02 * 200 = 4 pixels wide.
    const own = away > 0.3 ? WHITE : away > 0.28 ? DARK : GLASS;
    // A case overrides single pixels; where it gives undefined, the plain jar stays.
    rgba.set(colourAt(x, y) ?? own ?? WHITE, pixel * 4);
  }
  return { width: SIZE, height: SIZE, rgba };
}

/**
 * Takes shares of the sides: 0.5 and 0.55 mean column 100 and row 110.
 */
const alphaAt = ({ rgba }: { readonly rgba: Uint8Array }, x: number, y: number) =>
  rgba[(Math.round(y * SIZE) * SIZE + Math.round(x * SIZE)) * 4 + 3];

test('the white goes up to the outline, and the glass thins out towards the middle', () => {
  const clean = ensureJarAlphaTransparency(jar());
  // A corner, and two points about 0.34 from the centre, just beyond the outline at 0.3.
  expect([alphaAt(clean, 0, 0), alphaAt(clean, 0.27, 0.3), alphaAt(clean, 0.74, 0.8)]).toEqual([
    0, 0, 0,
  ]);
  expect([alphaAt(clean, 0.21, 0.55), alphaAt(clean, 0.5, 0.26)]).toEqual([255, 255]);
  expect(alphaAt(clean, 0.5, 0.55)).toBe(60);

  // Alpha along the middle row, from the outline on the left to the one on the right.
  const across = Array.from(
    { length: 116 },
    (_, column) => alphaAt(clean, (42 + column) / SIZE, 0.55) ?? 0,
  );
  // Small differences between neighbours mean that the glass has no visible seam.
  const steps = across.slice(1).map((alpha, index) => Math.abs(alpha - (across[index] ?? 0)));
  expect(Math.max(...steps)).toBeLessThan(40);
  // A second pass has to leave a cleared picture as it is, byte for byte.
  const again = ensureJarAlphaTransparency(clean);
  expect(Buffer.from(again.rgba).equals(clean.rgba)).toBe(true);
});

test.each([
  ['a small gap in its outline', 0.53],
  ['hardly any outline', 0.9],
])('the white does not run into a white jar with %s', (_, end) => {
  const clean = ensureJarAlphaTransparency(
    jar((x, y) => {
      // Up to 0.53 the gap is a single row in the right side of the ring; up to 0.9 it takes away
      // the whole lower right part.
      const isGap = x > 0.5 && y > 0.52 && y < end;
      return isGap || Math.hypot(x - 0.5, y - 0.55) < 0.28 ? WHITE : undefined;
    }),
  );
  // White glass keeps an alpha of 150 in its middle, where the coloured glass above gets 60.
  expect([alphaAt(clean, 0.5, 0.55), alphaAt(clean, 0.02, 0.5)]).toEqual([150, 0]);
});

test('a picture that is not on white keeps its surroundings, and glass that is clear enough', () => {
  // One dark pixel in the top left corner is enough for the white around the jar to stay. The
  // small patch in the middle already has alpha 20 and must not be raised.
  const clean = ensureJarAlphaTransparency(
    jar((x, y) =>
      x + y === 0
        ? DARK
        : y > 0.5 && y < 0.6 && x > 0.45 && x < 0.55
          ? [255, 255, 255, 20]
          : undefined,
    ),
  );
  expect([alphaAt(clean, 0.02, 0.5), alphaAt(clean, 0.5, 0.55)]).toEqual([255, 20]);
});
