/*
 * Pins the edges of the proof checks: ratio gives undefined for what it can't read, while number
 * and digest throw a refusal that names the field.
 */
import { expect, test } from 'vitest';
import { digest, number, ratio } from './proofChecks.ts';

// 9007199254740993 is 2^53 + 1, past the safe integers, and a zero on either side counts as no
// ratio.
test.each([
  ['30000/1001', 30_000 / 1001],
  ['16:9', 16 / 9],
  ['0:1', undefined],
  ['9007199254740993/1', undefined],
  ['16:9\n', undefined],
  [16, undefined],
])('the ratio %j', (text, value) => {
  expect(ratio(text)).toBe(value);
});

// Each check is wrapped in a function, so that it throws inside expect and not while the table is
// built.
test.each([
  ['a number as text', () => number('5', 0, 9, 'fps')],
  ['no number', () => number(Number.NaN, 0, 9, 'fps')],
  ['a part where a whole one is asked', () => number(2.5, 0, 9, 'fps', true)],
  ['a digest in capitals', () => digest('A'.repeat(64), 'fps')],
])('%s is refused by its name', (_, check) => {
  expect(check).toThrow('Bằng chứng tách nhân vật không hợp lệ: fps');
});
