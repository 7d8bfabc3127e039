import { CELLS } from './alphaGrid.ts';

/** A row of cells whose middle is clear, and the walls beside it. */
export interface InteriorRow {
  readonly y: number;
  readonly left: number;
  readonly right: number;
}

interface Way {
  readonly y: number;
  readonly from: number;
  /** Where it ends in any case. */
  readonly to: number;
  /** The least alpha of a wall. */
  readonly wall: number;
}

/** The first cell on the way that is wall, or its end. */
export function clearUntil(grid: Uint8Array, { y, from, to, wall }: Way): number {
  const step = Math.sign(to - from);
  let x = from;
  while (x !== to && (grid[y * CELLS + x] ?? 0) < wall) x += step;
  return x;
}

/** Where the middle of a jar may be, the likeliest first. */
const CENTRES = [50, 45, 55, 40, 60, 35];

function interiorRow(grid: Uint8Array, y: number, wall: number): InteriorRow | undefined {
  const isWall = (x: number) => (grid[y * CELLS + x] ?? 0) >= wall;
  for (const from of CENTRES) {
    const left = clearUntil(grid, { y, from, to: 0, wall });
    const right = clearUntil(grid, { y, from, to: CELLS - 1, wall });
    // Beside and above a jar it is clear up to the edge of the picture.
    if (right - left >= 15 && isWall(left) && isWall(right)) return { y, left, right };
  }
}

const [TOP_ROW, BOTTOM_ROW] = [15, 91];
/** A reflection or an ornament may cross the glass in as many rows. */
const BRIDGED = 3;

/** The longest stretch of rows that are clear between two walls, from the top. */
export function findInterior(grid: Uint8Array, wall: number): readonly InteriorRow[] {
  let longest: readonly InteriorRow[] = [];
  let run: InteriorRow[] = [];
  for (let y = TOP_ROW; y <= BOTTOM_ROW; y++) {
    const row = interiorRow(grid, y, wall);
    if (!row) continue;
    if (y - (run.at(-1)?.y ?? y) > BRIDGED + 1) run = [];
    run.push(row);
    if (run.length > longest.length) longest = run;
  }
  return longest;
}
