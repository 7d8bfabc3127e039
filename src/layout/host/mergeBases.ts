import { type Fields, own } from '../../lib/read.ts';
import { completeDonateEffects, DONATE_SECTIONS } from '../../widgets/donateEffects.ts';
import { keepUnsavedTimeGameIcons } from '../giftIcons.ts';
import type { AppConfigs } from '../layout.ts';
import {
  diffAgainstBase,
  mergeDonateEffectsKeepingLocal,
  mergeRemoteKeepingLocal,
} from '../merge.ts';
import { configOf } from '../subItems.ts';
import type { DirtyItems } from './dirtyItems.ts';
import { layerDefaults, withDefaults } from './layerDefaults.ts';
import type { RemoteBaseSnapshot } from './remoteBase.ts';

/** What the service holds, with the edits that the desk made since the base. Without a base there are none. */
export function mergeBases(
  remote: RemoteBaseSnapshot,
  local: RemoteBaseSnapshot,
  base: RemoteBaseSnapshot | undefined,
): RemoteBaseSnapshot {
  if (!base) return remote;
  const widgets = Object.entries(remote.widgets).map(([id, place]) => [
    id,
    mergeRemoteKeepingLocal(place, own(local.widgets, id), own(base.widgets, id)),
  ]);
  return {
    ratio: remote.ratio,
    widgets: Object.fromEntries(widgets),
    appConfigs: mergeConfigs(remote.appConfigs, local.appConfigs, base.appConfigs),
    donateEffects: completeDonateEffects(
      mergeDonateEffectsKeepingLocal(remote.donateEffects, local.donateEffects, base.donateEffects),
    ),
    timeGameRules: keepUnsavedTimeGameIcons(
      remote.timeGameRules,
      local.timeGameRules,
      base.timeGameRules,
      configOf(base, 'time-game'),
    ),
  };
}

function mergeConfigs(remote: AppConfigs, local: AppConfigs, base: AppConfigs): AppConfigs {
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

/** The base with the saved items as the desk has them. */
export function withSaved(
  base: RemoteBaseSnapshot,
  local: RemoteBaseSnapshot,
  { widgets, sections, giftIcons }: DirtyItems,
): RemoteBaseSnapshot {
  const saved = <Value>(from: Readonly<Record<string, Value>>) =>
    Object.fromEntries(Object.entries(from).filter(([id]) => widgets.has(id)));
  const savedSections = DONATE_SECTIONS.filter((name) => sections.has(name));
  const { sakuraEnabled, speechTemplate } = local.donateEffects;
  return {
    ...base,
    widgets: { ...base.widgets, ...saved(local.widgets) },
    appConfigs: { ...base.appConfigs, ...saved(local.appConfigs) },
    donateEffects: {
      ...base.donateEffects,
      ...Object.fromEntries(savedSections.map((name) => [name, local.donateEffects[name]])),
      ...(sections.has('sakura') && { sakuraEnabled }),
      ...(sections.has('voiceDonate') && { speechTemplate }),
    },
    timeGameRules: giftIcons ? local.timeGameRules : base.timeGameRules,
  };
}
