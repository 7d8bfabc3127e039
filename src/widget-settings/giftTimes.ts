/** What each gift does to the clock of the time game: rows of the form, and the rules behind them. */
import { countOr } from '../lib/otherwise.ts';
import { type Fields, finiteNumberOf } from '../lib/read.ts';
import { type EventRule, type EventRuleAction, entriesOf, keyedRules } from '../rules/rule.ts';
import { clockActionOf, isTimeGameAction } from '../rules/timeGame.ts';

/** The inputs for the next rule, as they are typed. */
export interface NewGiftTime {
  readonly giftName: string;
  readonly giftId: string;
  readonly seconds: number | string;
}

const ROSE = { giftName: 'Rose', giftId: '5655' };

export const FIRST_GIFT_TIME: NewGiftTime = { ...ROSE, seconds: 60 };

/** Another gift has another id: with the one that stood there, the rule would never match. */
export function renamedGift(input: NewGiftTime, giftName: string): NewGiftTime {
  const keepsId = giftName === input.giftName || input.giftId !== ROSE.giftId;
  return { ...input, giftName, giftId: keepsId ? input.giftId : '' };
}

/** A rule for one gift. Without a name and an id it is for a rose, not for every gift. */
export function giftTimeRule(input: NewGiftTime, now: number): EventRule {
  const typed = { giftName: input.giftName.trim(), giftId: input.giftId.trim() };
  const { giftName, giftId } = typed.giftName || typed.giftId ? typed : ROSE;
  const seconds = countOr(input.seconds, 60);
  return {
    id: `tg-${now}`,
    name: `${giftName || giftId} (${signed(seconds)}s)`,
    enabled: true,
    sourceWidget: 'time-game',
    giftName,
    giftId,
    trigger: { type: 'gift' },
    conditions: [
      ...(giftName ? [{ giftNameIn: [giftName] }] : []),
      ...(giftId ? [{ giftIdIn: [giftId] }] : []),
    ],
    actions: [
      {
        type: 'time_game_delta',
        seconds,
        deltaSeconds: seconds,
        iconX: 50,
        iconY: 35,
        iconSize: 38,
        labelText: `${signed(seconds)} giây`,
      },
    ],
  };
}

/** The seconds that a row shows. */
export function secondsOf(rule: EventRule): number {
  const { seconds, deltaSeconds } = clockActionOf(rule);
  return finiteNumberOf(seconds ?? deltaSeconds) ?? 60;
}

/** The whole list with another time in the rule under this key. An emptied box is no time at all. */
export function withSeconds(
  rules: readonly EventRule[],
  key: string,
  entered: unknown,
): readonly EventRule[] {
  const seconds = finiteNumberOf(entered) ?? 0;
  const time = { seconds, deltaSeconds: seconds, labelText: `${signed(seconds)}s` };
  return keyedRules(rules).map(([other, rule]) =>
    other === key ? { ...rule, actions: timedActions(rule, time) } : rule,
  );
}

function timedActions(rule: EventRule, time: Fields): readonly EventRuleAction[] {
  const actions = entriesOf(rule.actions);
  if (actions.some(isTimeGameAction)) {
    return actions.map((action) => (isTimeGameAction(action) ? { ...action, ...time } : action));
  }
  const { iconX, iconY, iconSize } = rule;
  return [...actions, { type: 'time_game_delta', iconX, iconY, iconSize, ...time }];
}

export function withoutRule(rules: readonly EventRule[], key: string): readonly EventRule[] {
  return keyedRules(rules).flatMap(([other, rule]) => (other === key ? [] : [rule]));
}

const signed = (seconds: number) => (seconds >= 0 ? `+${seconds}` : String(seconds));
