/*
 * Builds small standalone SVG pictures as text when the module loads. Each is assembled from
 * shared drawing parts, and those with a gradient carry its definition in the same file, since the
 * fill refers to it by id.
 */
import type { Art } from './curve.ts';
import { ball } from './paint.ts';
import { bow } from './parts/cloth.ts';
import { heart, star } from './parts/nature.ts';
import { put, shape, stroke } from './parts/pen.ts';

/**
 * Pieces are joined in the order given, so later ones paint over earlier ones: the white
 * highlights must come last.
 */
const file = (...art: readonly Art[]): Art =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256">${art.join('')}</svg>`;

/** What streamers pin onto any jar, by file name. */
export const ACCESSORIES: Readonly<Record<string, Art>> = {
  'bow-pink': file(put([128, 98, 1.06], bow('#ffc9de', '#f472b6', '#a21358'))),
  heart: file(
    `<defs>${ball('red', [0, '#ffd0d6'], [0.4, '#f43f5e'], [1, '#b3123a'])}</defs>`,
    put(
      [128, 132],
      heart(108, 'url(#red)', '#7f0d2a', 7),
      stroke('M-74-22C-72-58-46-72-30-66', '#fff', 15, 0.9),
    ),
  ),
  star: file(
    `<defs>${ball('gold', [0, '#fffbe0'], [0.45, '#ffd95e'], [1, '#e09a1a'])}</defs>`,
    put(
      [128, 136],
      star(116, 'url(#gold)', '#8a5312', 7),
      shape('M-10-72L-26-36L-62-34Q-30-50-10-72Z', '#fff'),
    ),
  ),
};
