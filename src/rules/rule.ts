import type { LiveEventType } from '../live/event.ts';

export interface EventRuleTrigger {
  readonly type?: LiveEventType;
  readonly minLevel?: number;
  readonly maxLevel?: number;
  readonly levelSourceMode?: 'both' | 'tiktok_only';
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

/**
 * One rule of the account's list, which the service keeps whole: what the overlays do when a live event arrives.
 * Keys that the desk doesn't know travel along untouched.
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
  readonly giftName?: string;
  readonly giftId?: string;
  readonly [other: string]: unknown;
}
