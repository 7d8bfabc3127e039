import { type Art, fixed, steps } from './curve.ts';

/**
 * Soft edges without a filter, which would take ten times as long to draw: the same shape many times
 * over, each a little narrower. `draw` gets how much wider or narrower, from 1 to -1.
 */
export function feathered(
  opacity: number,
  count: number,
  draw: (step: number, opacity: string) => Art,
): Art {
  const one = (1 - (1 - opacity) ** (1 / count)).toFixed(3);
  const widths = steps(1 - 1 / count, 1 / count - 1, count - 1);
  return widths.map((step) => draw((2 / Math.PI) * Math.asin(step), one)).join('');
}

/** The vessel's outline as a band of light or shade that fades on both sides. */
export const haze = (
  colour: string,
  width: number,
  spread: number,
  opacity: number,
  count = 12,
): Art =>
  `<g fill="none" stroke="${colour}" stroke-linejoin="round">${feathered(
    opacity,
    count,
    (step, one) =>
      `<use href="#glass" stroke-width="${fixed(width + 2 * spread * step)}" opacity="${one}"/>`,
  )}</g>`;

/** A line that fades on both sides. */
export const softLine = (
  d: Art,
  colour: string,
  width: number,
  spread: number,
  opacity: number,
): Art =>
  `<g fill="none" stroke="${colour}" stroke-linecap="round">${feathered(
    opacity,
    5,
    (step, one) =>
      `<path d="${d}" stroke-width="${fixed(width + 2 * spread * step)}" opacity="${one}"/>`,
  )}</g>`;
