import { createSlice } from './store.ts';

type Apply<T> = (record: T, patch: Partial<T>) => T;

/**
 * Edits of a record that the host keeps. Until it has answered, they lie over what it told last: a state that was read
 * meanwhile takes nothing back under the user's hand.
 */
export function createPendingEdits<T extends object>(stored: () => T, apply: Apply<T>) {
  const pending = createSlice<{ readonly patches: readonly Partial<T>[] }>(
    { patches: [] },
    (state) => state,
  );
  return {
    /** The record as the user left it. */
    shown: (): T => pending.get().patches.reduce(apply, stored()),

    /** Shows the patch as long as the host is being told. */
    async during<R>(patch: Partial<T>, save: () => Promise<R>): Promise<R> {
      pending.set(({ patches }) => ({ patches: [...patches, patch] }));
      try {
        return await save();
      } finally {
        pending.set(({ patches }) => ({ patches: patches.filter((one) => one !== patch) }));
      }
    },
  };
}
