import { CELLS, downsampleAlphaToGrid100 } from '../../engine/alphaGrid.ts';
import { clearUntil, findInterior, type InteriorRow } from '../../engine/interiorRows.ts';
import { type JarGeometry, layOut } from '../../engine/jarLayout.ts';
import type { Picture } from '../../engine/picture.ts';

/** From here on a cell is wall, and before it glass that gifts are seen through. */
const WALL = 100;
const VISIBLE = 24;

/** The inside of a jar with opaque rim, walls and floor, from its alpha alone; nothing when there is none. */
export function measureJarInteriorFromAlpha(picture: Picture): JarGeometry | undefined {
  const { width, height, rgba } = picture;
  if (Math.min(width, height) < 32 || rgba.length < width * height * 4) return;
  const grid = downsampleAlphaToGrid100(picture);
  const count = (least: number) => grid.filter((alpha) => alpha >= least).length;
  if (count(VISIBLE + 1) < 100 || count(WALL) < 100) return;

  const rows = findInterior(grid, WALL);
  const [first] = rows;
  if (!first || rows.length < 8) return;

  const axis = findAxis(grid, first);
  const halfWidth = median(rows.flatMap(({ y }) => leftHalf(grid, y, axis) ?? []));
  return layOut({ rows, axis, halfWidth, picture });
}

/** The upper one of two in the middle. */
function median(values: readonly number[]): number | undefined {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];
}

/** The middle of the outline just below the mouth, where no figure leans on the jar. */
function findAxis(grid: Uint8Array, first: InteriorRow): number {
  const middles = Array.from({ length: 9 }, (_, index) => {
    const start = (first.y + index) * CELLS;
    const row = grid.subarray(start, start + CELLS);
    const left = row.findIndex((alpha) => alpha >= WALL);
    const right = row.findLastIndex((alpha) => alpha >= WALL);
    return right > left ? [(left + right) / 2] : [];
  });
  return median(middles.flat()) ?? (first.left + first.right) / 2;
}

/** A figure may stand to the right: only the left half is measured, and the other one mirrors it. */
function leftHalf(grid: Uint8Array, y: number, axis: number): number | undefined {
  const middle = Math.round(axis);
  const end = clearUntil(grid, { y, from: middle, to: 5, wall: WALL });
  if (end !== middle) return axis - end;
}
