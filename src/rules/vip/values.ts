/** The values of a VIP rule, within the bounds that the overlays know. */
import { roundTo } from '../../lib/numbers.ts';
import { boundedOr } from '../../lib/otherwise.ts';
import { finiteNumberOf, textOf } from '../../lib/read.ts';

export const HANDLE_PREFIX = /^@/;
const HIGHEST_LEVEL = 1000;

export function vgvVolume(value: unknown): number {
  return boundedOr(value, 0, 100, 100);
}

/** The size of an effect of the effect studio, in percent. */
export function vgvStudioScale(value: unknown): number {
  return roundTo(boundedOr(value, 5, 500, 100), 2);
}

/** A bound of a level range: null when it is open, not-a-number when nobody can have that level. */
export function vgvLevelBound(value: unknown): number | null {
  if ((value ?? '') === '') return null;
  const level = finiteNumberOf(value) ?? 0;
  return Number.isInteger(level) && level >= 1 && level <= HIGHEST_LEVEL ? level : Number.NaN;
}

export function vgvClampPercent(value: unknown, otherwise = 50): number {
  return boundedOr(value, 0, 100, otherwise);
}

export function vgvHexColor(value: unknown, otherwise = '#ffffff'): string {
  const color = textOf(value).trim();
  return /^#[0-9a-f]{6}$/i.test(color) ? color : otherwise;
}

/** The text in the middle of an avatar burst; a size out of bounds is not the nearest one, but the usual. */
export function centerFontSizeOf(value: unknown): number {
  const size = finiteNumberOf(value) ?? 0;
  return size >= 12 && size <= 160 ? Math.round(size) : 40;
}
