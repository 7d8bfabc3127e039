/*
 * Gathers the desk's forms in one table and joins a form on request with the service's form for
 * the same widget. An id is first translated by layerIdOf, then looked up on both sides. A form
 * found on one side is returned as it stands; two are joined into a new object, and the tables
 * stay unchanged.
 */
import { own } from '../../lib/read.ts';
import { layerIdOf } from '../donateEffects.ts';
import {
  alertBoxLayer,
  countdownLayer,
  giftBarLayer,
  giftStreakLayer,
  leaderboardLayer,
} from './boardLayers.ts';
import { commentBubbleLayer, commentWallLayer, pollLayer, raffleLayer } from './chatLayers.ts';
import {
  historyDonateLayer,
  luckyWheelLayer,
  popupLayer,
  sakuraLayer,
  topDonateLayer,
  voiceDonateLayer,
} from './donateLayers.ts';
import {
  bossBattleLayer,
  giftJarLayer,
  moneyTreeLayer,
  petLayer,
  rocketLayer,
} from './giftLayers.ts';
import { donateGoalLayer, goalLayer } from './goalLayers.ts';
import type { LayerSchema } from './settingsSchema.ts';
import { timeGameLayer } from './timeGameLayer.ts';
import {
  viewerRankLayer,
  vipEntranceLayer,
  vipGiftVideoLayer,
  vipJoinEffectLayer,
  vipLevelUpLayer,
} from './vipLayers.ts';
import { WEB_WIDGET_FIELDS } from './webWidgets.ts';

/** The desk's own settings forms: every widget of the stage, and three donate effects beside it. */
export const NATIVE_LAYER_SCHEMAS = {
  popup: popupLayer,
  topDonate: topDonateLayer,
  'history-donate': historyDonateLayer,
  sakura: sakuraLayer,
  'voice-donate': voiceDonateLayer,
  'lucky-wheel': luckyWheelLayer,
  'viewer-rank': viewerRankLayer,
  'vip-join-effect': vipJoinEffectLayer,
  'donate-goal': donateGoalLayer,
  'gift-jar': giftJarLayer,
  'time-game': timeGameLayer,
  'vip-gift-video': vipGiftVideoLayer,
  'vip-entrance': vipEntranceLayer,
  'money-tree': moneyTreeLayer,
  rocket: rocketLayer,
  pet: petLayer,
  'boss-battle': bossBattleLayer,
  'comment-wall': commentWallLayer,
  'comment-bubble': commentBubbleLayer,
  goal: goalLayer,
  leaderboard: leaderboardLayer,
  'gift-bar': giftBarLayer,
  'alert-box': alertBoxLayer,
  'gift-streak': giftStreakLayer,
  poll: pollLayer,
  raffle: raffleLayer,
  countdown: countdownLayer,
  'vip-level-up': vipLevelUpLayer,
} as const satisfies Readonly<Record<string, LayerSchema>>;

/**
 * Follows the table: a new entry there widens this type by itself.
 */
export type LayerId = keyof typeof NATIVE_LAYER_SCHEMAS;

/**
 * What can be set on a layer. The desk's own form comes first and wins;
 * what the service adds to a widget follows, so that it shows here without a change to the desk.
 */
export function getNativeLayerSchema(layerOrEffectId: string): LayerSchema | null {
  const id = layerIdOf(layerOrEffectId);
  const layer: LayerSchema | undefined = own(NATIVE_LAYER_SCHEMAS, id);
  // The service may list a widget under the translated id or under the one that was asked for; the
  // translated one is tried first.
  const web = own(WEB_WIDGET_FIELDS, id) ?? own(WEB_WIDGET_FIELDS, layerOrEffectId);
  // Hands out the table's own object, not a copy, so a caller must not change it. Unknown to both
  // sides gives null.
  if (!layer || !web) return layer ?? web ?? null;

  // With desk keys a, b and service keys b, c the form gets a, b, c, and b is the desk's field.
  const known = new Set(layer.settingsFields.map(({ key }) => key));
  // Title, groups and storageKind stay the desk's, but presets are taken from the service alone,
  // even if it has none.
  return {
    ...layer,
    defaultConfig: { ...web.defaultConfig, ...layer.defaultConfig },
    settingsFields: [
      ...layer.settingsFields,
      ...web.settingsFields.filter(({ key }) => !known.has(key)),
    ],
    presets: web.presets,
  };
}
