/*
 * Draws ribbons, cords, knots, characters and coins as SVG strings. Apart from cord, which follows
 * the arc of a surface at a given height, the pieces are drawn around or from their own origin, so
 * the caller must move them into place. Outlined strokes are the same path drawn twice, wide in
 * the edge colour and then narrower on top. The coin and the ingot need the gradient with the id
 * coin from paint.ts in the same picture.
 */
import { type Art, line } from '../curve.ts';
import type { Metal } from '../paint.ts';
import type { Surface } from '../surface.ts';
import { dot, put, shape, stroke } from './pen.ts';

/** A tied bow, some 220 wide, its knot in the middle. */
export const bow = (light = '#ff9fb2', deep = '#e5304a', edge = '#7f1020'): Art =>
  shape(
    'M-14 14C-40 50-70 86-96 108L-62 112L-54 138C-26 104-6 60 0 20C6 60 26 104 54 138L62 112L96 108C70 86 40 50 14 14Z',
    deep,
    edge,
  ) +
  [-1, 1]
    .map(
      (side) =>
        `<g transform="scale(${side} 1)">${shape('M8-4C40-58 92-74 108-48C120-24 118 26 104 44C84 62 36 30 8 8Z', deep, edge)}${shape('M20-6C48-40 78-54 92-42C98-30 70-12 20-2Z', light, 'none', 0, 'opacity=".75"')}${stroke('M24 4Q56 6 84 24', edge, 4, 0.6)}</g>`,
    )
    .join('') +
  shape('M-20-20Q0-30 20-20Q28 0 20 20Q0 30-20 20Q-28 0-20-20Z', deep, edge) +
  stroke('M-10-12Q0-18 8-12', light, 6);

/** A tassel that hangs from its origin, some 120 long. */
export const tassel = ([dark, , bright]: Metal, thread = '#c41e3a', shine = '#ff8a80'): Art =>
  stroke('M0-6V22', thread, 7) +
  shape('M-15 34C-26 70-28 100-30 128H30C28 100 26 70 15 34Z', thread, '#5c0d1c', 3) +
  stroke('M-12 44L-18 122M-4 44L-6 124M5 44L7 124M13 44L19 122', shine, 3) +
  shape('M-17 20H17V38H-17Z', bright, dark, 3) +
  dot(0, 12, 11, bright, dark, 3);

/** A twisted cord around the vessel. */
export const cord = (
  { arc }: Surface,
  y: number,
  colour = '#e5304a',
  edge = '#7f1020',
  shine = '#ffb3a8',
): Art =>
  stroke(line(arc(y)), edge, 23) +
  stroke(line(arc(y - 2)), colour, 16) +
  `<path d="${line(arc(y - 3))}" fill="none" stroke="${shine}" stroke-width="6" stroke-dasharray="5 13"/>`;

/** The endless knot, some 190 wide, with two strands below. */
export const endlessKnot = (colour: string, edge: string): Art => {
  // A diamond with three parallel lines in each direction, 44 apart when measured along an axis.
  // Their ends lie on the diamond or just past it: 66 + 22 is 88 and 46 + 46 is 92, against its
  // reach of 86. Move one line and its mirror image has to move too.
  const strands =
    'M0-86L86 0L0 86L-86 0ZM-46-46L46 46M46-46L-46 46M-66-22L22 66M-22-66L66 22M66-22L-22 66M22-66L-66 22';
  // The hanging strands come first so that the knot covers their upper ends. Widths 19 and 11
  // leave an edge of 4 on both sides, as do 17 and 9. The whole net is drawn in the edge colour
  // before the bright one, so crossings melt together instead of passing over and under. The bead
  // at -98 with radius 13 hides the top corner at -86.
  return [
    stroke('M-12 84L-22 186M12 84L22 186', edge, 17),
    stroke('M-12 84L-22 186M12 84L22 186', colour, 9),
    stroke(strands, edge, 19),
    stroke(strands, colour, 11),
    dot(0, -98, 13, colour, edge, 5),
  ].join('');
};

/** "Phúc", good fortune, as it hangs on doors at New Year; some 100 wide. */
export const fortune = (colour: string, width = 9): Art =>
  put(
    [-50, -50],
    stroke(
      'M20 4L30 13M8 24H40Q34 44 8 58M26 40V96M32 50L42 60M50 8H94M57 22H87V40H57ZM52 54H92V94H52ZM72 54V94M52 74H92',
      colour,
      width,
    ),
  );

/** "Lộc", prosperity. */
export const prosperity = (colour: string, width = 9): Art =>
  put(
    [-50, -50],
    stroke(
      'M20 4L30 13M8 24H40Q34 44 8 58M26 40V96M32 50L42 60M54 8H88V38H50M56 23H88M48 48H96M72 48V90Q70 98 60 92M54 58L62 66M50 90L66 74M92 58L80 68M78 72L96 90',
      colour,
      width,
    ),
  );

/** An old coin with its square hole. */
export const coin = (size: number, edge = '#8a5312'): Art =>
  dot(0, 0, size, 'url(#coin)', edge, size * 0.15) +
  dot(0, 0, size * 0.74, 'none', edge, size * 0.07) +
  `<rect x="${-size * 0.27}" y="${-size * 0.27}" width="${size * 0.54}" height="${size * 0.54}" fill="${edge}"/>`;

/** A gold ingot, some 120 wide. */
export const ingot = (edge = '#8a5312'): Art =>
  shape(
    'M-62-26C-50 0-28-8 0-8C28-8 50 0 62-26C66 20 40 34 0 34C-40 34-66 20-62-26Z',
    'url(#coin)',
    edge,
    5,
  ) +
  shape('M-30-6C-26-38 26-38 30-6C14 4-14 4-30-6Z', '#ffe68a', edge, 5) +
  stroke('M-14-18Q0-28 10-22', '#fff', 6);
