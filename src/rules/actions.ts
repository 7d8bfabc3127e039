import { clampOr } from '../lib/numbers.ts';
import { fieldsOf, numberOf, textOf } from '../lib/read.ts';
import { pickEffect } from './effectChoice.ts';
import type { RuleEvent } from './matching.ts';
import { type EventRule, type EventRuleAction, ownerOf } from './rule.ts';

/** Where an action stands: the event, the rule with its position in the list, the index in the rule. */
export interface ActionPlace {
  readonly event: RuleEvent;
  readonly rule: EventRule;
  readonly position: number;
  readonly index: number;
}

const VIP_WIDGETS = ['vip-gift-video', 'vip-join-effect', 'vip-level-up'];

/** Rules that the service's effect studio made; their effects may speak. */
const SPEAKING_MODULES: ReadonlyMap<string, string> = new Map([
  ['module_26_gift_vip_video', 'vip-gift-video'],
  ['module_27_room_entry', 'vip-join-effect'],
]);

const SPOKEN_LENGTH = 300;
const DAY_IN_SECONDS = 86_400;

/** The action as the event asks for it, with the sentence that its effect speaks; nothing without an effect to play. */
export function performAction(
  action: EventRuleAction,
  place: ActionPlace,
): readonly EventRuleAction[] {
  const { event, rule, index } = place;
  const eventId = event.id || event.eventId;
  const chosen = pickEffect(action, eventId ? `${eventId}:${rule.id}:${index}` : '');
  if (!chosen) return [];

  const isVip = VIP_WIDGETS.includes(ownerOf(rule));
  const timed = countTime(chosen, place);
  const performed = isVip ? dressVipAction(timed, place) : timed;
  const sentence = spokenSentence(performed, rule);
  return sentence ? [performed, sentence] : [performed];
}

function countTime(action: EventRuleAction, { event, rule, position, index }: ActionPlace) {
  if (action.type !== 'time_game_delta' && action.type !== 'time_game_end') return action;

  const timeGameActionKey = `${textOf(rule.id) || position}:${index}`;
  if (action.type === 'time_game_end') return { ...action, timeGameActionKey };
  return { ...action, ...secondsFor(action, event), timeGameActionKey };
}

/** A time per diamond counts before a time per gift; events that are no gift have no diamonds. */
function secondsFor(action: EventRuleAction, { type, payload }: RuleEvent) {
  const isGift = type === 'gift';
  const count = isGift ? Math.max(1, numberOf(payload?.giftCount) || 1) : 1;
  const value = isGift ? numberOf(payload?.giftValue) || 0 : 0;
  const perDiamond = numberOf(action.secondsPerDiamond) || 0;

  if (perDiamond > 0) return { seconds: perDiamond * value * count };
  return count > 1 ? { seconds: (numberOf(action.seconds) || 0) * count } : {};
}

/** Names the owner and settles the wait before the action may play again: each event type has its own field. */
function dressVipAction(action: EventRuleAction, { event, rule }: ActionPlace): EventRuleAction {
  const owned = {
    ...action,
    sourceWidget: rule.sourceWidget,
    ruleId: textOf(action.ruleId) || rule.id,
  };
  const noOtherCooldown = {
    cooldownSeconds: 0,
    ...(action.type === 'sound' && { cooldownMs: 0 }),
  };

  if (event.type === 'join') {
    const older = numberOf(action.cooldownSeconds) || numberOf(action.cooldownMs) / 1000;
    return {
      ...owned,
      ...noOtherCooldown,
      joinCooldownSeconds: wholeSeconds(action.joinCooldownSeconds ?? older),
    };
  }

  if (event.type === 'gifter_level_up' || event.type === 'team_level_up') {
    const { level, previousLevel, levelSource } = event.payload ?? {};
    const inMs = action.cooldownMs ?? undefined;
    const older = action.cooldownSeconds ?? (inMs === undefined ? inMs : numberOf(inMs) / 1000);
    return {
      ...owned,
      ...noOtherCooldown,
      levelUpCooldownSeconds: wholeSeconds(
        action.levelUpCooldownSeconds ?? older ?? rule.cooldownSec,
      ),
      levelType: event.type === 'team_level_up' ? 'team' : 'gifter',
      level: numberOf(level) || null,
      previousLevel: numberOf(previousLevel) || null,
      levelSource: levelSource || 'tiktok',
    };
  }
  return owned;
}

function wholeSeconds(value: unknown): number {
  return Math.floor(clampOr(value, 0, DAY_IN_SECONDS, 0));
}

function spokenSentence(action: EventRuleAction, rule: EventRule): EventRuleAction | undefined {
  const speaker = SPEAKING_MODULES.get(textOf(rule.effectStudioModule));
  if (!speaker || action.sourceWidget !== speaker || action.type !== 'play_video') return;

  const speech = fieldsOf(fieldsOf(fieldsOf(action.effectManifest).audio).tts);
  const text = speech.enabled === true ? textOf(speech.text).trim().slice(0, SPOKEN_LENGTH) : '';
  if (!text) return;

  return {
    type: 'tts',
    text,
    sourceWidget: action.sourceWidget,
    ruleId: textOf(action.ruleId) || rule.id,
    joinCooldownSeconds: action.joinCooldownSeconds ?? 0,
  };
}
