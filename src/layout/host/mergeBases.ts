/*
 * Keeps the desk's unsaved edits apart from what the service holds, by comparing both with the
 * base, the state last known to be common. One function carries those edits over to newly read
 * content; the other moves the base forward after a save, so that saved items no longer count as
 * edits. Both return new snapshots and leave their arguments unchanged.
 */
import { own } from '../../lib/read.ts';
import { DONATE_SECTIONS } from '../../widgets/donateEffects.ts';
import { layerSettings } from '../../widgets/layerSettings.ts';
import { mergeConfigs } from '../configs.ts';
import { keepUnsavedTimeGameIcons } from '../giftIcons.ts';
import { mergeDonateEffectsKeepingLocal, mergeRemoteKeepingLocal } from '../merge.ts';
import type { DirtyItems } from './dirtyItems.ts';
import type { RemoteBaseSnapshot } from './remoteBase.ts';

/** What the service holds, with the edits that the desk made since the base. Without a base there are none. */
export function mergeBases(
  remote: RemoteBaseSnapshot,
  local: RemoteBaseSnapshot,
  base: RemoteBaseSnapshot | undefined,
): RemoteBaseSnapshot {
  if (!base) return remote;
  // The ids come from the remote side, so a widget that only the desk has is not in the result.
  const widgets = Object.entries(remote.widgets).map(([id, place]) => [
    id,
    mergeRemoteKeepingLocal(place, own(local.widgets, id), own(base.widgets, id)),
  ]);
  return {
    ratio: remote.ratio,
    widgets: Object.fromEntries(widgets),
    appConfigs: mergeConfigs(remote.appConfigs, local.appConfigs, base.appConfigs),
    donateEffects: mergeDonateEffectsKeepingLocal(
      remote.donateEffects,
      local.donateEffects,
      base.donateEffects,
    ),
    timeGameRules: keepUnsavedTimeGameIcons(
      remote.timeGameRules,
      local.timeGameRules,
      base.timeGameRules,
      layerSettings('time-game', base),
    ),
  };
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
  // Whatever was not saved keeps its old base value. If goal goes from x 10 to 20 and is saved,
  // its base becomes 20; a rocket moved but not saved keeps its old base and still shows as
  // edited. The gift icons' rules move as a whole or not at all.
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
