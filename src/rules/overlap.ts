/*
 * Decides whether a matched rule keeps silent because another one acts. For three widgets the
 * owner alone settles it. Rules of other owners are reduced to the viewers and the gift they are
 * for, and then compared field by field.
 */
import { plain } from './matching.ts';
import { type EventRule, entriesOf, firstListed, ownerOf } from './rule.ts';

/** Whom and which gift a rule is for. Empty fields stand for everything. */
interface GiftRuleFields {
  /** "any", "specific", or "top3" and the like. */
  readonly userType: string;
  readonly userValues: readonly string[];
  readonly giftName: string;
  readonly giftId: string;
}

/**
 * Rules of two different widgets in this list never cover each other.
 */
const ONE_EFFECT_AT_A_TIME = ['vip-gift-video', 'vip-join-effect', 'vip-level-up'];

/** Whether a rule stays silent beside one that acts: both have matched the same event. */
export function isCoveredBy(rule: EventRule, acting: EventRule): boolean {
  const owner = ownerOf(rule);
  return ONE_EFFECT_AT_A_TIME.includes(owner)
    ? owner === ownerOf(acting)
    : rulesOverlap(rule, acting);
}

function rulesOverlap(a: EventRule, b: EventRule): boolean {
  const type = a.trigger?.type ?? '';
  // Two rules without a trigger type count as having the same one.
  if (ownerOf(a) !== ownerOf(b) || type !== (b.trigger?.type ?? '')) return false;
  if (type === 'like') return true;

  const [fieldsOfA, fieldsOfB] = [extractGiftRuleFields(a), extractGiftRuleFields(b)];
  if (!usersOverlap(fieldsOfA, fieldsOfB)) return false;

  // Gift fields play no part for these types: two join rules for the same viewer overlap whatever
  // gifts they list.
  const isAboutViewer = ['join', 'gifter_level_up', 'team_level_up'].includes(type);
  return (
    isAboutViewer ||
    (fieldOverlap(fieldsOfA.giftName, fieldsOfB.giftName) &&
      fieldOverlap(fieldsOfA.giftId, fieldsOfB.giftId))
  );
}

/**
 * A topRank wins over a list of names, so a rule with 3 and names becomes top3 and still keeps the
 * names. A topRank of 0 counts as none.
 */
function extractGiftRuleFields(rule: EventRule): GiftRuleFields {
  const conditions = entriesOf(rule.conditions);
  const topRank = conditions.find((condition) => condition?.topRank)?.topRank;
  const users = conditions.find((condition) => Array.isArray(condition?.usernameIn));
  return {
    userType: topRank ? `top${topRank}` : users ? 'specific' : 'any',
    userValues: entriesOf(users?.usernameIn).map(plain),
    giftName: plain(firstListed(rule, 'giftNameIn')),
    giftId: firstListed(rule, 'giftIdIn'),
  };
}

function usersOverlap(a: GiftRuleFields, b: GiftRuleFields): boolean {
  // Types other than any must be equal: top3 overlaps with top3, not with specific. Within one
  // type, a side without names takes in all the other's.
  if (a.userType === 'any' || b.userType === 'any') return true;
  if (a.userType !== b.userType) return false;
  if (a.userValues.length === 0 || b.userValues.length === 0) return true;
  return a.userValues.some((value) => b.userValues.includes(value));
}

function fieldOverlap(a: string, b: string): boolean {
  return !a || !b || a === b;
}
