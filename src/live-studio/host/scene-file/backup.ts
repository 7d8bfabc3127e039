import { type Fields, fieldsOf, isFields, listOf, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { SourcePlace } from '../sourceSettings.ts';

/** One member of a source, by its name or "record.name". */
export interface FieldChange {
  readonly Field: string;
  readonly Existed: boolean;
  readonly Before?: unknown;
  readonly After: unknown;
}

export interface SourceChange extends SourcePlace {
  /** Of the link that the change has left. */
  readonly UrlHash: string;
  readonly Fields: readonly FieldChange[];
}

export interface AddedSource extends SourcePlace {
  readonly Orientation: string;
  /** The scene file had no layers of this orientation before. */
  readonly CreatedOrientation: boolean;
  /** The source as it was written. */
  readonly Expected: unknown;
}

/** What a change of the scene file takes to be undone. It holds whole links: nobody stores it in the clear. */
export interface StudioBackup {
  readonly Kind: string;
  readonly ConfigPath: string;
  readonly CreatedUtc: string;
  readonly BeforeSettings: unknown;
  readonly Sources: readonly SourceChange[];
  readonly AddedSources: readonly AddedSource[];
}

const KIND = 'Quorvela-StudioTool-v2';
/** The older ones hold no added sources. */
const KNOWN_KINDS = [KIND, 'Quorvela-StudioTool-v1'];

type Changes = Partial<Pick<StudioBackup, 'Sources' | 'AddedSources'>>;

export function createStudioBackup(
  ConfigPath: string,
  BeforeSettings: unknown,
  { Sources = [], AddedSources = [] }: Changes,
): StudioBackup {
  const CreatedUtc = new Date().toISOString();
  return { Kind: KIND, ConfigPath, CreatedUtc, BeforeSettings, Sources, AddedSources };
}

/** Refuses what is no backup. */
export function readStudioBackup(value: unknown): StudioBackup {
  const stored = fieldsOf(value);
  const Kind = textOf(stored.Kind);
  if (!KNOWN_KINDS.includes(Kind)) throw new Refusal(400, 'Bản sao lưu không hợp lệ.');
  return {
    Kind,
    ConfigPath: textOf(stored.ConfigPath),
    CreatedUtc: textOf(stored.CreatedUtc),
    BeforeSettings: isFields(stored.BeforeSettings) ? stored.BeforeSettings : undefined,
    Sources: listOf(stored.Sources).map(fieldsOf).map(readChange),
    AddedSources: listOf(stored.AddedSources).map(fieldsOf).map(readAdded),
  };
}

const placeOf = ({ SceneId, EntryId }: Fields) => ({
  SceneId: textOf(SceneId),
  EntryId: textOf(EntryId),
});

const readChange = (change: Fields): SourceChange => ({
  ...placeOf(change),
  UrlHash: textOf(change.UrlHash),
  Fields: listOf(change.Fields)
    .map(fieldsOf)
    .map(({ Field, Existed, Before, After }) => ({
      Field: textOf(Field),
      Existed: Existed === true,
      Before,
      After,
    })),
});

const readAdded = (added: Fields): AddedSource => ({
  ...placeOf(added),
  Orientation: textOf(added.Orientation),
  CreatedOrientation: added.CreatedOrientation === true,
  Expected: added.Expected,
});
