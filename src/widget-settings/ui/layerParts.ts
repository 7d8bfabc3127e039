/** What the layers have beside the fields of their schemas. */
import { giftBar } from './boxes/giftBar.tsx';
import { giftJar } from './boxes/giftJar.tsx';
import { donateGoal, goal } from './boxes/goal.tsx';
import { leaderboard } from './boxes/leaderboard.tsx';
import { luckyWheel } from './boxes/luckyWheel.tsx';
import { moneyTree } from './boxes/moneyTree.tsx';
import { poll } from './boxes/poll.tsx';
import { HistorySketch, PopupSketch, SakuraSketch, TopDonateSketch } from './donate/sketches.tsx';
import type { LayerParts } from './parts.ts';
import { rocket } from './rocket/rocket.tsx';
import { timeGame } from './time-game/timeGame.ts';
import { vipGiftVideo, vipJoinEffect, vipLevelUp } from './vip/vip.tsx';
import { donateVoice } from './voice/voice.tsx';

/**
 * Keys are layer ids, so a shorthand entry such as `poll` works only while the import has the same
 * name as its layer. 'popup' and 'voice-donate' spread the same donateVoice into new objects,
 * which adds the sketch to each without changing the shared one.
 */
const PARTS: Readonly<Record<string, LayerParts>> = {
  'donate-goal': donateGoal,
  'gift-bar': giftBar,
  'gift-jar': giftJar,
  goal,
  'history-donate': { Sketch: HistorySketch },
  leaderboard,
  'lucky-wheel': luckyWheel,
  'money-tree': moneyTree,
  poll,
  popup: { ...donateVoice, Sketch: PopupSketch },
  rocket,
  sakura: { Sketch: SakuraSketch },
  'time-game': timeGame,
  topDonate: { Sketch: TopDonateSketch },
  'vip-gift-video': vipGiftVideo,
  'vip-join-effect': vipJoinEffect,
  'vip-level-up': vipLevelUp,
  'voice-donate': { ...donateVoice, Sketch: PopupSketch },
};

/**
 * A layer without an entry gets an empty object, so callers can take it apart at once: panelGroups
 * then falls back to an empty list of boxes.
 */
export const partsOf = (layerId: string): LayerParts => PARTS[layerId] ?? {};
