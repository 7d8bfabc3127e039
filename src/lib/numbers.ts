import { numberOf } from './read.ts';

/** The value between both bounds; one that is no finite number is the fallback. */
export function clampOr(value: unknown, min: number, max: number, fallback: number): number {
  const number = numberOf(value);
  return Number.isFinite(number) ? Math.min(max, Math.max(min, number)) : fallback;
}

export function finiteOr(value: unknown, fallback: number): number {
  const number = numberOf(value);
  return Number.isFinite(number) ? number : fallback;
}

/** Halves go up. */
export function roundTo(value: number, decimals: number): number {
  const factor = 10 ** decimals;
  return Math.round(value * factor) / factor;
}
