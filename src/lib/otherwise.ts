/**
 * What counts as nothing, so that a default steps in. Stored rules may hold a zero on purpose; in what an older
 * version wrote, and in a form that is written back, a zero is as good as nothing.
 */
import { finiteNumberOf, textOf } from './read.ts';

/** What a form holds of a number: the number, or the text as it was typed. */
export type Entered = number | string;

/** The first text that is neither missing nor empty; empty when there is none. */
export function firstText(...values: readonly unknown[]): string {
  return values.map(textOf).find((text) => text !== '') ?? '';
}

/** The number as it is stored or typed, unless it is missing: zero and empty stay. */
export function enteredOr(value: unknown, otherwise: Entered): Entered {
  if (typeof value === 'string') return value;
  return finiteNumberOf(value) ?? otherwise;
}

/** The number, unless it is missing, empty, zero or none at all. */
export function countOr(value: unknown, otherwise: number): number {
  return finiteNumberOf(value) || otherwise;
}

/** The number between both bounds, unless it is missing, empty or none at all. */
export function boundedOr(value: unknown, min: number, max: number, otherwise: number): number {
  const number = finiteNumberOf(value);
  return number === undefined ? otherwise : Math.min(max, Math.max(min, number));
}

/** The choice, unless it is none of the list. */
export function choiceOr<Choice extends string>(
  value: unknown,
  choices: readonly Choice[],
  otherwise: Choice,
): Choice {
  return choices.find((choice) => choice === value) ?? otherwise;
}
