/*
 * Compares the whole masked result with the expected one, so a mask that takes too much fails just
 * like one that takes too little. Plain texts come first, then secrets named by the caller, then a
 * record that must still parse as JSON.
 */
import { expect, test } from 'vitest';
import { redactSecrets } from './redact.ts';

// Near misses stand among the hits: Xqvd_a has no word border before its prefix, and "token":12
// has no quote after the colon, so both stay.
test.each([
  ['', ''],
  ['/overlay/#OVERLAY_TOKEN=a%2Bb&only=x', '/overlay/#OVERLAY_TOKEN=[REDACTED]&only=x'],
  ['bearer\tab.c~d+/-== ok', 'bearer\t[REDACTED] ok'],
  ['got qvd_a-1_B, then qc_9', 'got [REDACTED_TOKEN], then [REDACTED_TOKEN]'],
  ['Xqvd_a', 'Xqvd_a'],
  ['{"password":"a\\"b","n":1}', '{"password":"[REDACTED]","n":1}'],
  ['{"tokens":1,"token":12,"token" : ""}', '{"tokens":1,"token":12,"token" : "[REDACTED]"}'],
  ['sessionToken: "abc" x', 'sessionToken: "[REDACTED]" x'],
  // JSON within a text of JSON, and cut off.
  [
    '{"detail":"{\\"token\\":\\"abc\\",\\"n\\":1,\\"url\\":\\"/#k=abc\\"}"}',
    '{"detail":"{\\"token\\":\\"[REDACTED]\\",\\"n\\":1,\\"url\\":\\"/#k=[REDACTED]\\"}"}',
  ],
  ['"line\\nqvd_abc', '"line\\n[REDACTED_TOKEN]'],
  ['{"secret":"abc\\', '{"secret":"[REDACTED]"'],
])('%s', (text, masked) => {
  expect(redactSecrets(text)).toBe(masked);
});

// The three signs of abc are too few, so it stays; say "hi" is found here in its JSON-escaped
// form.
test('named secrets of four signs or more go wherever they stand', () => {
  expect(redactSecrets('abc xabcdx say \\"hi\\"', ['abc', 'abcd', 'say "hi"'])).toBe(
    'abc x[REDACTED]x [REDACTED]',
  );
});

test('a record stays a record, whatever its texts say', () => {
  const record = {
    overlayToken: 'a"b',
    token: 12,
    comments: ['token:" \\', 'xem "#k=x" nhé'],
    sessions: { qvd_abc: 'Bearer abc' },
  };
  // The number 12 stays twice over: the named secret is too short, and the replacer masks strings
  // alone.
  expect(JSON.parse(redactSecrets(record, ['12']))).toEqual({
    overlayToken: '[REDACTED]',
    token: 12,
    comments: ['token:"[REDACTED]"', 'xem "#k=[REDACTED]" nhé'],
    sessions: { '[REDACTED_TOKEN]': 'Bearer [REDACTED]' },
  });
});
