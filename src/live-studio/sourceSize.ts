import { finiteOr } from '../lib/numbers.ts';

/** In pixels. */
export interface SourceSize {
  readonly width: number;
  readonly height: number;
}

/** What LIVE Studio gives a browser source by itself. */
export const STUDIO_DEFAULT_SIZE: SourceSize = { width: 800, height: 600 };

/** A whole number of pixels from 100 to 4096; anything else is the fallback. */
export function normalizeDim(value: unknown, fallback: number): number {
  const pixels = Math.round(finiteOr(value, Number.NaN));
  return pixels >= 100 && pixels <= 4096 ? pixels : fallback;
}

/** Upright, unless something else is asked for. */
export function readSourceSize(width: unknown, height: unknown): SourceSize {
  return { width: normalizeDim(width, 1080), height: normalizeDim(height, 1920) };
}

export const sizeText = ({ width, height }: SourceSize) => `${width}×${height}`;
