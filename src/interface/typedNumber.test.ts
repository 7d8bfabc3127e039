/*
 * Checks that typed text reads as the number a Vietnamese user means, and that both ways of
 * writing a number read back unchanged.
 */
import { expect, test } from 'vitest';
import { editedNumber, readTypedNumber, shownNumber } from './typedNumber.ts';

test.each([
  ['20.000', 20_000],
  ['1.000.000', 1_000_000],
  ['1.125', 1.125],
  ['0,5', 0.5],
  ['-300', -300],
  ['−5', -5],
  ['12.', 12],
  [' 7 200 ', 7_200],
])('%s is %d', (text, number) => {
  expect(readTypedNumber(text)).toBe(number);
});

// Only the first comma becomes a point, so "1,2,3" turns into "1.2,3" and does not match.
test.each(['', '-', ',', '1e3', '0x10', '12px', '1,2,3'])('"%s" is no number yet', (text) => {
  expect(readTypedNumber(text)).toBeUndefined();
});

test.each([1_800, 20_000, -1_234_567.5, 0.25])('%d reads as it was shown', (number) => {
  expect([shownNumber(number), editedNumber(number)].map(readTypedNumber)).toEqual([
    number,
    number,
  ]);
});
