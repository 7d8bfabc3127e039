import type { JarWalls, WallPoint } from './geometry.ts';

/** A gift at rest in a jar: its middle in percent of the picture. */
export interface RestingGift {
  readonly x: number;
  readonly y: number;
}

/** How wide a gift is, and how far apart the rows of a heap are, in percent of the width and of the height. */
export const GIFT_WIDTH = 10;
const ROW = 5.4;
const ROWS = 4;

/** Where a wall stands at a height. */
function wallAt(wall: readonly WallPoint[], y: number): number {
  const next = wall.findIndex(([, below]) => below >= y);
  const [to, from] = [wall[next] ?? wall.at(-1), wall[next - 1]];
  if (!to) return 50;
  if (!from || to[1] === from[1]) return to[0];
  return from[0] + ((y - from[1]) / (to[1] - from[1])) * (to[0] - from[0]);
}

/** A few rows of gifts on the floor of a jar, as wide as its walls let them be. */
export function giftHeap({ left, right, floor }: JarWalls): readonly RestingGift[] {
  const bottom = Math.max(...floor.map(([, y]) => y));
  return Array.from({ length: ROWS }, (_, row) => bottom - ROW * (row + 0.75)).flatMap((y, row) => {
    const from = wallAt(left, y) + GIFT_WIDTH * 0.7;
    const room = wallAt(right, y) - GIFT_WIDTH * 0.7 - from;
    const count = Math.max(0, Math.floor(room / (GIFT_WIDTH * 0.82)) + 1 - (row % 2));
    const start = from + (room - (count - 1) * GIFT_WIDTH * 0.82) / 2;
    return Array.from({ length: count }, (_, at) => ({ x: start + at * GIFT_WIDTH * 0.82, y }));
  });
}
