import { type Fields, textOf } from '../lib/read.ts';
import type { LiveEventType } from '../live/event.ts';

export interface EventRuleTrigger {
  readonly type?: LiveEventType;
  readonly minLevel?: number;
  readonly maxLevel?: number;
  /** "both" or "tiktok_only". */
  readonly levelSourceMode?: string;
  readonly [other: string]: unknown;
}

/** Every key that is present must hold. */
export interface EventRuleCondition {
  readonly textIncludes?: string;
  readonly minCount?: number;
  readonly minGiftValue?: number;
  readonly minGiftCount?: number;
  readonly minTotalLikeCount?: number;
  readonly levelSourceMode?: 'both' | 'tiktok_only';
  readonly minTeamMemberLevel?: number;
  readonly maxTeamMemberLevel?: number;
  readonly minGifterLevel?: number;
  readonly maxGifterLevel?: number;
  readonly minLevel?: number;
  readonly maxLevel?: number;
  readonly requireGuardian?: boolean;
  /** Read by the local playback alone, before it asks the engine. */
  readonly requireModerator?: boolean;
  readonly usernameIn?: readonly string[];
  readonly uniqueIdIn?: readonly string[];
  readonly giftNameIn?: readonly string[];
  readonly giftIdIn?: readonly string[];
  readonly topRank?: number;
  readonly [other: string]: unknown;
}

/** The fields depend on the type; editors and the service add their own. */
export interface EventRuleAction {
  readonly type?: string;
  readonly [field: string]: unknown;
}

/** One of several effects that an action may play. */
export interface EffectChoice {
  readonly effectId?: string;
  readonly effectProjectId: string;
  readonly effectVersionId: string;
  readonly effectManifest: Fields;
}

/**
 * One rule of the account's list, which the service keeps whole: what the overlays do when a live event arrives.
 * Keys that the desk doesn't know travel along untouched. The service may hold anything under the known ones,
 * so whoever acts on a rule reads its fields with care.
 */
export interface EventRule {
  readonly id?: string;
  readonly name?: string;
  readonly enabled?: boolean;
  readonly sourceWidget?: string;
  readonly cooldownSec?: number;
  readonly trigger?: EventRuleTrigger;
  readonly conditions?: readonly EventRuleCondition[];
  readonly actions?: readonly EventRuleAction[];
  readonly effectStudioModule?: string;
  readonly giftName?: string;
  readonly giftId?: string;
  readonly [other: string]: unknown;
}

/** The list itself, also when the service sent something else in its place. */
export function entriesOf<Entry>(list: readonly Entry[] | undefined): readonly Entry[] {
  return Array.isArray(list) ? list : [];
}

/** The widget that owns the rule; empty when it names none. */
export function ownerOf(rule: EventRule): string {
  return textOf(rule.sourceWidget);
}

/** The first name or id that the rule's conditions list under the key; empty without one. */
export function firstListed(
  rule: EventRule,
  key: 'giftNameIn' | 'giftIdIn' | 'usernameIn' | 'uniqueIdIn',
): string {
  const lists = entriesOf(rule.conditions).map((condition) => entriesOf(condition?.[key]));
  return textOf(lists.find((list) => list.length > 0)?.[0]).trim();
}

export type KeyedRule = readonly [key: string, rule: EventRule];

/**
 * The rules, each under a name of its own in the list: its id, or for the oldest ones, which have none, a place among
 * their like. That stays the same when other rules come and go.
 */
export function keyedRules(rules: readonly EventRule[]): readonly KeyedRule[] {
  const taken = new Set<string>();
  let nameless = 0;
  return rules.map((rule) => {
    let key = textOf(rule.id || '') || `rule-${nameless++}`;
    while (taken.has(key)) key += '+';
    taken.add(key);
    return [key, rule];
  });
}
