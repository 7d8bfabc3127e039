/*
 * Feeds raw input to `normalizeLiveUsername` and compares the bare name, where an empty string
 * stands for a refusal. The rows of 24 and 25 letters mark the upper limit.
 */
import { expect, test } from 'vitest';
import { normalizeLiveUsername } from './username.ts';

test.each([
  [' @@lan.live ', 'lan.live'],
  ['https://www.tiktok.com/@lan.live/live/', 'lan.live'],
  ['HTTPS://M.TikTok.com/@lan_live?lang=vi', 'lan_live'],
  ['https://www.tiktok.com.example/@lan.live', ''],
  ['https://www.tiktok.com/@lan.live/video/7', ''],
  ['a'.repeat(24), 'a'.repeat(24)],
  ['a'.repeat(25), ''],
  ['lan-live', ''],
  ['@a', ''],
])('the user name in %j', (value, name) => {
  expect(normalizeLiveUsername(value)).toBe(name);
});
