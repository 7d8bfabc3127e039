/*
 * Turns a posted body of unknown shape into a typed save request. `readSaveRequest` reads the
 * top-level choices and leaves the items to `readItems`, which also reads `before` and each entry
 * of `tried`, so that all of them follow the same rules. The helpers at the end copy a key only
 * when its value has the right type. A malformed value therefore leaves its key absent rather than
 * undefined, and a later spread can't overwrite something with it.
 */
import { clampOr } from '../../lib/numbers.ts';
import { type Fields, fieldsOf, isFields, listOf, numberOf, textOf } from '../../lib/read.ts';
import { DONATE_SECTIONS, type DonateEffects } from '../../widgets/donateEffects.ts';
import type {
  AppConfigs,
  StageItems,
  StudioLayoutSaveRequest,
  SubItemPatch,
  SyncConflict,
  WidgetPatch,
} from '../layout.ts';

/**
 * A longer list is dropped as a whole, not cut: 200 entries are read, 201 discard nothing.
 */
const DISCARDS_ALLOWED = 200;

/** The posted edit. What is not well formed counts as not posted. */
export function readSaveRequest(value: unknown): StudioLayoutSaveRequest {
  const body = fieldsOf(value);
  const { ratio, baseRevision } = body;
  const discards = listOf(body.discardKeys);
  // Only the fields named here get through. A policy other than 'ask' becomes 'app', and a ratio
  // other than the two known ones is left out.
  return {
    resetDefaults: body.resetDefaults === true,
    ...((ratio === '9:16' || ratio === '16:9') && { ratio }),
    ...readItems(body),
    subItemsHasGjDecor: body.subItemsHasGjDecor === true,
    decorLayersAuthoritative: body.decorLayersAuthoritative === true,
    discardKeys: discards.length > DISCARDS_ALLOWED ? [] : discards.map(readConflict),
    // One that is no number names no base that the desk remembers.
    ...((baseRevision ?? null) !== null && { baseRevision: numberOf(baseRevision) }),
    ...(body.syncMode === 'save' && { syncMode: 'save' }),
    dirtyIds: listOf(body.dirtyIds).map(textOf).filter(Boolean),
    conflictPolicy: body.conflictPolicy === 'ask' ? 'ask' : 'app',
    ...(isFields(body.before) && { before: readItems(body.before) }),
    tried: listOf(body.tried).filter(isFields).map(readItems),
  };
}

/**
 * List entries that are no records are dropped; the others keep their order.
 */
export function readItems(items: Fields): StageItems {
  return {
    widgets: listOf(items.widgets).filter(isFields).map(readWidgetPatch),
    appConfigs: recordsUnder(items.appConfigs),
    donateEffects: readDonateEffects(fieldsOf(items.donateEffects)),
    subItems: listOf(items.subItems).filter(isFields).flatMap(readSubItem),
  };
}

function readWidgetPatch(patch: Fields): WidgetPatch {
  // Holds just the numbers and switches that were posted, so a patch with only `x` says nothing
  // about the size.
  return {
    id: textOf(patch.id),
    ...numbersUnder(patch, ['x', 'y', 'width', 'height']),
    ...switchesUnder(patch, ['enabled']),
  };
}

function readSubItem(entry: Fields): readonly SubItemPatch[] {
  const { subType, layerType, opacity } = entry;
  // An unknown `subType` drops the whole item, while an unknown `layerType` further down costs
  // only that key. The list of none or one is for `flatMap`.
  if (subType !== 'tg-icon' && subType !== 'gj-decor') return [];
  return [
    {
      id: textOf(entry.id),
      subType,
      ...((layerType === 'text' || layerType === 'video' || layerType === 'image') && {
        layerType,
      }),
      ...textsUnder(entry, [
        'ruleId',
        'layerId',
        'name',
        'labelText',
        'text',
        'assetUrl',
        'iconUrl',
      ]),
      ...numbersUnder(entry, ['x', 'y', 'width', 'iconSize', 'relX', 'relY', 'scale']),
      ...numbersUnder(entry, ['rotate', 'zIndex']),
      ...(Number.isFinite(numberOf(opacity)) && { opacity: clampOr(opacity, 0, 1, 1) }),
      ...switchesUnder(entry, ['enabled', 'locked', '_keepRel']),
    },
  ];
}

function readDonateEffects(effects: Fields): Partial<DonateEffects> {
  const { scale, resolutionMode } = effects;
  const sections = recordsUnder(effects);
  // The effects may hold records under other names, too; only the known sections are taken over,
  // and only when posted.
  const posted = DONATE_SECTIONS.filter((name) => Object.hasOwn(sections, name));
  return {
    ...Object.fromEntries(posted.map((name) => [name, sections[name]])),
    ...switchesUnder(effects, ['sakuraEnabled']),
    ...textsUnder(effects, ['speechTemplate']),
    ...(Number.isFinite(numberOf(scale)) && { scale: clampOr(scale, 50, 200, 100) }),
    ...((resolutionMode === 'legacy' || resolutionMode === '9:16') && { resolutionMode }),
  };
}

function readConflict(conflict: unknown): SyncConflict {
  // Entries are not filtered here as the items are: each one gives a conflict, whatever its shape.
  const { widgetId, key } = fieldsOf(conflict);
  return { widgetId: textOf(widgetId), key: textOf(key) };
}

/** The entries that are records. */
function recordsUnder(table: unknown): AppConfigs {
  // The pair is wrapped in a second array because `flatMap` takes one level away.
  const entries = Object.entries(fieldsOf(table)).flatMap(([id, record]) =>
    isFields(record) ? [[id, record] as const] : [],
  );
  return Object.fromEntries(entries);
}

/** The values that read as finite numbers. */
export function numbersUnder<Key extends string>(record: Fields, keys: readonly Key[]) {
  return held(keys, (key) => {
    const number = numberOf(record[key]);
    return Number.isFinite(number) ? number : undefined;
  });
}

function textsUnder<Key extends string>(record: Fields, keys: readonly Key[]) {
  // Nothing is converted: a number is no text here. An empty text counts as posted, so it can
  // clear a field.
  return held(keys, (key) => (typeof record[key] === 'string' ? record[key] : undefined));
}

function switchesUnder<Key extends string>(record: Fields, keys: readonly Key[]) {
  // The text 'false' is no switch and is left out; a real false is kept.
  return held(keys, (key) => (typeof record[key] === 'boolean' ? record[key] : undefined));
}

function held<Key extends string, Value extends {}>(
  keys: readonly Key[],
  read: (key: Key) => Value | undefined,
): { readonly [Held in Key]?: Value } {
  const record: { [Held in Key]?: Value } = {};
  for (const key of keys) {
    const value = read(key);
    // Compares with undefined alone, so that 0, false and an empty text are kept as posted values.
    if (value !== undefined) record[key] = value;
  }
  return record;
}
