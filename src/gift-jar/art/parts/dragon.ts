import type { Art } from '../curve.ts';
import { dot, shape, stroke } from './pen.ts';

/** A dragon's head that looks to the right, some 240 wide; its neck begins at the origin. */
export const dragonHead = (fill: string, edge: string, shine = '#fff6d0'): Art =>
  [
    shape('M14-44L-50-66L-16-28L-74-24L-24-2L-64 26L4 40Z', fill, edge),
    shape('M44-56C30-92-6-108-52-100C-22-90-4-72 14-42Z', shine, edge),
    shape(
      'M-4 34C-16-22 16-62 62-60L108-42C142-44 156-22 142-4L104 0L132 14C122 34 92 38 70 28C52 46 16 54-4 34Z',
      fill,
      edge,
    ),
    stroke('M104 0L74 4', edge, 5),
    shape('M92-2L98 12L106-1ZM116-3L121 9L128-4Z', '#fff', edge, 2.5),
    dot(72, -34, 11, '#fff', edge, 4),
    dot(75, -33, 5, edge),
    dot(134, -24, 5, edge),
    stroke('M138-30C166-58 186-30 202-48', edge, 7),
    stroke('M138-30C166-58 186-30 202-48', shine, 3),
    stroke('M22-30Q34-46 54-48', shine, 7, 0.9),
  ].join('');
