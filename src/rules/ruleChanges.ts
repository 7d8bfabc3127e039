/**
 * Forms know only a part of what a rule can hold. They make their part twice, as it was read and as it is now, and
 * only what differs goes into the stored rule.
 */
import { valueEqual } from '../layout/merge.ts';
import { type Fields, isFields, own } from '../lib/read.ts';

/** What the second record has else than the first; a key that it lost stands without a value. */
export function changesBetween(before: Fields, next: Fields): Fields {
  const keys = new Set([...Object.keys(before), ...Object.keys(next)]);
  const changed = [...keys].filter((key) => !valueEqual(own(before, key), own(next, key)));
  return Object.fromEntries(changed.map((key) => [key, own(next, key)]));
}

/** The stored record with the changes; a record that was never stored is made whole. */
export function withChanges(stored: unknown, before: Fields = {}, next: Fields = {}): unknown {
  const changes = changesBetween(before, next);
  if (Object.keys(changes).length === 0) return stored;
  return isFields(stored) ? { ...stored, ...changes } : next;
}
