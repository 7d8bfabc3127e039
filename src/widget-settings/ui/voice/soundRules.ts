/** What a donation plays, and what is not read aloud or read in another way. Both have one save. */
import {
  parseReadingDictionary,
  readTextRules,
  syncTextRules,
} from '../../../interface/listSync.ts';
import { tenantPathPrefix } from '../../../interface/ui/desk.ts';
import { createDraft } from '../../../interface/ui/draft.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { requestJson } from '../../../interface/ui/request.ts';
import { createSlice, forAccount } from '../../../interface/ui/store.ts';
import { messageOf } from '../../../lib/failure.ts';
import { firstText } from '../../../lib/otherwise.ts';
import { finiteNumberOf } from '../../../lib/read.ts';
import { mergedEntries } from '../../textEntries.ts';
import { createRestList } from '../restList.ts';

const api = (path: string) => `${tenantPathPrefix()}/api/${path}`;

/**
 * Rows are completed on their way out, not while typing. A third row with no name, no priority, a
 * minimum of -500 and no maximum is written as "Mốc 3", priority 2, minimum 0 and maximum null.
 */
export const audioRules = createRestList({
  path: () => api('audio-rules'),
  toWrite: (row, index) => ({
    ...row,
    name: firstText(row.name, `Mốc ${index + 1}`),
    priority: row.priority ?? index,
    min_amount: Math.max(0, finiteNumberOf(row.min_amount) ?? 0),
    max_amount: finiteNumberOf(row.max_amount) ?? null,
  }),
});

/**
 * Both lists are kept as the text in the input fields, and are taken apart when merged or saved.
 */
interface TypedRules {
  /** Between commas. */
  readonly bannedWords: string;
  /** One "word=how to read it" a line. */
  readonly dictionary: string;
}

const NOTHING: TypedRules = { bannedWords: '', dictionary: '' };

const readRules = async () => readTextRules(await requestJson(api('text-rules')));

export const textRules = createDraft<TypedRules>({
  initial: NOTHING,
  // Applies the user's change, from the text as it was to the text as it is now, to what is
  // stored. Entries are compared one by one, split at the same separators that read() joins them
  // with, so the two must change together.
  merge: (stored, { from, to }) => ({
    bannedWords: mergedEntries(
      stored.bannedWords,
      { from: from.bannedWords, to: to.bannedWords },
      ',',
    ),
    dictionary: mergedEntries(
      stored.dictionary,
      { from: from.dictionary, to: to.dictionary },
      '\n',
    ),
  }),
  async read() {
    const { filterWords, dictionary } = await readRules();
    return {
      bannedWords: filterWords.map(({ word }) => word).join(', '),
      dictionary: dictionary.map(({ key, value }) => `${key}=${value}`).join('\n'),
    };
  },
  async write({ bannedWords, dictionary }) {
    // The rules are read again just before writing, so the sync starts from what the service holds
    // now and not from what was there when the draft was loaded.
    await syncTextRules(requestJson, api('text-rules'), await readRules(), bannedWords, dictionary);
  },
});

const saving = createSlice({ busy: false });

export const isSavingRules = () => saving.get().busy;
/**
 * Either half is enough to count as unsaved, whereas areRulesLoaded needs both.
 */
export const areRulesUnsaved = () => audioRules.isUnsaved() || textRules.isEdited();
export const rulesFailure = () => audioRules.failure() || textRules.failure();
export const areRulesLoaded = () => audioRules.isLoaded() && textRules.isLoaded();

export function loadRules(): void {
  audioRules.load();
  textRules.load();
}

export function giveRulesUp(): void {
  audioRules.giveUp();
  textRules.giveUp();
}

export async function saveAudioAndTextRules(): Promise<void> {
  saving.set({ busy: true });
  try {
    // Called for its error alone. It stands before both saves, so a dictionary that cannot be
    // parsed leaves the audio rules unsent as well.
    parseReadingDictionary(textRules.shown().dictionary);
    const saveBoth = async () => {
      // An untouched half is not sent. The audio rules go first, and if they fail the text rules
      // are not tried and remain edited.
      if (audioRules.isUnsaved()) await audioRules.save();
      if (textRules.isEdited()) await textRules.save();
      // Tells a finished save from the empty result for an account that has left, which gets no
      // notice.
      return true;
    };
    const saved = await forAccount(saveBoth());
    if (saved) {
      showNotice('✅ Đã lưu mốc âm thanh và bộ lọc đang dùng trên Overlay!', 'success');
    }
  } catch (failure) {
    showNotice(messageOf(failure), 'error');
  }
  saving.set({ busy: false });
}
