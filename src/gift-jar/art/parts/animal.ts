import type { Art } from '../curve.ts';
import { both, dot, faded, oval, put, shape, stroke } from './pen.ts';

const INK = '#2b1a2e';

/** Shining eyes at both sides of the middle. */
export const eyes = (apart: number, y: number, size = 1): Art =>
  [-1, 1]
    .map((side) =>
      put(
        [360 + side * apart, y, size],
        oval(0, 0, 34, 42, '#fff', 'none', 0),
        oval(0, 0, 30, 38, INK),
        dot(-8, -15, 13, '#fff'),
        dot(9, 17, 6.5, '#fff'),
      ),
    )
    .join('');

/** Eyes closed in a smile. */
export const smilingEyes = (apart: number, y: number, size = 1): Art =>
  both(
    put(
      [360 - apart, y, size],
      stroke('M-34 14Q0-34 34 14', '#fff', 24, 0.7),
      stroke('M-34 14Q0-34 34 14', INK, 12),
    ),
  );

export const cheeks = (apart: number, y: number, colour = '#ff7fa5'): Art =>
  faded(0.75, both(oval(360 - apart, y, 35, 20, colour)));

/** A dark line that shows on dark glass, too: a mouth, lashes. */
export const mouth = (d: string, width: number): Art =>
  stroke(d, '#fff', width + 9, 0.75) + stroke(d, INK, width);

/** A small nose and the mouth below it. */
export const muzzle = (y: number, nose: string = INK, size = 1): Art =>
  put(
    [360, y, size],
    stroke('M0 12C0 40-40 42-44 18M0 12C0 40 40 42 44 18', '#fff', 17, 0.7),
    stroke('M0 12C0 40-40 42-44 18M0 12C0 40 40 42 44 18', INK, 8),
    shape('M-15-10H15C20-10 21-4 17 0L4 11C2 13-2 13-4 11L-17 0C-21-4-20-10-15-10Z', nose, INK, 4),
  );

export const whiskers = (apart: number, y: number): Art =>
  both(
    stroke(`M${360 - apart} ${y}l-78-15M${360 - apart} ${y + 28}l-80 4`, INK, 11, 0.35) +
      stroke(`M${360 - apart} ${y}l-78-15M${360 - apart} ${y + 28}l-80 4`, '#fff', 7),
  );

/** A front paw on the ground. */
export const paw = (x: number, y: number, fill: string, edge: string, size = 1): Art =>
  put([x, y, size], oval(0, 0, 80, 50, fill, edge, 6), stroke('M-22 20v22M22 20v22', edge, 7));

/** A bell on a collar. */
export const bell = (edge: string): Art =>
  dot(0, 0, 36, 'url(#coin)', edge, 5) +
  stroke('M-33-4H33', edge, 5) +
  dot(0, 10, 6, edge) +
  stroke('M0 12V28', edge, 7);

/** A feathered wing that spreads to the left from its origin, some 230 wide. */
export const wing = (light = '#fff', edge = '#7c93b8', shade = '#dbe7f7'): Art =>
  shape(
    'M0 40C-40 130-120 160-172 130C-150 130-136 120-130 110C-180 116-214 84-224 50C-204 62-186 60-174 54C-222 34-240-10-232-60C-214-34-194-26-178-26C-212-64-212-116-184-156C-160-90-70-90 0-40Z',
    light,
    edge,
    6,
  ) +
  shape('M-8 30C-60 60-110 50-140 14C-100 20-60 0-8-26Z', shade) +
  stroke('M-130 110Q-90 104-56 70M-174 54Q-120 50-84 24M-178-26Q-130-16-92-20', edge, 5, 0.8);
