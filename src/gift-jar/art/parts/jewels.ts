import { type Art, area, type Point, steps } from '../curve.ts';
import type { Surface } from '../surface.ts';
import { dot, put, shape, stroke } from './pen.ts';

/** A pointed crystal that stands on its origin, 128 tall. */
export const crystal = (light: string, deep: string, edge: string): Art =>
  shape('M-30 0L-25-90L0-128L26-88L30 0Z', deep, edge, 5) +
  shape('M-30 0L-25-90L0-128L-6-78L-4 0Z', light) +
  shape('M-25-90L0-128L-6-78Z', '#fff') +
  stroke('M-19-8L-16-76', '#fff', 5, 0.9);

/** A cut stone in its setting, some 60 wide. */
export const stone = (fill = 'url(#ruby)', edge = '#8a5312'): Art =>
  dot(0, 0, 30, 'url(#coin)', edge, 4) +
  dot(0, 0, 21, fill, edge, 3) +
  shape('M-10-8L0-15L9-9L0-2Z', '#fff', 'none', 0, 'opacity=".85"');

/** Small things in a row along both walls. */
export function studs({ at }: Surface, from: number, to: number, count: number, art: Art): Art {
  return steps(from, to, count - 1)
    .flatMap((y) => [-1, 1].map((round) => put(at(round, y), art)))
    .join('');
}

/** Points of a shape with many tips, as of a sun or a burst. */
export const burst = (tips: number, inner: number, outer: number, short = outer): Art =>
  area(
    Array.from({ length: tips * 2 }, (_, index): Point => {
      const reach = index % 2 ? inner : index % 4 ? short : outer;
      const angle = (index * Math.PI) / tips;
      return [Math.sin(angle) * reach, -Math.cos(angle) * reach];
    }),
  );
