import { type Fields, own } from '../../lib/read.ts';
import type { SyncConflict } from '../layout.ts';
import { diffAgainstBase, mergeRemoteKeepingLocal, tableOf, valueEqual } from '../merge.ts';

/** The three states that a save has to tell apart. */
export interface Sides<State = Fields> {
  /** As the desk has it. */
  readonly local: State;
  /** As it stood when the edit began, with what the desk itself has written since. */
  readonly base: State;
  /** As the service holds it now. */
  readonly now: State;
}

export function mapSides<From, To>(sides: Sides<From>, map: (state: From) => To): Sides<To> {
  const { local, base, now } = sides;
  return { local: map(local), base: map(base), now: map(now) };
}

/** The fields that the desk and the web have both changed: those where it matters who wins. */
export function conflictsBetween(
  widgetId: string,
  { local, base, now }: Sides,
  prefix = '',
): readonly SyncConflict[] {
  const ours = mergeRemoteKeepingLocal(now, local, base);
  const theirs = mergeRemoteKeepingLocal(local, now, base);
  return Object.keys(diffAgainstBase(local, base))
    .filter((key) => !isSame(own(ours, key), own(theirs, key)))
    .map((key) => ({ widgetId, key: prefix + key }));
}

/** Entries that both sides added stand in another order. */
function isSame(a: unknown, b: unknown): boolean {
  const [entriesOfA, entriesOfB] = [tableOf(a), tableOf(b)];
  return entriesOfA && entriesOfB
    ? valueEqual(Object.fromEntries(entriesOfA), Object.fromEntries(entriesOfB))
    : valueEqual(a, b);
}
