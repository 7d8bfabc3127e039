import { valueEqual } from '../../layout/merge.ts';
import { messageOf } from '../../lib/failure.ts';
import { createQueue } from '../../lib/queue.ts';
import { accountSignal, createSlice } from './store.ts';
import { holdsEdits } from './unsavedEdits.ts';

/** What the user has made of a record, and of which one. */
export interface Edit<T> {
  readonly from: T;
  readonly to: T;
}

interface DraftOptions<T> {
  /** What holds for a channel that has never saved any. */
  readonly initial: T;
  /** Lays an edit over what the service holds by now. Fails with a sentence for the user when both changed the same. */
  merge(stored: T, edit: Edit<T>): T;
  /**
   * What the service holds; null when it has answered that there is none yet. Gets what was known before. Fails with a
   * sentence for the user when it can't be read.
   */
  read(known: T | null | undefined): Promise<T | null>;
  /** Gets what the service held just before. Fails with a sentence for the user. */
  write(value: T, stored: T): Promise<unknown>;
}

interface State<T> {
  readonly stored: T | null | undefined;
  readonly edit: Edit<T> | undefined;
  readonly failure: string;
}

export type Draft<T> = ReturnType<typeof createDraft<T>>;

/**
 * Something that the service keeps, as it is edited here. Edits belong to the account, not to a view: they stay until
 * they are saved or given up. Each save reads anew, so that it changes only what the user has changed.
 */
export function createDraft<T>({ initial, merge, read, write }: DraftOptions<T>) {
  const slice = createSlice<State<T>>({ stored: undefined, edit: undefined, failure: '' });
  const oneAtATime = createQueue();

  const stored = () => slice.get().stored ?? initial;
  const shown = () => slice.get().edit?.to ?? stored();

  function isEdited(): boolean {
    const { edit } = slice.get();
    return edit !== undefined && !valueEqual(edit.from, edit.to);
  }
  holdsEdits(isEdited);

  function rebased(edit: Edit<T> | undefined, from: T): Edit<T> | undefined {
    if (!edit) return;
    try {
      return { from, to: merge(from, edit) };
    } catch {
      // It still shows what the user has typed. The save says why it can't be.
      return edit;
    }
  }

  async function readAgain(account: AbortSignal): Promise<void> {
    account.throwIfAborted();
    const value = await read(slice.get().stored);
    account.throwIfAborted();
    slice.set(({ edit }) => ({
      stored: value,
      edit: rebased(edit, value ?? initial),
      failure: '',
    }));
  }

  return {
    shown,
    /** What the service held when it was last asked. */
    stored,
    isLoaded: () => slice.get().stored !== undefined,
    /** Why the last reading failed. */
    failure: () => slice.get().failure,
    isEdited,
    /** The service has none yet: what shows was never saved. */
    isNew: () => slice.get().stored === null,

    edit(change: (shown: T) => T) {
      const from = slice.get().edit?.from ?? stored();
      slice.set({ edit: { from, to: change(shown()) } });
    },
    giveUp() {
      slice.set({ edit: undefined });
    },
    async load() {
      const account = accountSignal();
      try {
        await oneAtATime(() => readAgain(account));
      } catch (failure) {
        if (!account.aborted) slice.set({ failure: messageOf(failure) });
      }
    },
    /** Reads anew. Fails when that fails. */
    refresh() {
      const account = accountSignal();
      return oneAtATime(() => readAgain(account));
    },
    /**
     * Writes the edits, or the part of them that is picked. What is typed meanwhile is the next save's. Fails with a
     * sentence for the user.
     */
    save(pick: (stored: T, edited: T) => T = (_, edited) => edited) {
      const account = accountSignal();
      return oneAtATime(async () => {
        await readAgain(account);
        const { edit } = slice.get();
        const value = pick(stored(), edit ? merge(stored(), edit) : stored());
        await write(value, stored());
        account.throwIfAborted();
        slice.set((now) => ({
          stored: value,
          edit:
            now.edit && !valueEqual(now.edit.to, value)
              ? { from: value, to: now.edit.to }
              : undefined,
        }));
      });
    },
  };
}

/** The fields that the user has changed, over the stored record. */
export function mergeFields<T extends object>(stored: T, { from, to }: Edit<T>): T {
  const merged = { ...stored };
  for (const key in to) if (!valueEqual(to[key], from[key])) merged[key] = to[key];
  return merged;
}
