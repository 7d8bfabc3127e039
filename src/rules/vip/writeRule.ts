import { valueEqual } from '../../layout/merge.ts';
import { type Fields, fieldsOf, isFields, listOf, numberOf } from '../../lib/read.ts';
import type { EventRule } from '../rule.ts';
import { changesBetween, withChanges } from '../ruleChanges.ts';
import { type CatalogGift, type FreshRule, freshRule } from './freshRule.ts';
import { copyOfRule } from './readRule.ts';
import { isForOneViewer, type VipRuleRow } from './row.ts';

export interface WriteOptions {
  /** Whose rule it is, for a row that doesn't say. */
  readonly sourceWidget?: string;
  readonly giftCatalog?: readonly CatalogGift[];
}

/**
 * The rule to store. A stored rule can hold more than its form shows: of a row that was read from one, only
 * what has changed since goes into it.
 */
export function vgvRuleFromRow(row: VipRuleRow, options: WriteOptions = {}): EventRule {
  const { _studioRule: studioRule, _originalRule: stored, _originalRow: original } = row;
  const enabled = row.enabled !== false;
  if (studioRule) return copyOfRule({ ...studioRule, enabled });

  const source = row._sourceWidget || options.sourceWidget || 'vip-gift-video';
  const next = freshRule(row, source, options.giftCatalog ?? []);
  if (!stored || !original) return next;

  const before = freshRule(original, source, options.giftCatalog ?? []);
  const [known, wanted] = [filtersOf(before), filtersOf(next)];
  const filters = {
    ...replacedFilters(source, original, row, wanted),
    ...changesBetween(known, wanted),
  };
  const trigger = withChanges(stored.trigger, before.trigger, next.trigger);
  return copyOfRule({
    ...stored,
    ...newGift(stored, original, row),
    enabled,
    trigger: withoutOldRange(trigger, known, filters),
    conditions: withFilters(stored.conditions, filters),
    actions: withActions(stored.actions, before.actions, next.actions),
  });
}

const filtersOf = ({ conditions }: FreshRule): Fields => Object.assign({}, ...conditions);

/**
 * A new audience or gift replaces the old one under every key that it can be read from: beside one of them, the
 * rule would match nobody, or still only the old viewer.
 */
function replacedFilters(
  source: string,
  before: VipRuleRow,
  row: VipRuleRow,
  wanted: Fields,
): Fields {
  const hasNewAudience = row.userType !== before.userType || row.userValue !== before.userValue;
  const keys = [
    ...(hasNewAudience ? ['usernameIn', 'topRank'] : []),
    ...(hasNewAudience && isForOneViewer(source) ? ['uniqueIdIn'] : []),
    ...(row.giftName !== before.giftName ? ['giftNameIn'] : []),
    ...(row.giftId !== before.giftId ? ['giftIdIn'] : []),
  ];
  return Object.fromEntries(keys.map((key) => [key, wanted[key]]));
}

/** Some rules name their gift beside the conditions, too. */
function newGift(stored: EventRule, before: VipRuleRow, { giftName, giftId }: VipRuleRow): Fields {
  return {
    ...(stored.giftName && giftName !== before.giftName && { giftName }),
    ...(stored.giftId && giftId !== before.giftId && { giftId }),
  };
}

/** A bound that was read from the trigger leaves it when it changes: both would have to hold. */
function withoutOldRange(trigger: unknown, known: Fields, filters: Fields): unknown {
  if (!isFields(trigger)) return trigger;
  const moved = ['minLevel', 'maxLevel'].filter(
    (key) => key in filters && known[key] !== undefined && numberOf(trigger[key]) === known[key],
  );
  return { ...trigger, ...Object.fromEntries(moved.map((key) => [key, undefined])) };
}

function withFilters(stored: unknown, filters: Fields): unknown {
  if (Object.keys(filters).length === 0) return stored;

  const others = listOf(stored).map((condition) =>
    Object.entries(fieldsOf(condition)).filter(([key]) => !(key in filters)),
  );
  const set = Object.entries(filters).filter(([, value]) => value !== undefined);
  return [...others, set].filter((keys) => keys.length > 0).map((keys) => Object.fromEntries(keys));
}

type Actions = FreshRule['actions'];

/** The effect comes first, the sentence that is read with it anywhere after it. */
function withActions(stored: unknown, before: Actions, next: Actions): unknown {
  if (valueEqual(before, next)) return stored;
  const [effect, ...others] = listOf(stored);
  if (!isFields(effect)) return next;

  const [[oldEffect, oldSpeech], [newEffect, newSpeech]] = [before, next];
  const isSameKind = oldEffect.type === newEffect.type;
  return [
    isSameKind ? withChanges(effect, oldEffect, newEffect) : newEffect,
    ...withSpeech(others, oldSpeech, newSpeech),
  ];
}

function withSpeech(
  others: readonly unknown[],
  before: Fields | undefined,
  next: Fields | undefined,
): readonly unknown[] {
  const index = others.findIndex((action) => fieldsOf(action).type === 'tts');
  if (valueEqual(before, next)) return others;
  if (index < 0) return next ? [...others, next] : others;
  return next
    ? others.with(index, withChanges(others[index], before, next))
    : others.toSpliced(index, 1);
}
