/*
 * Checks how donations move the clock: which times parse, which lists are accepted, and when a
 * viewer's choice becomes a rule. The functions report trouble differently. parseTime answers 0,
 * the normalizers throw, and resolveViewerChoice gives null for a choice that doesn't hold but
 * throws for broken rates.
 */
import { expect, test } from 'vitest';
import {
  MAX_SECONDS,
  normalizeRules,
  normalizeViewerRates,
  parseTime,
  resolveViewerChoice,
} from './timeGameDonate.ts';

// Hours take one to five digits, minutes and seconds exactly two. 8760 hours are 31,536,000
// seconds, the maximum, so one second more gives 0, just like a text that is no time.
test.each([
  ['1:02:03', 3723],
  [' 00001:02:03 ', 3723],
  ['8760:00:00', MAX_SECONDS],
  ['8760:00:01', 0],
  ['0:00:00', 0],
  ['1:2:03', 0],
  ['1:60:00', 0],
  ['000001:02:03', 0],
  ['01:02', 0],
  ['-1:02:03', 0],
  [undefined, 0],
])('"%s" is %i seconds', (time, seconds) => {
  expect(parseTime(time)).toBe(seconds);
});

const rule = { amount: 10_000, direction: 'add', time: '0:01:00' };
/**
 * The amounts run from 1 to 50, because a repeated one would be refused before the limit is
 * tested.
 */
const fifty = Array.from({ length: 50 }, (_, index) => ({ ...rule, amount: index + 1 }));

test('rules come back as numbers and trimmed texts, in their order', () => {
  expect(normalizeRules()).toEqual([]);
  expect(normalizeRules(fifty)).toHaveLength(50);
  const typed = { amount: '20000', direction: 'subtract', time: ' 1:00:00 ', id: 'x' };
  expect(normalizeRules([rule, typed])).toEqual([
    rule,
    { amount: 20_000, direction: 'subtract', time: '1:00:00' },
  ]);
});

// The first fault decides. Within an entry the order is amount, duplicate, time, direction: the
// repeated amount with an empty time is refused as a duplicate, and '1:00' without a direction for
// its time.
test.each([
  ['no list', {}, 'Tối đa 50 luật Donate cho Time Game.'],
  ['51 rules', [...fifty, rule], 'Tối đa 50 luật Donate cho Time Game.'],
  ['an emptied amount', [{ ...rule, amount: 0 }], 'Luật Donate 1: số tiền phải từ 1 đến'],
  ['a part of a dong', [{ ...rule, amount: 1.5 }], 'Luật Donate 1: số tiền phải từ 1 đến'],
  ['too much', [rule, { ...rule, amount: 1_000_000_001 }], 'Luật Donate 2: số tiền phải'],
  ['the same amount', [rule, { ...rule, time: '' }], 'Luật Donate 2: số tiền bị trùng'],
  ['no time', [{ ...rule, time: '1:00', direction: '' }], 'Luật Donate 1: nhập thời gian'],
  ['no direction', [{ ...rule, direction: 'Add' }, {}], 'Luật Donate 1: chọn cộng hoặc trừ'],
])('%s is refused', (_, rules, sentence) => {
  expect(() => normalizeRules(rules)).toThrow(sentence);
});

test('a viewer picks one of the rates, if the streamer lets viewers pick', () => {
  const settings = {
    donateTimeEnabled: true,
    donateTimeControl: 'viewer',
    donateViewerRates: [{ amount: 5000, time: ' 0:05:00 ' }],
  };
  // The amount is text here and still finds the rate of 5000, as it is turned into a number before
  // the comparison.
  const choice = { direction: 'subtract', rateAmount: '5000' };
  expect(resolveViewerChoice(settings, choice)).toEqual({
    direction: 'subtract',
    amount: 5000,
    time: '0:05:00',
  });
  expect(resolveViewerChoice(settings, { ...choice, rateAmount: 6000 })).toBeNull();
  expect(resolveViewerChoice(settings, { ...choice, direction: 'plus' })).toBeNull();
  expect(resolveViewerChoice(settings, undefined)).toBeNull();
  // The text 'true' doesn't switch it on; only the boolean does.
  expect(resolveViewerChoice({ ...settings, donateTimeEnabled: 'true' }, choice)).toBeNull();
  expect(resolveViewerChoice({ ...settings, donateTimeControl: 'idol' }, choice)).toBeNull();

  // The whole list of rates is checked before one is looked up, so a broken rate throws instead of
  // giving null.
  const broken = { ...settings, donateViewerRates: [{ amount: 5000, time: '5 phút' }] };
  expect(() => resolveViewerChoice(broken, choice)).toThrow('Mức người xem 1: thời gian');
  expect(() => normalizeViewerRates([{}, {}])).toThrow('Mức người xem 1: số tiền không hợp lệ.');
});
