import { expect, test } from 'vitest';
import { leaderboardFrame } from './leaderboardFrames.ts';

test.each([
  ['likes', '6', 6, 0, 508, 351, 516],
  ['likes', '10', 10, 1242, 508, 294, 516],
  ['coins', '2', 2, 322, 0, 298, 505],
  ['coins', 'custom', 1, 0, 0, 321, 505],
] as const)(
  'the board of %s cuts frame %s from its sheet',
  (metric, preset, number, x, y, width, height) => {
    const frame = leaderboardFrame(metric, preset);
    expect(frame.number).toBe(number);

    // In a box as large as the cell, the sheet has its own size and the cell's corner lies in the box's.
    const pixels = (side: string, length: number) => (Number.parseFloat(side) / 100) * length;
    const { left, top, ...sheet } = frame.style;
    expect(pixels(left, width)).toBeCloseTo(-x, 0);
    expect(pixels(top, height)).toBeCloseTo(-y, 0);
    expect(pixels(sheet.width, width)).toBeCloseTo(1536, 0);
    expect(pixels(sheet.height, height)).toBeCloseTo(1024, 0);
  },
);
