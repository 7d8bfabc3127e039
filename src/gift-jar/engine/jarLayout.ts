import { clampOr, roundTo } from '../../lib/numbers.ts';
import type { JarBounds, JarMouth, JarPoint, WallPoint } from '../geometry.ts';
import type { JarMeasures } from '../skin.ts';
import { CELLS } from './alphaGrid.ts';
import type { InteriorRow } from './interiorRows.ts';

/** Where everything is in the picture of a jar. */
export interface JarGeometry extends JarMeasures {
  readonly mouth: JarMouth;
  readonly titleBounds: JarBounds;
  readonly donorBounds: JarBounds;
  readonly interiorPolygon: readonly JarPoint[];
}

const clamp = (value: number, min: number, max: number) => clampOr(value, min, max, min);
const fraction = (value: number) => roundTo(value, 4);

function roundBounds({ x, y, width, height }: JarBounds): JarBounds {
  return { x: fraction(x), y: fraction(y), width: fraction(width), height: fraction(height) };
}
const percent = (value: number) => roundTo(value * 100, 1);

export interface Inside {
  /** From the mouth to the floor: one at least. */
  readonly rows: readonly InteriorRow[];
  /** The middle of the jar, in cells. */
  readonly axis: number;
  /** How far its glass reaches from there; as far as at the mouth unless it was measured. */
  readonly halfWidth?: number | undefined;
  /** The picture, for whoever counts in pixels. */
  readonly picture?: { readonly width: number; readonly height: number };
}

const NO_ROW: InteriorRow = { y: 0, left: 0, right: 0 };

function inPixels({ x, y, width, height }: JarBounds, picture: Inside['picture']) {
  return (
    picture && {
      xPx: Math.round(x * picture.width),
      yPx: Math.round(y * picture.height),
      widthPx: Math.round(width * picture.width),
      heightPx: Math.round(height * picture.height),
    }
  );
}

/** Where everything has its place in a jar with this inside. */
export function layOut({ rows, axis, halfWidth, picture }: Inside): JarGeometry {
  const [first = NO_ROW, last = NO_ROW] = [rows[0], rows.at(-1)];
  const middle = axis / CELLS;
  const inside = (2 * (halfWidth ?? (first.right - first.left) / 2)) / CELLS;
  const top = first.y / CELLS;
  const floor = Math.min(0.95, (last.y + 2) / CELLS);
  const giftScale = clamp((first.right - first.left) / 65, 0.45, 1.1);

  const sides = rows
    .filter((row, index) => index % 2 === 0 || row === last)
    .map(({ y, left }) => ({ y: y / CELLS, left: left / CELLS, right: 2 * middle - left / CELLS }));
  const mouth = { left: first.left / CELLS, right: 2 * middle - first.left / CELLS };
  const [lowLeft, lowRight] = [last.left / CELLS, 2 * middle - last.left / CELLS];
  const wall = (side: 'left' | 'right'): readonly WallPoint[] => [
    [percent(mouth[side]), -45],
    ...sides.map((row): WallPoint => [percent(row[side]), percent(row.y)]),
  ];

  const start = Math.max(0.18, (first.y + 2.5) / CELLS);
  const bottom = Math.max(start + 0.12, floor - 0.03);
  const scale = clamp(Math.min(inside / 0.9, (bottom - start) / 0.45), 0.24, 0.72);
  const boardTop = start + 0.08 * scale;
  const board = {
    x: middle - 0.41 * inside,
    y: boardTop,
    width: 0.82 * inside,
    height: bottom - boardTop,
  };
  const plateWidth = clamp(1.08 * inside, 0.2, 0.9);
  const plate = {
    x: clamp(middle - plateWidth / 2, 0.05, 0.85),
    y: Math.max(0.08, top - 0.08),
    width: plateWidth,
    height: 0.085,
  };

  return {
    giuaTop: fraction(middle),
    longTop: fraction(inside),
    longBottom: fraction(last.y / CELLS),
    coVien: giftScale,
    giftScale,
    mouth: {
      left: fraction(mouth.left),
      right: fraction(mouth.right),
      y: fraction(top),
      ...(picture && {
        leftPx: Math.round(mouth.left * picture.width),
        rightPx: Math.round(mouth.right * picture.width),
        yPx: Math.round(top * picture.height),
      }),
    },
    interiorPolygon: [
      ...sides.map(({ left, y }) => ({ x: fraction(left), y: fraction(y) })),
      ...sides.toReversed().map(({ right, y }) => ({ x: fraction(right), y: fraction(y) })),
    ],
    donorBounds: {
      ...roundBounds({
        x: clamp(board.x, 0.05, 0.85),
        y: clamp(board.y, 0.1, 0.85),
        width: clamp(board.width, 0.2, 0.8),
        height: clamp(board.height, 0.1, 0.4),
      }),
      ...inPixels(board, picture),
    },
    titleBounds: { ...roundBounds(plate), ...inPixels(plate, picture) },
    walls: {
      left: wall('left'),
      right: wall('right'),
      floor: [
        [percent(lowLeft), percent(last.y / CELLS)],
        [percent(middle), percent(floor)],
        [percent(lowRight), percent(last.y / CELLS)],
      ],
    },
  };
}
