/*
 * Pins the box geometry of the stage to worked numbers: centres are percentages of the canvas with
 * one decimal, sizes are canvas pixels. Tables trace single cases through placing, reading,
 * snapping and resizing, and a property test then checks the rule behind resizing for random
 * moves.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import {
  clampRect,
  getCanvasDimensions,
  positionToXY,
  presetToCenterXY,
  type ResizeHandle,
  resizeRectByHandle,
  snapTargets,
} from './geometry.ts';

test.each([
  ['top-left', 300, 200, '9:16', { x: 16.7, y: 6.8 }],
  ['bottom-right', 320, 480, '9:16', { x: 82.4, y: 85.9 }],
  ['top-right', 300, 200, '16:9', { x: 90.6, y: 12 }],
  ['nowhere', 320, 480, '9:16', { x: 82.4, y: 85.9 }],
  ['bottom-right', 3000, 180, '9:16', { x: 0, y: 93.8 }],
])('a box at %s, %i × %i on %s', (preset, width, height, ratio, centre) => {
  const { cw, ch } = getCanvasDimensions(ratio);
  expect(presetToCenterXY(preset, width, height, cw, ch)).toEqual(centre);
});

test.each([
  ['a place of its own, off the stage', 'pet', { preset: 'custom', x: 120, y: '-5' }, [100, 0]],
  ['half a place', 'popup', { preset: 'custom', x: 40 }, [50, 50]],
  ['a named place', 'topDonate', { preset: 'top-left' }, [14.8, 6.3]],
  ['no place for the top donors', 'topDonate', undefined, [85.2, 91.1]],
  ['a bare name for the top donors', 'topDonate', 'bottom-right', [85.2, 91.1]],
  ['a bare name for any other', 'pet', 'top-left', [85.2, 93.8]],
])('%s is read', (_, widgetId, position, centre) => {
  expect(positionToXY(position, undefined, 260, 180, widgetId)).toEqual(centre);
});

test('unusable numbers of a box give way to usable ones; its other fields stay', () => {
  const rect = { id: 'pet', y: 'high', width: 10, height: 5000 };
  expect(clampRect(rect)).toEqual({ id: 'pet', x: 50, y: 0, width: 40, height: 3000 });
});

// Order matters: from 51.3 the guide at 50 is 1.3 away, and from there the neighbour at 49 is only
// 1 away, though it was 2.3 from the start.
test.each([
  ['a guide nearby', 51, 1.4, [], 50, 50],
  ['a guide exactly at the threshold', 51.5, 1.5, [], 51.5, null],
  ['a neighbour that a guide leads on to', 51.3, 1.4, [{ id: 'pet', x: 49, y: 20 }], 49, 49],
  ['itself', 30, 1.4, [{ id: 'goal', x: 30.5, y: 20 }], 30, null],
])('a dragged box and %s', (_, x, threshold, others, end, snapV) => {
  const result = snapTargets({ id: 'goal', x, y: 30 }, others, [8, 50, 92], threshold);
  expect(result).toEqual({ x: end, y: 30, snapV, snapH: null });
});

// Pulling 'e' by -500 stops at the minimum width of 60, and the centre follows the 240 pixels
// really lost: 50 - 240 / 2160 * 100 is 38.9.
test.each([
  ['se', 100, 50, '9:16', { x: 54.6, y: 51.3, width: 400, height: 250 }],
  ['w', -100, 0, '9:16', { x: 45.4, y: 50, width: 400, height: 200 }],
  ['e', -500, 0, '9:16', { x: 38.9, y: 50, width: 60, height: 200 }],
  ['nw', -100, -100, '16:9', { x: 47.4, y: 45.4, width: 400, height: 300 }],
] as const)('the handle %s moved by %i, %i on %s', (handle, moveX, moveY, ratio, end) => {
  const start = { x: 50, y: 50, width: 300, height: 200 };
  expect(resizeRectByHandle(start, handle, moveX, moveY, ratio)).toEqual(end);
});

test('whatever handle moves, the opposite edges stay', () => {
  const handles: readonly ResizeHandle[] = ['nw', 'n', 'ne', 'e', 'se', 's', 'sw', 'w'];
  const move = fc.integer({ min: -150, max: 150 });
  fc.assert(
    fc.property(fc.constantFrom(...handles), move, move, (handle, moveX, moveY) => {
      // Sizes stay between 250 and 550 here, so no size bound or stage edge interferes.
      const start = { x: 50, y: 50, width: 400, height: 400 };
      const end = resizeRectByHandle(start, handle, moveX, moveY);
      const edge = (box: typeof start, axis: 'x' | 'y', sign: number) =>
        axis === 'x'
          ? box.x * 10.8 + (sign * box.width) / 2
          : box.y * 19.2 + (sign * box.height) / 2;

      // A centre has one decimal: half a step is 0.54 pixels across and 0.96 down.
      const fixedX = handle.includes('w') ? 1 : -1;
      const fixedY = handle.includes('n') ? 1 : -1;
      expect(Math.abs(edge(end, 'x', fixedX) - edge(start, 'x', fixedX))).toBeLessThan(1);
      expect(Math.abs(edge(end, 'y', fixedY) - edge(start, 'y', fixedY))).toBeLessThan(1);
    }),
  );
});
