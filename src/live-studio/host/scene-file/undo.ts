/*
 * Works out the scene file's text as it was before one recorded change, and leaves the writing to
 * the caller. Each source in the backup is first compared with the current state, and a single
 * mismatch refuses the whole undo with a 409 before an edit is collected. Changed sources then get
 * their earlier field values back, while added ones are taken out of their scene, its order and
 * the layer lists. Both kinds share one edits map, applied to the text in one go.
 */
import { type Fields, fieldsOf, isFields, listOf, own, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { getSourceEntry } from '../../sceneModel.ts';
import { sha256Hex } from '../sourceSettings.ts';
import type { AddedSource, SourceChange, StudioBackup } from './backup.ts';
import { editJson, type MemberEdits, setMember } from './jsonEdits.ts';
import { LAYERS, placeOfField, SOURCES, sourcePath } from './plans.ts';
import type { SceneFile } from './sceneFile.ts';

/** What an added source must still be like to be removed again. */
const COMPARED = [
  'name',
  'type',
  'track',
  'lock',
  'visualId',
  'visible',
  'payload',
  'clip',
  'effectiveClip',
  'transform',
  'advancedFilters',
  'alwaysTop',
  'deactiveWhenNotShow',
];

/**
 * The scene file's text without the change that the backup tells of. Refuses when somebody has changed the same things
 * since; everything else stays as it is now.
 */
export function restoreStudioBackup(file: SceneFile, backup: StudioBackup): string {
  const { state } = file;
  for (const change of backup.Sources) requireUnchanged(state, change);
  // Only the removal of added sources goes through the layer map, so an undo of mere field changes
  // doesn't ask for one.
  if (backup.AddedSources.length > 0 && !isFields(state.layerMap)) {
    throw new Refusal(409, 'Danh sách layer đã thay đổi; không xóa nhầm nguồn.');
  }
  for (const added of backup.AddedSources) requireAsAdded(state, added);

  const edits: MemberEdits = new Map();
  removeAdded(state, backup.AddedSources, edits);
  for (const { SceneId, EntryId, Fields } of backup.Sources) {
    for (const { Field, Existed, Before } of Fields) {
      const path = [...sourcePath(SceneId, EntryId), ...Field.split('.')];
      // A field that the change itself created goes away again: undefined removes the member.
      setMember(edits, path, Existed ? Before : undefined);
    }
  }
  return editJson(file.text, edits);
}

function requireUnchanged(state: Fields, { SceneId, EntryId, UrlHash, Fields }: SourceChange) {
  const source = getSourceEntry(state, SceneId, EntryId);
  if (source?.type !== 'browser') {
    throw new Refusal(409, 'Nguồn đã xóa hoặc đổi loại. Không hoàn tác nhầm nguồn.');
  }
  // The link is compared by its hash; an empty UrlHash skips this check.
  if (UrlHash && sha256Hex(textOf(fieldsOf(source.payload).url)) !== UrlHash) {
    throw new Refusal(409, 'Link nguồn đã thay đổi sau thao tác. Không hoàn tác nhầm nguồn.');
  }
  for (const { Field, After } of Fields) {
    const { holder, name } = placeOfField(source, Field);
    if (!holder || !valuesAlmostSame(own(holder, name), After)) {
      throw new Refusal(
        409,
        'Nguồn đã được chỉnh tay sau khi dùng công cụ. Hoàn tác dừng lại để giữ thay đổi mới.',
      );
    }
  }
}

function requireAsAdded(state: Fields, { SceneId, EntryId, Expected }: AddedSource): void {
  const source = getSourceEntry(state, SceneId, EntryId);
  if (!isFields(Expected) || source?.type !== 'browser' || source.id !== EntryId) {
    throw new Refusal(409, 'Nguồn vừa thêm đã xóa hoặc đổi loại; không hoàn tác nhầm.');
  }
  // A member missing on both sides counts as equal, one missing on a single side does not.
  if (!COMPARED.every((name) => valuesAlmostSame(source[name], Expected[name]))) {
    throw new Refusal(
      409,
      'Nguồn vừa thêm đã được chỉnh sửa sau đó. Hoàn tác dừng để giữ thay đổi mới.',
    );
  }
}

/** Takes the sources out of their scenes, of the order there and of every layer. */
function removeAdded(state: Fields, added: readonly AddedSource[], edits: MemberEdits): void {
  const gone = new Set<unknown>(added.map(({ EntryId }) => EntryId));
  const others = (ids: unknown) => listOf(ids).filter((id) => !gone.has(id));
  for (const { SceneId, EntryId } of added) {
    const { order } = fieldsOf(own(fieldsOf(state.sceneSource), SceneId));
    setMember(edits, sourcePath(SceneId, EntryId), undefined);
    // Computed from the untouched state without any added id, so two sources added to one scene
    // set the same list twice.
    setMember(edits, [...SOURCES, SceneId, 'order'], others(order));
  }

  for (const [orientation, groups] of Object.entries(fieldsOf(state.layerMap))) {
    const path = [...LAYERS, orientation];
    const lists = Object.entries(fieldsOf(groups)).map(
      ([group, ids]) => [group, listOf(ids), others(ids)] as const,
    );
    // An orientation goes only if the change created it and nothing else has moved in since.
    const wasMade = added.some((one) => one.CreatedOrientation && one.Orientation === orientation);
    if (wasMade && lists.every(([, , left]) => left.length === 0)) {
      setMember(edits, path, undefined);
      continue;
    }
    for (const [group, ids, left] of lists) {
      if (left.length === ids.length) continue;
      // With 'b' added, ['a', 'b'] becomes ['a'], but ['b'] loses its group altogether. Groups
      // without an added source get no edit.
      setMember(edits, [...path, group], left.length > 0 ? left : undefined);
    }
  }
}

/** LIVE Studio writes numbers back with a little less or more. */
function valuesAlmostSame(value: unknown, recorded: unknown): boolean {
  if (typeof value === 'number' && typeof recorded === 'number') {
    // The tolerance grows with the recorded number: 1080 allows 0.00108 either way, while 0.5 gets
    // the floor of 0.00001.
    return Math.abs(value - recorded) <= Math.max(0.000_01, Math.abs(recorded) * 0.000_001);
  }
  if (Array.isArray(value) && Array.isArray(recorded)) {
    return (
      value.length === recorded.length &&
      value.every((item, index) => valuesAlmostSame(item, recorded[index]))
    );
  }
  if (isFields(value) && isFields(recorded)) {
    const names = Object.keys(value);
    // Equal counts plus every name found means the same set of names; their order doesn't matter.
    return (
      names.length === Object.keys(recorded).length &&
      names.every(
        (name) => Object.hasOwn(recorded, name) && valuesAlmostSame(value[name], recorded[name]),
      )
    );
  }
  return value === recorded;
}
