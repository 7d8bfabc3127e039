/** The settings of the widgets, and their three-way merge. */
import { type Fields, own } from '../lib/read.ts';
import { layerDefaults, withDefaults } from '../widgets/layerSettings.ts';
import type { AppConfigs, StudioLayout } from './layout.ts';
import { diffAgainstBase, mergeRemoteKeepingLocal } from './merge.ts';

/** The settings of a widget; empty when there are none. */
export function configOf({ appConfigs }: Pick<StudioLayout, 'appConfigs'>, id: string): Fields {
  return own(appConfigs, id) ?? {};
}

/** The same with every default: overlays take it as a whole. */
export function completeConfigOf(layout: Pick<StudioLayout, 'appConfigs'>, id: string): Fields {
  return withDefaults(configOf(layout, id), layerDefaults(id));
}

export function mergeConfigs(remote: AppConfigs, local: AppConfigs, base: AppConfigs): AppConfigs {
  const ids = new Set([...Object.keys(remote), ...Object.keys(local)]);
  const merged = [...ids].map((id) => {
    const [theirs = {}, ours = {}, known = {}] = [remote, local, base].map((table) =>
      own(table, id),
    );
    return [id, mergeConfig(id, theirs, ours, known)] as const;
  });
  const isHeld = ([id, config]: (typeof merged)[number]) =>
    Object.keys(config).length > 0 || own(remote, id) !== undefined;
  return Object.fromEntries(merged.filter(isHeld));
}

/**
 * One widget's settings. The settings form stores every default with its first change: a default under a
 * key that the base lacks fills a gap, but is no edit.
 */
export function mergeConfig(id: string, remote: Fields, local: Fields, base: Fields): Fields {
  if (local === base) return remote;
  const changed = diffAgainstBase(local, base);
  const defaults = withDefaults(base, layerDefaults(id));
  return mergeRemoteKeepingLocal({ ...changed, ...remote }, changed, defaults);
}
