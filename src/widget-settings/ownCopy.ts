/**
 * Settings that the service keeps in a place of their own. The layout carries them too, but its saves don't reach that
 * place: what was edited here stays an edit until it is written there.
 */
import { diffAgainstBase } from '../layout/merge.ts';
import type { Fields } from '../lib/read.ts';

export interface OwnCopy {
  /** What the service holds; missing until it was read. */
  readonly known?: Fields;
  /** What was typed here since. */
  readonly edits: Fields;
}

export const UNREAD: OwnCopy = { edits: {} };

export function withEdit(copy: OwnCopy, key: string, value: unknown): OwnCopy {
  return { ...copy, edits: { ...copy.edits, [key]: value } };
}

/** What the form shows: nothing that was read lies over an edit. */
export function shownSettings({ known, edits }: OwnCopy): Fields {
  return { ...known, ...edits };
}

export function unsavedSettings({ known, edits }: OwnCopy): Fields {
  return diffAgainstBase(edits, known);
}

/**
 * What has to be written, with all that belongs to it; nothing before a good reading, or defaults would overwrite the
 * account's own. A reading just before keeps what the web has changed meanwhile.
 */
export function settingsToWrite(copy: OwnCopy): Fields | undefined {
  const isEdited = Object.keys(unsavedSettings(copy)).length > 0;
  return copy.known && isEdited ? shownSettings(copy) : undefined;
}

export function afterReading(copy: OwnCopy, known: Fields): OwnCopy {
  return { known, edits: unsavedSettings(copy) };
}

/** What was typed while the save was on its way is the next one's. */
export function afterWriting({ known, edits }: OwnCopy, written: Fields): OwnCopy {
  return { known: { ...known, ...written }, edits: diffAgainstBase(edits, written) };
}
