/*
 * Moves and resizes items of the sample stage and looks at where they end up. The functions under
 * test only return places; `after` writes these into a layout, and `itemOf` and `placeOf` read the
 * items back from it. Positions are centres in percent of the canvas, sizes are pixels. The sample
 * stage is shared by the tests and must not be changed in place.
 */
import { expect, test } from 'vitest';
import { sampleStage } from '../../standins/samples/sampleStage.ts';
import type { ResizeHandle } from '../widgets/geometry.ts';
import type { StudioLayout } from './layout.ts';
import { alignedTo, centred, dragged, moversAmong, nudged } from './moves.ts';
import { findLayoutItem, type Places, withPlaces } from './places.ts';
import { resized } from './resize.ts';
import { withDecorInPlace } from './workingCopy.ts';

const stage = sampleStage();
const [JAR, CLOCK, BOARD, ROSE, BOW] = [
  'gift-jar',
  'time-game',
  'topDonate',
  'tg-icon-rose',
  'gj-decor-bow',
];

/**
 * Throws on an unknown id, so that a misspelt one fails by name and not as a puzzling comparison.
 */
function itemOf(id = '', layout = stage) {
  const item = findLayoutItem(layout, id);
  if (!item) throw new Error(`Nothing on the stage is called ${id}`);
  return item;
}
/**
 * Both steps are needed: `withPlaces` writes decor into the jar's config only, and
 * `withDecorInPlace` brings the decor items on the stage in line with it.
 */
const after = (places: Places, layout: StudioLayout = stage) =>
  withDecorInPlace({ ...layout, ...withPlaces(layout, places) });
const placeOf = (places: Places, id = '') => {
  const { x, y } = itemOf(id, after(places));
  return [x, y];
};
const nobody = new Set<string>();

// Decor is dropped only when the jar really moves. In the last row the lock takes the jar out
// first, so the bow goes by itself.
test.each([
  ['everything selected', [JAR, CLOCK], [], [JAR, CLOCK]],
  ['not what is locked', [JAR, CLOCK], [JAR], [CLOCK]],
  ['no decor beside its jar', [BOW, JAR, ROSE], [], [JAR, ROSE]],
  ['decor of a locked jar', [BOW, JAR], [JAR], [BOW]],
])('a move takes along %s', (_, ids, locked, movers) => {
  expect(moversAmong(stage, ids, new Set(locked)).map(({ id }) => id)).toEqual(movers);
});

// The 0.04 in the Shift row vanishes in the rounding to one decimal: 50.04 becomes 50. The rose
// ends at 49.5, close to the middle line, and still has no guide.
test.each([
  ['rests on a guide, and from there on a neighbour', [JAR], [-0.5, 0], [50.3, 50], 50.3],
  ['goes freely with Shift', [JAR], [-0.5, 0.04], [49.5, 50], null],
  ['goes freely when it is a sub-item', [ROSE], [9.5, 0], [49.5, 30], null],
  ['goes freely in a group', [JAR, CLOCK], [-0.5, 0], [49.5, 50], null],
])('a dragged item %s', (what, ids, [x = 0, y = 0], end, guide) => {
  const [first, ...others] = ids.map((id) => itemOf(id));
  if (!first) throw new Error('Nothing is dragged');
  // The row's title switches snapping off: a title that gains or loses the word Shift changes what
  // is tested.
  const drag = dragged(stage, [first, ...others], { x, y }, { snaps: !what.includes('Shift') });
  expect(placeOf(drag.places, first.id)).toEqual(end);
  expect(drag.guides.v).toBe(guide);
});

// The board is held at y 80, so a drag by 60 stops at 100 and counts as 20. The jar gets the same
// 20, from 50 to 70, though it had room for more. The bow keeps its relative place.
test('a group goes as far as the item under the pointer can, and the decor with its jar', () => {
  const drag = dragged(stage, [itemOf(BOARD), itemOf(JAR)], { x: 5, y: 60 }, { snaps: true });
  expect(drag.by).toEqual({ x: 5, y: 20 });
  const moved = after(drag.places);
  expect([BOARD, JAR, BOW].map((id) => itemOf(id, moved))).toMatchObject([
    { x: 54.5, y: 100 },
    { x: 55, y: 70 },
    { x: 55, y: 63.7, relX: 0.5, relY: 0.25 },
  ]);
});

// One pixel is 1/1080 of the width, 0.09 percent, and 1/1920 of the height, 0.05; from 50 both
// round to 50.1. Ten pixels make 0.93 and 0.52, and the two swap when the canvas is wide.
test.each([
  ['one pixel', '9:16', [1, 1], [50.1, 50.1]],
  ['ten pixels, upright', '9:16', [10, -10], [50.9, 49.5]],
  ['ten pixels, wide', '16:9', [-10, 10], [49.5, 50.9]],
] as const)('an arrow key moves by %s', (_, ratio, [x, y], end) => {
  const layout = { ...stage, ratio };
  expect(placeOf(nudged(layout, [itemOf(JAR)], { x, y }), JAR)).toEqual(end);
});

// The locks leave the clock as the only mover, yet the jar moves because it is the item being
// aligned. It goes by -32.4 and -35.9; the clock follows from 50.3 to 17.9 and is stopped at the
// top edge, y 0.
test('to a named place, an item takes its group along; what is locked stays', () => {
  const movers = moversAmong(stage, [JAR, CLOCK, BOARD], new Set([JAR, BOARD]));
  const places = alignedTo('top-left', stage, itemOf(JAR), movers);
  expect([JAR, CLOCK, BOARD].map((id) => placeOf(places, id))).toEqual([
    [17.6, 14.1],
    [17.9, 0],
    [49.5, 80],
  ]);
  expect(placeOf(centred(moversAmong(stage, [BOW], nobody), 'y'), BOW)).toEqual([50, 50]);
});

// Columns: item, handle, pointer movement in canvas pixels, the item looked at, and what it should
// hold. Pulling the right edge by 100 moves the centre by 50 pixels, 4.6 percent of 1080, so x
// goes from 50 to 54.6.
test.each([
  [
    'the jar by its right edge, which its decor follows',
    JAR,
    'e',
    100,
    0,
    JAR,
    { x: 54.6, width: 420 },
  ],
  ['the jar, seen from its bow', JAR, 'e', 100, 0, BOW, { x: 54.6, width: 210, relX: 0.5 }],
  ['an icon to its bubble', ROSE, 'se', 4, 5, ROSE, { iconSize: 36, width: 59, height: 77 }],
  ['an icon to less than a widget may have', ROSE, 'se', -20, -26, ROSE, { iconSize: 22 }],
  ['an icon to nothing', ROSE, 'nw', 900, 900, ROSE, { iconSize: 16 }],
  ['decor, which keeps its shape', BOW, 'nw', -32, 0, BOW, { width: 170, height: 255 }],
  ['decor to nothing', BOW, 'se', -900, -900, BOW, { width: 26 }],
] as const)('a handle resizes %s', (_, id, handle: ResizeHandle, x, y, seen, end) => {
  const places = new Map([[id ?? '', resized(stage, itemOf(id), handle, x, y)]]);
  expect(itemOf(seen, after(places))).toMatchObject(end);
});

test('of a sub-item too, the opposite corner stays', () => {
  const icon = itemOf(ROSE);
  // Takes the first sub-item, so the rose has to lead the sample's list.
  const end = {
    ...icon,
    ...after(new Map([[icon.id, resized(stage, icon, 'nw', -40, -50)]])).subItems[0],
  };
  // The bottom right corner in pixels, for an upright canvas: one percent is 10.8 pixels across
  // and 19.2 down.
  const corner = ({ x, y, width, height }: typeof icon) => [
    x * 10.8 + width / 2,
    y * 19.2 + height / 2,
  ];
  const [[x = 0, y = 0], [endX = 0, endY = 0]] = [corner(icon), corner(end)];
  // Without real growth the corner would stay put trivially. The tolerances below allow for places
  // rounded to a tenth of a percent, which is about 1.1 pixels across and 1.9 down.
  expect(end.width).toBeGreaterThan(icon.width + 30);
  expect(Math.abs(endX - x)).toBeLessThan(1);
  expect(Math.abs(endY - y)).toBeLessThan(1.5);
});
