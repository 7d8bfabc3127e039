import { expect, test } from 'vitest';
import { measureJarInteriorFromAlpha } from './jarInterior.ts';

type Box = readonly [left: number, top: number, right: number, bottom: number, alpha: number];

/** A picture of boxes, in hundredths of it, the last corner included. */
function draw(boxes: readonly Box[], size = 1024) {
  const rgba = new Uint8Array(size * size * 4);
  const at = (cell: number) => Math.floor((cell * size) / 100);
  for (const [left, top, right, bottom, alpha] of boxes) {
    for (let y = at(top); y < at(bottom + 1); y++) {
      for (let x = at(left); x < at(right + 1); x++) rgba[(y * size + x) * 4 + 3] = alpha;
    }
  }
  return { width: size, height: size, rgba };
}

const RIM: Box = [22, 18, 78, 21, 255];
const LEFT: Box = [25, 22, 27, 83, 255];
const RIGHT: Box = [73, 22, 75, 83, 255];
const GLASS: Box = [28, 22, 72, 83, 40];
const BASE: Box = [25, 84, 75, 88, 255];
const JAR = [RIM, LEFT, RIGHT, GLASS, BASE];

test('the inside of a jar gives the walls and the place of everything in it', () => {
  const geometry = measureJarInteriorFromAlpha(draw(JAR));
  expect(geometry).toMatchObject({
    giuaTop: 0.5,
    longTop: 0.46,
    longBottom: 0.83,
    coVien: 46 / 65,
    mouth: { left: 0.27, right: 0.73, y: 0.22, leftPx: 276, rightPx: 748, yPx: 225 },
    donorBounds: {
      ...{ x: 0.3114, y: 0.2859, width: 0.3772, height: 0.4 },
      ...{ xPx: 319, yPx: 293, widthPx: 386, heightPx: 547 },
    },
    titleBounds: {
      ...{ x: 0.2516, y: 0.14, width: 0.4968, height: 0.085 },
      ...{ xPx: 258, yPx: 143, widthPx: 509, heightPx: 87 },
    },
    walls: {
      floor: [
        [27, 83],
        [50, 85],
        [73, 83],
      ],
    },
  });
  expect(geometry?.interiorPolygon).toHaveLength(64);
  expect(geometry?.interiorPolygon[32]).toEqual({ x: 0.73, y: 0.83 });
  expect(geometry?.walls.left.slice(0, 3)).toEqual([
    [27, -45],
    [27, 22],
    [27, 24],
  ]);
  expect(geometry?.walls.left.slice(-2)).toEqual([
    [27, 82],
    [27, 83],
  ]);
});

test('a figure that leans on the right wall changes nothing', () => {
  const figure: Box = [70, 65, 95, 90, 255];
  expect(measureJarInteriorFromAlpha(draw([...JAR, figure]))).toEqual(
    measureJarInteriorFromAlpha(draw(JAR)),
  );
});

test.each([
  ['a narrow band across the glass is part of it', [28, 40, 72, 42, 255], 0.22],
  ['a wide one ends it, and the larger part counts', [28, 40, 72, 43, 255], 0.44],
] as const)('%s', (_, band, top) => {
  expect(measureJarInteriorFromAlpha(draw([...JAR, band]))?.mouth.y).toBe(top);
});

test.each([
  ['opaque glass', draw([...JAR, [28, 22, 72, 83, 255]])],
  ['nothing at all', draw([])],
  ['too small a picture', draw(JAR, 31)],
  ['too few pixels', { ...draw(JAR), height: 1025 }],
])('%s has no inside', (_, picture) => {
  expect(measureJarInteriorFromAlpha(picture)).toBeUndefined();
});

test('the clear background above a thin rim is no part of the jar', () => {
  const thin: Box = [22, 20, 78, 21, 255];
  const geometry = measureJarInteriorFromAlpha(draw([thin, ...JAR.slice(1)]));
  expect(geometry?.mouth).toMatchObject({ left: 0.27, right: 0.73, y: 0.22 });
  expect(measureJarInteriorFromAlpha(draw([[30, 30, 70, 70, 255]]))).toBeUndefined();
});
