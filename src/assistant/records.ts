/** What the service stores of the assistant: who it is, and what is read aloud. */
import { type Fields, own, textOf } from '../lib/read.ts';
import { readLike, type ValueLike } from '../widgets/schemas/readSetting.ts';
import { READ_COMMENTS_DEFAULTS, TIKTOK_AI_DEFAULTS } from './defaults.ts';

type RecordLike<Defaults> = { readonly [Key in keyof Defaults]: ValueLike<Defaults[Key]> };

export type TikTokAiPersona = RecordLike<typeof TIKTOK_AI_DEFAULTS>;

export interface ReadCommentsSettings extends RecordLike<typeof READ_COMMENTS_DEFAULTS> {
  readonly bannedWords: readonly string[];
}

/** Every key of the defaults, and nothing else. What is missing or unreadable is the default. */
function readRecord<Defaults extends Fields>(
  defaults: Defaults,
  stored: (key: string) => unknown,
): RecordLike<Defaults>;
function readRecord(defaults: Fields, stored: (key: string) => unknown): Fields {
  const entries = Object.entries(defaults);
  return Object.fromEntries(
    entries.map(([key, otherwise]) => [key, readLike(otherwise, stored(key))]),
  );
}

export const snakeCase = (key: string) =>
  key.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

/** The service answers in snake case and takes the other one. */
export function readPersona(stored: Fields): TikTokAiPersona {
  return readRecord(TIKTOK_AI_DEFAULTS, (key) => own(stored, snakeCase(key)) ?? own(stored, key));
}

export function readReadingSettings(stored: Fields): ReadCommentsSettings {
  const settings = readRecord(READ_COMMENTS_DEFAULTS, (key) => own(stored, key));
  return {
    ...settings,
    bannedWords: settings.bannedWords.map(textOf),
    template: settings.template || READ_COMMENTS_DEFAULTS.template,
    giftsTemplate: settings.giftsTemplate || READ_COMMENTS_DEFAULTS.giftsTemplate,
    // Missing means off, whatever a new channel begins with.
    hideBrackets: Boolean(stored.hideBrackets),
  };
}

/** Words as they are typed: between commas. */
export function parseWords(text: string): readonly string[] {
  return text
    .split(',')
    .map((word) => word.trim())
    .filter(Boolean);
}
