/**
 * Three-way merges of settings: the base is what both sides last agreed on, a field where local differs from it is an
 * unsaved edit. Used by the host against the service and by the interface against the host.
 */
import { type Fields, fieldsOf, isFields, own, textOf } from '../lib/read.ts';
import {
  completeDonateEffects,
  DONATE_SECTIONS,
  type DonateEffects,
} from '../widgets/donateEffects.ts';
import type { StudioWidget } from '../widgets/widget.ts';

const GEOMETRY_KEYS = ['x', 'y', 'width', 'height', 'enabled'] as const;

export type Geometry = Pick<StudioWidget, (typeof GEOMETRY_KEYS)[number]>;

/** Equal as JSON data: the order of keys and keys without a value don't count; a missing value is not null. */
export function valueEqual(a: unknown, b: unknown): boolean {
  if (a === b || (Number.isNaN(a) && Number.isNaN(b))) return true;
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((item, index) => valueEqual(item, b[index]));
  }
  if (!isFields(a) || !isFields(b)) return false;
  const keys = new Set([...Object.keys(a), ...Object.keys(b)]);
  return [...keys].every((key) => valueEqual(own(a, key), own(b, key)));
}

/** The fields of local that are not the base's; all of them without a base. */
export function diffAgainstBase(local: unknown, base: unknown): Fields {
  const known = isFields(base) ? base : {};
  const edited = Object.entries(fieldsOf(local)).filter(
    ([key, value]) => value !== undefined && !valueEqual(value, own(known, key)),
  );
  return Object.fromEntries(edited);
}

/** The remote record with the unsaved local fields laid over it. Without a base the remote record stands. */
export function mergeRemoteKeepingLocal(remote: unknown, local: unknown, base: unknown): Fields {
  const current = fieldsOf(remote);
  if (!isFields(base)) return { ...current };

  const edited = Object.entries(diffAgainstBase(local, base)).map(([key, value]) => [
    key,
    mergeEdited(own(current, key), value, own(base, key)),
  ]);
  return { ...current, ...Object.fromEntries(edited) };
}

/** The edited value; of lists whose entries have ids, each side keeps what it did to single entries. */
function mergeEdited(remote: unknown, local: unknown, base: unknown): unknown {
  const [theirs, ours, before] = [tableOf(remote ?? []), tableOf(local), tableOf(base ?? [])];
  if (!theirs || !ours || !before) return local;

  const isReordered = !valueEqual([...theirs.keys()], [...before.keys()]);
  const ids = isReordered ? new Set([...theirs.keys(), ...ours.keys()]) : ours.keys();
  return [...ids].flatMap((id) => mergeEntry(theirs.get(id), ours.get(id), before.get(id)) ?? []);
}

/** Nothing when the entry was removed, unless the desk has edited what the other side removed. */
function mergeEntry(
  remote: Fields | undefined,
  local: Fields | undefined,
  base: Fields | undefined,
): Fields | undefined {
  if (valueEqual(local, base)) return remote;
  if (!local || !remote) return local;

  const keys = [...new Set([...Object.keys(remote), ...Object.keys(local)])];
  const merged = keys.map((key) => {
    const isEdited = !valueEqual(own(local, key), base && own(base, key));
    return [key, own(isEdited ? local : remote, key)] as const;
  });
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined));
}

/** The entries of a list by their ids; nothing when one has none, or shares it. */
export function tableOf(list: unknown): ReadonlyMap<string, Fields> | undefined {
  if (!Array.isArray(list)) return;

  const table = new Map(list.filter(isFields).map((entry) => [textOf(entry.id), entry]));
  return table.size === list.length && !table.has('') ? table : undefined;
}

/** Place, size and switch: the fields that the record holds. */
export function pickGeometry(widget: object | null | undefined): Partial<Geometry> {
  const record = fieldsOf(widget);
  const held = GEOMETRY_KEYS.filter((key) => record[key] !== undefined);
  return Object.fromEntries(held.map((key) => [key, record[key]]));
}

/** The single values and each section of the donate effects, merged by themselves. */
export function mergeDonateEffectsKeepingLocal(
  remote: DonateEffects,
  local: DonateEffects,
  base: DonateEffects,
): DonateEffects {
  const sections = DONATE_SECTIONS.map((name) => [
    name,
    mergeRemoteKeepingLocal(remote[name], local[name], base[name]),
  ]);
  const merged = mergeRemoteKeepingLocal(remote, local, base);
  return completeDonateEffects({ ...merged, ...Object.fromEntries(sections) });
}
