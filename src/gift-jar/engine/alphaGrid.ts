import type { Picture } from './picture.ts';

/** The picture is looked at in 100 × 100 cells, each with the mean of its alpha. */
export const CELLS = 100;

export function downsampleAlphaToGrid100({ width, height, rgba }: Picture): Uint8Array {
  const grid = new Uint8Array(CELLS * CELLS);
  const [rows, columns] = [cellBorders(height), cellBorders(width)];
  for (const [row, [top, bottom]] of rows.entries()) {
    for (const [column, [left, right]] of columns.entries()) {
      let sum = 0;
      for (let y = top; y < bottom; y++) {
        for (let x = left; x < right; x++) sum += rgba[(y * width + x) * 4 + 3] ?? 0;
      }
      grid[row * CELLS + column] = Math.round(sum / ((bottom - top) * (right - left)));
    }
  }
  return grid;
}

/** Each cell has a pixel at least: in a small picture neighbours share them. */
function cellBorders(length: number): readonly (readonly [from: number, to: number])[] {
  const cell = length / CELLS;
  return Array.from({ length: CELLS }, (_, index) => {
    const from = Math.min(length - 1, Math.floor(index * cell));
    return [from, Math.min(length, Math.max(from + 1, Math.floor((index + 1) * cell)))];
  });
}
