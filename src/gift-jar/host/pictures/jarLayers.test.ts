import { expect, test } from 'vitest';
import { splitJarLayers } from './jarLayers.ts';

const USUAL = [
  [0.2, 0.25],
  [0.8, 0.25],
  [0.85, 0.55],
  [0.78, 0.85],
  [0.22, 0.85],
  [0.15, 0.55],
].map(([x = 0, y = 0]) => ({ x, y }));

/** A picture of one colour. */
function plain(colour: readonly number[], size = 100) {
  const rgba = Uint8Array.from({ length: size * size * 4 }, (_, index) => colour[index % 4] ?? 0);
  return { width: size, height: size, rgba };
}

test.each([
  [[0, 0, 0, 0], 70, 0],
  [[255, 255, 255, 0], 70, 25],
  [[255, 255, 255, 200], 110, 150],
  [[255, 255, 255, 255], 110, 255],
  [[120, 120, 120, 120], 102, 38],
  [[230, 230, 215, 100], 85, 100],
])('glass of %o covers %i behind the gifts and %i before them', (colour, behind, before) => {
  const { back, front } = splitJarLayers(plain(colour), USUAL);
  const middle = (50 * 100 + 50) * 4;
  expect([...back.rgba.subarray(middle, middle + 4)]).toEqual([...colour.slice(0, 3), behind]);
  expect([...front.rgba.subarray(middle, middle + 4)]).toEqual([...colour.slice(0, 3), before]);
  expect([back.rgba[3], front.rgba[3]]).toEqual([0, colour[3]]);
});

test.each([
  [24, -1, -1],
  [25, 20, 79],
  [55, 15, 84],
  [84, 22, 78],
  [85, -1, -1],
])('in row %i the inside reaches from column %i to %i', (row, first, last) => {
  const { back } = splitJarLayers(plain([90, 90, 90, 200]), USUAL);
  const covers = Array.from({ length: 100 }, (_, x) => back.rgba[(row * 100 + x) * 4 + 3]);
  expect([covers.findIndex(Boolean), covers.findLastIndex(Boolean)]).toEqual([first, last]);
});
