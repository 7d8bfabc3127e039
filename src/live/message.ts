import { clampOr } from '../lib/numbers.ts';
import { textOf } from '../lib/read.ts';

/** Readers for the messages of a room, where an absent number arrives as 0 and an absent text as "". */

/** The first value that counts, as text: nothing, zero and empty do not. */
export function firstText(...values: readonly unknown[]): string {
  return textOf(values.find((value) => value && textOf(value)));
}

/** The first id that counts. An absent 64-bit id arrives as the text "0". */
export function firstId(...values: readonly unknown[]): string {
  return firstText(...values.filter((value) => value !== '0'));
}

export function nonNegativeInteger(value: unknown, max = 1_000_000): number {
  return Math.floor(clampOr(value, 0, max, 0));
}

export function firstPositiveLevel(...values: readonly unknown[]): number {
  return values.map((value) => nonNegativeInteger(value)).find((level) => level > 0) ?? 0;
}
