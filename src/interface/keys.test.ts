import { expect, test } from 'vitest';
import { keysOf } from './keys.ts';

const NONE = { ctrlKey: false, metaKey: false, altKey: false, shiftKey: false };

test.each([
  ['Ctrl+Shift+Z', { key: 'Z', code: 'KeyZ', ctrlKey: true, shiftKey: true }],
  ['Ctrl+K', { key: 'k', code: 'KeyK', metaKey: true }],
  // A Vietnamese keyboard writes a letter with the first digit.
  ['Alt+1', { key: 'ă', code: 'Digit1', altKey: true }],
  ['Alt+?', { key: '?', code: 'Slash', altKey: true, shiftKey: true }],
  ['Shift+ArrowUp', { key: 'ArrowUp', code: 'ArrowUp', shiftKey: true }],
  // Windows writes signs by their numbers with these.
  ['Alt+Numpad1', { key: '1', code: 'Numpad1', altKey: true }],
])('%s is named as it stands on the screen', (keys, press) => {
  expect(keysOf({ ...NONE, ...press })).toBe(keys);
});
