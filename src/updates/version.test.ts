/*
 * Pins down that places are compared as numbers, so 2.5.10 follows 2.5.9, and that a missing place
 * counts as 0.
 */
import { expect, test } from 'vitest';
import { isNewerVersion } from './version.ts';

test.each([
  ['2.5.10', '2.5.9', true],
  ['2.10.0', '2.9.9', true],
  ['2.6', '2.5.7', true],
  ['v2.6.0', '2.6.0', false],
  ['2.5.7-beta', '2.5.7', false],
  ['2.5.6', '2.5.7', false],
  ['next', '2.5.7', false],
])('%s after %s: %s', (candidate, current, newer) => {
  expect(isNewerVersion(candidate, current)).toBe(newer);
});
