/*
 * Checks how mergedEntries joins typed text with what the service holds by now. Where the stored
 * text equals the starting one, the typed text returns untouched, double space included; otherwise
 * own entries come first, then the web's.
 */
import { expect, test } from 'vitest';
import { mergedEntries } from './textEntries.ts';

test.each([
  ['a, b', 'a, b', 'a,  c', 'a,  c'],
  ['a, b, web', 'a, b', 'b, c', 'b, c, web'],
  ['b', 'a, b', 'a, b, c', 'b, c'],
  ['', 'a', 'a', ''],
])('"%s" on the service, "%s" typed into "%s": %s', (stored, from, to, merged) => {
  expect(mergedEntries(stored, { from, to }, ',')).toBe(merged);
});

test('a reading that the web has changed counts, unless it was changed here', () => {
  const from = 'k=nghìn\nm=triệu';
  expect(mergedEntries('k=ngàn\nm=triệu', { from, to: `${from}\nib=nhắn` }, '\n')).toBe(
    'm=triệu\nib=nhắn\nk=ngàn',
  );
});
