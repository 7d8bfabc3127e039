/*
 * Checks where a row of gift icons ends up, in percent of the canvas, and when it is refused as
 * too long.
 */
import { expect, test } from 'vitest';
import { giftRow, type RowDirection } from './giftRow.ts';

/**
 * All icons start on one spot, so that spot is the middle the row is built around.
 */
const icons = (count: number, x: number, y: number, iconSize = 38) =>
  Array.from({ length: count }, (_, index) => ({ ruleId: `${index}`, x, y, iconSize }));

const placed = (...args: Parameters<typeof giftRow>) =>
  [...giftRow(...args).values()].map(({ iconX, iconY }) => [iconX, iconY]);

test.each<[string, number, number, RowDirection, number[][]]>([
  [
    'around their middle',
    50,
    35,
    'horizontal',
    [
      [42.685, 35],
      [50, 35],
      [57.315, 35],
    ],
  ],
  [
    'one below the other',
    50,
    35,
    'vertical',
    [
      [50, 30.885],
      [50, 35],
      [50, 39.115],
    ],
  ],
  [
    'not over the edge',
    5,
    35,
    'horizontal',
    [
      [2.917, 35],
      [10.231, 35],
      [17.546, 35],
    ],
  ],
  [
    'nor over the other one',
    50,
    1,
    'horizontal',
    [
      [42.685, 1.641],
      [50, 1.641],
      [57.315, 1.641],
    ],
  ],
])('a row stands %s', (_, x, y, direction, places) => {
  // Each icon takes 63px here, so centres lie 63 + 16 = 79px apart: 7.315% of 1080 or 4.115% of
  // 1920.
  expect(placed(icons(3, x, y), direction, 16, true)).toEqual(places);
});

test('a row longer than the canvas is refused', () => {
  // In bubbles these take 158px each: six with gaps make 1028px, seven without any make 1106px.
  expect(placed(icons(6, 50, 50, 96), 'horizontal', 16, true)).toHaveLength(6);
  expect(() => giftRow(icons(7, 50, 50, 96), 'horizontal', 0, true)).toThrow('1106px > 1080px');
  expect(placed(icons(7, 50, 50, 96), 'horizontal', 0, false)).toHaveLength(7);
});
