/*
 * Checks which texts count as a version, and what is shown when one does not.
 */
import { expect, test } from 'vitest';
import { displayVersion, normalizeVersion, shortVersion } from './version.ts';

test.each([
  [' V2.6.0-beta.1 ', '2.6.0-beta.1'],
  ['2.6.0+build-7', '2.6.0+build-7'],
  ['2.6', ''],
  ['2.6.0 beta', ''],
])('the version in "%s"', (text, version) => {
  expect(normalizeVersion(text)).toBe(version);
});

test('without a usable version the build names its own', () => {
  // Two numbers are too few, so the build's version steps in; only its form is tested, because its
  // value changes with releases.
  expect(displayVersion('2.6')).toMatch(/^\d+\.\d+\.\d+/);
  expect(shortVersion('v3.14.15')).toBe('3.14');
});
