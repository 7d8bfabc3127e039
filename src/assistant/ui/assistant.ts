/** The assistant's settings as the user edits them: one state, wherever the panel shows. */
import { createDraft, type Draft, mergeFields } from '../../interface/ui/draft.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { createPendingEdits } from '../../interface/ui/pendingEdits.ts';
import { userAgrees } from '../../interface/ui/questions.ts';
import { accountSignal, createSlice } from '../../interface/ui/store.ts';
import { messageOf } from '../../lib/failure.ts';
import { createQueue } from '../../lib/queue.ts';
import { type Fields, isFields } from '../../lib/read.ts';
import { mergeEditedEventRules } from '../../rules/editedRules.ts';
import { readVoices } from '../../speech/voiceModelCatalog.ts';
import { type AiLogEntry, readLogs } from '../logs.ts';
import {
  type ReadCommentsSettings,
  readPersona,
  readReadingSettings,
  type TikTokAiPersona,
} from '../records.ts';
import { type AiReplyRule, DEFAULT_AI_REPLY_RULES, readReplyRules } from '../replyRules.ts';
import { type KnownVoices, NO_VOICES, readActualVoice, readChannelVoice } from '../voiceSummary.ts';
import { createServiceList, readFromService, tellService } from './service.ts';

/** A record of settings whose switches can also act at once. */
function withSwitches<T extends object>(draft: Draft<T>) {
  const lay = (record: T, fields: Partial<T>): T => ({ ...record, ...fields });
  const switching = createPendingEdits(draft.shown, lay);
  return {
    ...draft,
    shown: switching.shown,
    // Changes the draft alone. Nothing reaches the service until a save.
    set(fields: Partial<T>) {
      draft.edit((shown) => lay(shown, fields));
    },
    /** Saves these fields alone. They go back when that fails. */
    async saveNow(fields: Partial<T>) {
      // The fields are laid over `stored`, not over what is shown, so a switch doesn't send along
      // other edits that the user hasn't saved yet.
      await switching.during(fields, () => draft.save((stored) => lay(stored, fields)));
      // Reached only after the save has succeeded, as a rejection leaves at the `await`. An
      // earlier unsaved edit of the same field could otherwise still cover the value just saved.
      draft.edit((shown) => lay(shown, fields));
    },
  };
}

/** A good answer without a record is that of a new channel. Where one was read before, that one still counts. */
const recordOf = <T>(
  answered: unknown,
  read: (record: Fields) => T,
  known: T | null | undefined,
) => (isFields(answered) && Object.keys(answered).length > 0 ? read(answered) : (known ?? null));

export const reading = withSwitches(
  createDraft<ReadCommentsSettings>({
    initial: readReadingSettings({ hideBrackets: true }),
    merge: mergeFields,
    // With `settings: {}` the result is `known`, or null when nothing was read before.
    async read(known) {
      const { settings } = await readFromService('tiktok/read-comments-settings');
      return recordOf(settings, readReadingSettings, known);
    },
    write: (settings) =>
      tellService('tiktok/read-comments-settings', settings, {
        refused: 'Không lưu được cài đặt đọc bình luận',
        unreachable: 'Lỗi kết nối khi lưu đọc bình luận',
      }),
  }),
);

export const persona = withSwitches(
  createDraft<TikTokAiPersona>({
    initial: readPersona({}),
    merge: mergeFields,
    async read(known) {
      const answer = await readFromService('tiktok/persona');
      return recordOf(answer.persona, readPersona, known);
    },
    // Sends the whole record, so the three shared keys must be fresh before it goes out. The
    // refresh therefore has to end before `stored()` is read.
    async write(record) {
      // Three of its keys repeat what is read aloud. They follow what is stored of that.
      await reading.refresh();
      // Stored values, not shown ones: a save of the persona must not carry unsaved edits of the
      // reading settings to the service.
      const { enabled, cooldownSeconds, bannedWords } = reading.stored();
      const readAloud = {
        readCommentsEnabled: enabled,
        readCommentsCooldownSeconds: cooldownSeconds,
        readCommentsBannedWords: bannedWords,
      };
      // `readAloud` is spread last, so it wins over whatever the record itself holds under these
      // three keys.
      await tellService(
        'tiktok/persona',
        { ...record, ...readAloud },
        {
          refused: 'Không lưu được cài đặt TikTok AI',
          unreachable: 'Lỗi kết nối khi lưu TikTok AI',
        },
      );
    },
  }),
);

type Rules = readonly AiReplyRule[];

export const replyRules = createDraft<Rules>({
  initial: DEFAULT_AI_REPLY_RULES,
  // Applies the change between `from` and `to` to the stored rules instead of replacing them. The
  // result goes through the same reader as an answer of the service.
  merge: (stored, { from, to }) => readReplyRules(mergeEditedEventRules(stored, from, to)),
  // An empty answer gives null on the first reading. Once a list is known, even an empty one, it
  // gives `[]`, because an empty array is truthy.
  async read(known) {
    const rules = readReplyRules((await readFromService('tiktok/rules')).rules);
    // A channel without rules begins with the default ones, unless the user has just removed all.
    return rules.length > 0 || known ? rules : null;
  },
  write: (rules) =>
    tellService(
      'tiktok/rules',
      { rules },
      { refused: 'Không lưu được bộ luật AI', unreachable: 'Lỗi khi lưu bộ luật AI' },
    ),
});

const voiceList = createServiceList(NO_VOICES.voices, async () => {
  const { voices, data } = await readFromService('voices');
  // `data` counts only where `voices` is null or undefined. An empty `voices` list is kept as it
  // is.
  return readVoices(voices ?? data);
});
const channelVoice = createServiceList(NO_VOICES.channel, async () =>
  readChannelVoice(await readFromService('config')),
);
const actualVoice = createServiceList(NO_VOICES.actual, async () =>
  readActualVoice(await readFromService('tiktok/voice-info')),
);
export const logs = createServiceList<readonly AiLogEntry[]>([], async () =>
  readLogs((await readFromService('tiktok/logs')).logs),
);

/**
 * Puts together three lists that load separately. Until one of them has loaded, its part holds the
 * value from `NO_VOICES`, so a mix of known and unknown parts is normal.
 */
export const knownVoices = (): KnownVoices => ({
  voices: voiceList.value(),
  channel: channelVoice.value(),
  actual: actualVoice.value(),
});
export const voicesFailure = () => voiceList.failure();

/** What the panel is doing. */
const work = createSlice<{ readonly readings: number; readonly saving: readonly Part[] }>({
  readings: 0,
  saving: [],
});

export type Part = 'persona' | 'reading' | 'rules';

export const isReading = () => work.get().readings > 0;
export const isSaving = () => work.get().saving.length > 0;
export const isSavingPart = (part: Part) => work.get().saving.includes(part);

/** Reads everything anew. Edits stay. */
export async function loadTikTokAiSettings(): Promise<void> {
  const account = accountSignal();
  const sources = [persona, reading, replyRules, voiceList, channelVoice, actualVoice, logs];
  // A count rather than a flag, because readings can overlap: with two under way it is 2, and the
  // first to end leaves 1, so `isReading` stays true.
  work.set(({ readings }) => ({ readings: readings + 1 }));
  await Promise.all(sources.map((source) => source.load()));
  // After a change of account the count is left alone, as lowering it could disturb what is
  // counted for the next one.
  if (!account.aborted) work.set(({ readings }) => ({ readings: readings - 1 }));
}

const drafts = [persona, reading, replyRules];

/** Gives the edits up, when the user agrees, and reads everything anew. */
export async function reloadTikTokAiSettings(): Promise<void> {
  const isAgreed =
    !drafts.some((draft) => draft.isEdited()) ||
    (await userAgrees({
      text: 'Các thay đổi chưa lưu của Trợ lý TikTok AI sẽ mất, và cài đặt đang lưu trên máy chủ hiện lại.',
      yes: 'Bỏ thay đổi và nạp lại',
      danger: true,
    }));
  if (!isAgreed) return;
  // Must come before the loading, which keeps edits.
  for (const draft of drafts) draft.giveUp();
  await loadTikTokAiSettings();
}

/** The voice that speaks the assistant's answers. The service keeps it in two records. */
export const aiVoice = () => reading.shown().aiVoiceId || persona.shown().voiceId;

/**
 * Both records are set because `aiVoice` looks at `aiVoiceId` first. With `a` in both and only the
 * persona changed to `b`, it would still answer `a`.
 */
export function setAiVoice(id: string): void {
  persona.set({ voiceId: id });
  reading.set({ aiVoiceId: id });
}

const isVoiceEdited = {
  persona: () => persona.shown().voiceId !== persona.stored().voiceId,
  reading: () => reading.shown().aiVoiceId !== reading.stored().aiVoiceId,
};

/**
 * An edited voice marks both persona and reading as unsaved, since saving either one also stores
 * the voice in the other. The rules have no part in that.
 */
export function isUnsaved(part: Part): boolean {
  if (part === 'rules') return replyRules.isNew() || replyRules.isEdited();
  const draft = part === 'persona' ? persona : reading;
  return draft.isNew() || draft.isEdited() || isVoiceEdited.persona() || isVoiceEdited.reading();
}

/** The test answers by what is saved: these edits don't count yet. */
export const isAnyUnsaved = () =>
  isUnsaved('persona') || isUnsaved('reading') || isUnsaved('rules');

/**
 * Shared by all parts, because saving the persona can also write the reading settings and the
 * other way round.
 */
const inTurn = createQueue();

/** One save after the other. Answers whether it is done; what went wrong is told. */
async function saving(part: Part, save: () => Promise<unknown>, done: string): Promise<boolean> {
  const account = accountSignal();
  // Entered before its turn comes, so a save that still waits in the queue already counts as
  // saving.
  work.set((now) => ({ saving: [...now.saving, part] }));
  try {
    await inTurn(() => {
      // The account may change while the save waits. It then fails here, before anything is sent.
      account.throwIfAborted();
      return save();
    });
    account.throwIfAborted();
    showNotice(done, 'success');
    return true;
  } catch (failure) {
    if (!account.aborted) showNotice(messageOf(failure), 'error');
    return false;
  } finally {
    if (!account.aborted) {
      // Takes out one entry only. With `['reading', 'reading']` the first save to end leaves
      // `['reading']`, so the part counts as saving until the second is done.
      work.set((now) => ({ saving: now.saving.toSpliced(now.saving.indexOf(part), 1) }));
    }
  }
}

async function savePersona(): Promise<void> {
  await persona.save();
  // Asked after the first save. If the voice already matches what is stored, the second request is
  // spared.
  if (!isVoiceEdited.reading()) return;
  // Only the voice is laid over the stored record, so other edits of the reading settings stay
  // unsaved. If this save fails, the persona is stored all the same, but the whole counts as
  // failed.
  await reading.save((stored, { aiVoiceId }) => ({ ...stored, aiVoiceId }));
}

async function saveReading(): Promise<void> {
  await reading.save();
  if (!isVoiceEdited.persona()) return;
  // The mirror of `savePersona`: of the persona, the voice alone is stored here.
  await persona.save((stored, { voiceId }) => ({ ...stored, voiceId }));
}

export const saveAiPersona = () => saving('persona', savePersona, 'Đã lưu cài đặt TikTok AI!');

const READING_SAVED = 'Đã lưu cài đặt đọc bình luận & quà tặng!';
export const saveReadCommentsSettings = () => saving('reading', saveReading, READING_SAVED);

export const saveAiReplyRules = () =>
  saving('rules', () => replyRules.save(), 'Đã lưu bộ luật xử lý sự kiện AI!');

/** Reads comments aloud from now on, or no longer. */
export const switchReading = (enabled: boolean) =>
  saving('reading', () => reading.saveNow({ enabled }), READING_SAVED);

/** Leaves only the assistant's answers to be heard. */
export const applyAiOnlyPreset = () =>
  saving(
    'reading',
    async () => {
      // Reading goes first, because writing the persona copies `enabled` from what is stored here.
      // In the other order, a channel that was reading comments would get `readCommentsEnabled:
      // true` in its persona record.
      await reading.saveNow({ enabled: false, aiRepliesEnabled: true });
      await persona.saveNow({ autoReplyEnabled: true });
    },
    'Đã bật chế độ: Chỉ đọc câu trả lời của AI (tắt đọc bình luận thô)!',
  );
