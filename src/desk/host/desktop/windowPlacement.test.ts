/*
 * Checks where a saved window lands on given displays: its size, its position if it gets one, and
 * its least size. The rows cover good values, broken ones and displays that have changed since.
 */
import { expect, test } from 'vitest';
import type { Rectangle } from '../../../shell/shell.ts';
import { clampWindowBoundsToDisplays } from './windowPlacement.ts';

/**
 * The second display begins at x = 1920, where the laptop ends, so a window can lie across both.
 */
const laptop = { x: 0, y: 0, width: 1920, height: 1040 };
const second = { x: 1920, y: 0, width: 2560, height: 1400 };
const both = [laptop, second];

/**
 * Gives four numbers when there is a position and two when the desktop is to place the window. The
 * first area is the primary one unless a test names another.
 */
const place = (saved: object, all: readonly Rectangle[] = both, primary = all[0] ?? null) => {
  const { width, height, position } = clampWindowBoundsToDisplays({ ...saved }, { all, primary });
  return position ? [width, height, position.x, position.y] : [width, height];
};

// Over the edge, the window moves back to 1920 − 1500 = 420 and 1040 − 900 = 140. With no display,
// an area of 1380 × 880 at the origin serves: the width 1600 shrinks to 1380, which leaves x no
// room but 0.
test.each([
  ['nothing saved', {}, both, [1380, 880]],
  [
    'on the second display',
    { width: 1500, height: 900, x: 2000, y: 50 },
    both,
    [1500, 900, 2000, 50],
  ],
  [
    'across both, more on the second',
    { width: 1500, height: 900, x: 1800, y: 0 },
    both,
    [1500, 900, 1920, 0],
  ],
  ['over the edge', { width: 1500, height: 900, x: 1000, y: 500 }, [laptop], [1500, 900, 420, 140]],
  [
    'on a display that is gone',
    { width: 2400, height: 900, x: 2000, y: 50 },
    [laptop],
    [1920, 900],
  ],
  ['119 pixels in sight', { width: 1000, height: 700, x: 1801, y: 0 }, [laptop], [1000, 700]],
  [
    '120 pixels in sight',
    { width: 1000, height: 700, x: 1800, y: 0 },
    [laptop],
    [1000, 700, 920, 0],
  ],
  [
    'minimised by an older version',
    { width: 1000, height: 700, x: -32000, y: -32000 },
    both,
    [1000, 700],
  ],
  ['one coordinate missing', { width: 1000, height: 700, x: 10 }, both, [1000, 700]],
  ['broken', { width: 'wide', height: -1, x: null, y: Number.NaN }, both, [1380, 880]],
  ['no display known', { width: 1600, height: 700, x: 10, y: 10 }, [], [1380, 700, 0, 10]],
])('a window saved %s', (_, saved, areas, placed) => {
  expect(place(saved, areas)).toEqual(placed);
});

test('on a small display the least size shrinks with it', () => {
  const tiny = { x: 0, y: 0, width: 800, height: 560 };
  expect(
    clampWindowBoundsToDisplays({ isMaximized: true }, { all: [tiny], primary: tiny }),
  ).toEqual({ width: 800, height: 560, minWidth: 800, minHeight: 560, isMaximized: true });
});
