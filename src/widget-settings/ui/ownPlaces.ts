/** The settings that the service keeps in routes of their own, beside the layout. */
import { tenantPathPrefix } from '../../interface/ui/desk.ts';
import { writeEventRules } from '../../interface/ui/eventRules.ts';
import { requestJson, serviceApi } from '../../interface/ui/request.ts';
import { stage } from '../../interface/ui/stage.ts';
import type { Fields } from '../../lib/read.ts';
import { mergeNativeLevelUpRules } from '../../rules/levelUp.ts';
import type { EventRule } from '../../rules/rule.ts';
import { layerDefaults, layerSettings } from '../../widgets/layerSettings.ts';
import {
  luckyConfig,
  luckySettings,
  viewerRankConfig,
  viewerRankSettings,
} from '../serviceSettings.ts';
import { createServiceCopy, type ServiceCopy } from './serviceCopy.ts';
import { vipEditors } from './vip/vipEditor.ts';

/**
 * The tenant's prefix is asked for at each request, not kept from when the module was loaded.
 */
const api = (path: string) => `${tenantPathPrefix()}/api/${path}`;

/**
 * A reply without success becomes an error, with the service's own sentence if it sent one. That
 * keeps a refusal from being converted into settings by the copies below.
 */
async function read(path: string): Promise<Fields> {
  const reply = await serviceApi(api(path));
  if (!reply.success) throw new Error(reply.error || 'Máy chủ chưa trả lời.');
  return reply;
}

const luckyWheel = createServiceCopy({
  keys: ['donateAmounts', 'spinDurationMs', 'soundEnabled', 'animationEnabled'],
  // The reply is converted to the layer's settings here, and luckyConfig converts them back for
  // the write. A key added to one direction needs its counterpart in the other.
  read: async () => luckySettings(await read('config')),
  write: (settings) => requestJson(api('saveConfig'), 'POST', luckyConfig(settings)),
});

const viewerRank = createServiceCopy({
  keys: ['headerTitle', 'commentsEnabled', 'entranceEnabled', 'topAvatarsEnabled'],
  read: async () => viewerRankSettings(await read('tiktok/viewer-ranks')),
  write: (settings) =>
    requestJson(api('tiktok/viewer-ranks/config'), 'POST', viewerRankConfig(settings)),
});

/** They make two event rules. What stands there is what was written last, whatever the stage has saved since. */
const levelUp = createServiceCopy({
  keys: Object.keys(layerDefaults('vip-level-up')),
  followsStage: true,
  // What is already known wins over the stage. Only the first reading, with nothing known yet,
  // takes the saved settings, and not the layout, where unsaved edits would pass for stored ones.
  read: async (known) => known ?? layerSettings('vip-level-up', stage.get().saved),
  async write(settings, known) {
    let before: readonly EventRule[] = [];
    const written = await writeEventRules((rules) => {
      // Keeps the rules the merge started from, because follow needs them beside the written ones.
      // Were the callback run more than once, the last run's rules would count.
      before = rules;
      const widget = stage.get().layout.widgets.find(({ id }) => id === 'vip-level-up');
      // The merge gets the previously known settings as well as the new ones. The widget may be
      // undefined when the layout has none with this id.
      return mergeNativeLevelUpRules(rules, settings, widget, known);
    });
    // Without a written result the editor isn't told of any change.
    if (written) vipEditors['vip-level-up'].follow(before, written);
  },
});

const OWN_PLACES: ReadonlyMap<string, ServiceCopy> = new Map([
  ['lucky-wheel', luckyWheel],
  ['viewer-rank', viewerRank],
  ['vip-level-up', levelUp],
]);

/**
 * Gives undefined for a layer that has no place of its own here.
 */
export const ownPlaceOf = (layerId: string) => OWN_PLACES.get(layerId);
