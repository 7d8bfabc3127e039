import { createDraft, mergeFields } from '../../interface/ui/draft.ts';
import { diffAgainstBase } from '../../layout/merge.ts';
import type { Fields } from '../../lib/read.ts';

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
  write(settings: Fields, known: Fields): Promise<unknown>;
}

export type ServiceCopy = ReturnType<typeof createServiceCopy>;

/**
 * Settings that the service keeps in a place of their own, as they are edited here. The layout carries them too, but its
 * saves don't reach that place.
 */
export function createServiceCopy({ keys, followsStage, read, write }: ServicePlace) {
  const draft = createDraft<Fields>({
    initial: {},
    merge: mergeFields,
    async read(known) {
      const settings = await read(known ?? undefined);
      if (!settings) throw new Error('Không tải được cài đặt hiện tại từ máy chủ.');
      return settings;
    },
    write,
  });
  const { shown, stored, failure, load } = draft;
  return {
    takes: (key: string) => keys.includes(key),
    /** Whether the value here is the one to show. */
    holds: (key: string) => keys.includes(key) && !followsStage,
    shown,
    /** What was edited and not saved. */
    unsaved: () => diffAgainstBase(shown(), stored()),
    failure,
    edit(key: string, value: unknown) {
      draft.edit((settings) => ({ ...settings, [key]: value }));
    },
    load,
    /** Writes what was edited. */
    async save() {
      if (draft.isEdited() || followsStage) await draft.save();
    },
  };
}
