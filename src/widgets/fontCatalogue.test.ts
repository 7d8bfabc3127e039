/*
 * Pins down the rules of the catalogue: unique names and faces, tolerant lookup, strict
 * recognition of stored values, and menus that keep a saved font.
 */
import { expect, test } from 'vitest';
import { fontCatalogue } from './fontCatalogue.ts';
import { FONT_OPTIONS } from './schemas/fontOptions.ts';

const { fonts, find, isSupported, withCurrent } = fontCatalogue;

test('a name leads to one font, and no two fonts share a face', () => {
  // Both names feed one lookup map, where a duplicate would silently replace an earlier font.
  // Lower case is compared because the map's keys are in lower case.
  const names = fonts.flatMap((font) => [font.family, font.legacyFamily]);
  // The face is the part of the label after ' · '.
  const faces = fonts.map(({ label }) => label.split(' · ')[1]);
  expect(new Set(names.map((name) => name.toLowerCase())).size).toBe(names.length);
  expect(new Set(faces).size).toBe(fonts.length);
});

test.each([
  ["'QVL Net Muc Bay',sans-serif", true],
  ['"qvl net muc bay", serif', true],
  ['SVN Aaron Script', true],
  ["'QVL Net Muc Bay", false],
  ['Arial,sans-serif', false],
  [undefined, false],
])('%s is found: %s', (value, found) => {
  // Current and legacy names lead to the same entry; an unclosed quote spoils the match.
  expect(find(value)?.family).toBe(found ? 'QVL Net Muc Bay' : undefined);
});

test('only the exact stored form counts as supported', () => {
  expect(isSupported("'SVN Aaron Script',sans-serif")).toBe(true);
  expect(isSupported("'SVN Aaron Script', sans-serif")).toBe(false);
});

test('a saved font stays in the menu, with a readable label', () => {
  const legacy = "'SVN Aaron Script',sans-serif";
  expect(withCurrent(FONT_OPTIONS, legacy)).toEqual([
    [legacy, '[Viết tay] QVL Nét Mực Bay · Meow Script (đã lưu)'],
    ...FONT_OPTIONS,
  ]);
  expect(withCurrent(['a'], 'Comic Neue')).toEqual([['Comic Neue', 'Comic Neue (đã lưu)'], 'a']);
  const menus: readonly (readonly unknown[])[] = [
    FONT_OPTIONS,
    [{ value: 'monospace' }],
    ['monospace'],
  ];
  // toBe demands the very same array, not an equal copy.
  for (const menu of menus) expect(withCurrent(menu, 'monospace')).toBe(menu);
});
