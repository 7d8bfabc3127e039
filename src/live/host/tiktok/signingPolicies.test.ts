/*
 * Drives both signing policies with one rate-limit error. The tests of the first policy set a
 * hand-moved clock, so that waits can be compared to the millisecond.
 */
import { expect, test } from 'vitest';
import { createIpFirstSigningPolicy, createIpSigningFallback } from './signingPolicies.ts';

const limited = new Error('[Sign Error] HTTP 429');
const minute = 60_000;

test('anonymous signing goes first, then the key, then whichever is ready sooner', () => {
  let now = 0;
  const policy = createIpFirstSigningPolicy({ now: () => now });
  expect(policy.select('k')).toEqual({ mode: 'ip', waitMs: 0 });

  policy.reject('ip', '', limited);
  expect(policy.select('')).toEqual({ mode: 'ip', waitMs: 5 * minute });
  expect(policy.select('k')).toEqual({ mode: 'key', waitMs: 0 });

  // The address is blocked until minute 5 and the key now until minute 6, so at minute 1 the
  // sooner end is 4 minutes away.
  now = minute;
  policy.reject('key', 'k', limited);
  expect(policy.select('k')).toEqual({ mode: 'ip', waitMs: 4 * minute });
  expect(policy.snapshot('k').signingKeyState).toBe('rate_limited');
  now = 6 * minute;
  expect(policy.select('k')).toEqual({ mode: 'ip', waitMs: 0 });
  expect(policy.snapshot('k').signingKeyState).toBe('unknown');
});

test('at most five anonymous signings start in a minute', () => {
  let now = 0;
  const policy = createIpFirstSigningPolicy({ now: () => now });
  const waits = Array.from({ length: 6 }, () => {
    now += 1_000;
    return policy.reserve('ip');
  });
  // The calls come at seconds 1 to 6. The sixth waits until the first is a minute old: 1 + 60 - 6
  // = 55 seconds.
  expect(waits).toEqual([0, 0, 0, 0, 0, 55_000]);
  expect(policy.reserve('key')).toBe(0);
});

test('a ninth key pushes the oldest out of memory', () => {
  const fallback = createIpSigningFallback();
  for (let key = 1; key <= 9; key++) fallback.rejectKey(`k${key}`, limited);
  // The forgotten k1 counts as usable again, while an empty key means anonymous signing.
  expect(['', 'k1', 'k2', 'k9'].map(fallback.shouldUseIp)).toEqual([true, false, true, true]);
});
