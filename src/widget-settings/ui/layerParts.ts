/** What the layers have beside the fields of their schemas. */
import type { LayerParts } from './parts.ts';
import { timeGame } from './time-game/timeGame.ts';
import { vipGiftVideo, vipJoinEffect, vipLevelUp } from './vip/vip.tsx';

const PARTS: Readonly<Record<string, LayerParts>> = {
  'time-game': timeGame,
  'vip-gift-video': vipGiftVideo,
  'vip-join-effect': vipJoinEffect,
  'vip-level-up': vipLevelUp,
};

export const partsOf = (layerId: string): LayerParts => PARTS[layerId] ?? {};
