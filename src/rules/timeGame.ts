import type { Fields } from '../lib/read.ts';
import { type EventRule, entriesOf, type KeyedRule, keyedRules, ownerOf } from './rule.ts';

/** Whether the action turns the clock of the time game. */
export function isTimeGameAction(action: Fields | null | undefined): boolean {
  return action?.type === 'time_game_delta' || action?.type === 'time_game_end';
}

/** The action that turns the clock; the oldest rules have none and keep its fields themselves. */
export function clockActionOf(rule: EventRule): Fields {
  return entriesOf(rule.actions).find(isTimeGameAction) ?? rule;
}

/** The rules that turn the clock, whoever owns them, under their keys in the whole list. */
export function clockRules(rules: readonly EventRule[]): readonly KeyedRule[] {
  return keyedRules(rules).filter(
    ([, rule]) => ownerOf(rule) === 'time-game' || entriesOf(rule.actions).some(isTimeGameAction),
  );
}
