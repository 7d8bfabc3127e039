import { accountSignal, createSlice } from '../../interface/ui/store.ts';
import { messageOf } from '../../lib/failure.ts';
import { createQueue } from '../../lib/queue.ts';
import type { Fields } from '../../lib/read.ts';
import {
  afterReading,
  afterWriting,
  type OwnCopy,
  settingsToWrite,
  shownSettings,
  UNREAD,
  unsavedSettings,
  withEdit,
} from '../ownCopy.ts';

interface ServicePlace {
  readonly keys: readonly string[];
  /**
   * The stage holds them as well, and what it shows counts: the place only has to hear of every edit, and with every save
   * of where the widget stands.
   */
  readonly followsStage?: true;
  /** Gets what was known before. Fails, or gives nothing, when the settings could not be read. */
  read(known: Fields | undefined): Promise<Fields | undefined>;
  /** All that belongs together, and what it was before. Fails with a sentence for the user. */
  write(settings: Fields, known: Fields | undefined): Promise<unknown>;
}

export type ServiceCopy = ReturnType<typeof createServiceCopy>;

/**
 * Settings or lists that the service keeps in a place of their own, as they are edited here. The edits belong to the
 * account, not to a view: they stay until they are saved or given up.
 */
export function createServiceCopy({ keys, followsStage, read, write }: ServicePlace) {
  const slice = createSlice<OwnCopy & { readonly failure: string }>({ ...UNREAD, failure: '' });
  const oneAtATime = createQueue();

  async function readAgain(account: AbortSignal): Promise<void> {
    const known = await read(slice.get().known);
    account.throwIfAborted();
    if (!known) throw new Error('Không tải được cài đặt hiện tại từ máy chủ.');
    slice.set((copy) => ({ ...afterReading(copy, known), failure: '' }));
  }
  return {
    takes: (key: string) => keys.includes(key),
    /** Whether the value here is the one to show. */
    holds: (key: string) => keys.includes(key) && !followsStage,
    /** What was read, with the edits over it. */
    shown: () => shownSettings(slice.get()),
    /** What was edited and not saved. */
    unsaved: () => unsavedSettings(slice.get()),
    isLoaded: () => slice.get().known !== undefined,
    /** Why the last reading failed. */
    failure: () => slice.get().failure,

    edit(key: string, value: unknown) {
      slice.set((copy) => withEdit(copy, key, value));
    },
    giveUp() {
      slice.set({ edits: {} });
    },
    async load() {
      const account = accountSignal();
      try {
        await oneAtATime(() => readAgain(account));
      } catch (failure) {
        if (!account.aborted) slice.set({ failure: messageOf(failure) });
      }
    },
    /** Writes what was edited. One save at a time; what is typed meanwhile is the next one's. */
    save() {
      const account = accountSignal();
      return oneAtATime(async () => {
        account.throwIfAborted();
        const isEdited = Object.keys(unsavedSettings(slice.get())).length > 0;
        if (!isEdited && !followsStage) return;

        await readAgain(account);
        const copy = slice.get();
        const { known } = copy;
        const settings = followsStage ? shownSettings(copy) : settingsToWrite(copy);
        if (!settings) return;
        await write(settings, known);
        account.throwIfAborted();
        slice.set((now) => afterWriting(now, settings));
      });
    },
  };
}
