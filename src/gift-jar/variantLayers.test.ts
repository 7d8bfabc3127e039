/*
 * Checks the place of a jar in its square, and the cutting of painted pixels by alpha.
 */
import { expect, test } from 'vitest';
import { fitInSquare, splitPainted } from './variantLayers.ts';

// For 1.5, 1024 / 1.5 rounds to 683, and half of the remaining 341 is floored to 170.
test.each([
  [1.5, { x: 170, y: 0, width: 683, height: 1024 }],
  [0.8, { x: 0, y: 102, width: 1024, height: 819 }],
])('a jar of the shape %d fills the square', (aspect, box) => {
  expect(fitInSquare(aspect)).toEqual(box);
});

const alphas = (...values: readonly number[]) =>
  new Uint8ClampedArray(values.flatMap((alpha) => [10, 20, 30, alpha]));
const alphaOf = (pixels: Uint8ClampedArray) => [...pixels].filter((_, at) => at % 4 === 3);

test('a painted jar is cut along the layers of the old one', () => {
  // In turn: hidden by both masks, a tie that goes to the back, front, and back with the paint's
  // own lower alpha.
  const painted = alphas(255, 255, 255, 90);
  const layers = splitPainted(painted, alphas(4, 128, 200, 0), alphas(4, 128, 50, 200));
  expect(alphaOf(layers.whole)).toEqual([0, 128, 200, 90]);
  expect(alphaOf(layers.front)).toEqual([0, 0, 200, 0]);
  expect(alphaOf(layers.back)).toEqual([0, 128, 0, 90]);
  expect(layers).toMatchObject({ transparentRatio: 0.25, interiorAreaRatio: 0.5 });
  expect(() => splitPainted(alphas(0, 0), alphas(9, 9), alphas(9, 9))).toThrow('thiếu thân');
});
