/*
 * Follows gift rules of the time game from the typed inputs to the stored list: making one,
 * reading its seconds, changing them and removing it. The list mixes rules with and without an id,
 * because the keys must find the right one in either case.
 */
import { expect, test } from 'vitest';
import type { EventRule } from '../rules/rule.ts';
import { clockRules } from '../rules/timeGame.ts';
import {
  FIRST_GIFT_TIME,
  giftTimeRule,
  renamedGift,
  secondsOf,
  withoutRule,
  withSeconds,
} from './giftTimes.ts';

// Blank inputs fall back to the rose and 60 seconds. Renaming the rose to Donut drops the rose's
// id, so the name is the sole condition left.
test.each([
  ['as it comes', {}, [{ giftNameIn: ['Rose'] }, { giftIdIn: ['5655'] }], '+60 giây'],
  [
    'emptied',
    { giftName: ' ', giftId: '', seconds: 0 },
    [{ giftNameIn: ['Rose'] }, { giftIdIn: ['5655'] }],
    '+60 giây',
  ],
  [
    'with another name',
    renamedGift(FIRST_GIFT_TIME, 'Donut'),
    [{ giftNameIn: ['Donut'] }],
    '+60 giây',
  ],
  [
    'with an id alone',
    { giftName: '', giftId: '6064', seconds: '-5' },
    [{ giftIdIn: ['6064'] }],
    '-5 giây',
  ],
])('the input %s makes a rule for one gift', (_, typed, conditions, labelText) => {
  // The second argument ends up in the id, hence `tg-7`.
  const rule = giftTimeRule({ ...FIRST_GIFT_TIME, ...typed }, 7);
  expect(rule).toMatchObject({ id: 'tg-7', sourceWidget: 'time-game', conditions });
  expect(rule.actions?.[0]).toMatchObject({ type: 'time_game_delta', labelText });
});

const popup = { type: 'popup', text: 'Hi' };
const rules: readonly EventRule[] = [
  { giftName: 'Rose', iconX: 20 },
  { id: 'vip', sourceWidget: 'vip-gift-video' },
  { giftName: 'Donut', sourceWidget: 'time-game' },
  { id: 'tg', actions: [popup, { type: 'time_game_delta', deltaSeconds: '30', iconX: 5 }] },
];

test('the rows are the rules that turn the clock, each with its own time', () => {
  const rows = clockRules(rules);
  // Keys count just the rules without an id: Donut is third in the list, yet `rule-1`. It has no
  // time of its own and reads as 60.
  expect(rows.map(([key, rule]) => [key, secondsOf(rule)])).toEqual([
    ['rule-1', 60],
    ['tg', 30],
  ]);
});

test('a new time or a removal touches one rule alone, also among those without an id', () => {
  // The typed text is stored as a number in both time fields, while the popup and the icon's place
  // survive.
  expect(withSeconds(rules, 'tg', '-15')).toEqual([
    ...rules.slice(0, 3),
    {
      id: 'tg',
      actions: [
        popup,
        { type: 'time_game_delta', seconds: -15, deltaSeconds: -15, labelText: '-15s', iconX: 5 },
      ],
    },
  ]);
  // This rule has no actions, so one is added that takes over the rule's `iconX`. The emptied box
  // gives 0, not 60.
  const [first, ...others] = withSeconds(rules, 'rule-0', '');
  expect(others).toEqual(rules.slice(1));
  expect(first?.actions).toEqual([
    { type: 'time_game_delta', seconds: 0, deltaSeconds: 0, labelText: '+0s', iconX: 20 },
  ]);
  expect(withoutRule(rules, 'rule-1')).toEqual(rules.toSpliced(2, 1));
});
