/*
 * Checks the two places a room id can come from without a look-up: the hints file of another
 * program, and the cache that the host writes itself. The validation cases and the main cache test
 * run on a fixed clock; readRoomIdHint takes no clock, so its test stamps the record with the real
 * time. Every file lies in a new temporary directory, so no test sees the records of another.
 */
import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createRoomIdCache } from './roomIdCache.ts';
import { readRoomIdHint, validateRoomIdHint } from './roomIdHint.ts';

const now = Date.parse('2026-03-01T12:00:00Z');
const after = (ms: number) => new Date(now + ms).toISOString();
const hour = 3_600_000;

/**
 * Valid as it stands, seen an hour ago with an hour left: each case below lays its change over it.
 */
const record = {
  tenantSlug: 'lan-live',
  username: 'Lan.Live',
  roomId: '7123456789012',
  verifiedAt: after(-hour),
  expiresAt: after(hour),
};

// A record holds at most 12 hours from the moment it was seen. This one was seen an hour ago, so
// it may run out 11 hours from now, and a millisecond more is refused.
test.each([
  ['for the user, in any case and with an @', {}, record.roomId],
  ['with a number of 12 digits', { roomId: 712345678901 }, '712345678901'],
  ['of a clock that is a little fast', { verifiedAt: after(59_000) }, record.roomId],
  ['of a clock that is too fast', { verifiedAt: after(61_000) }, undefined],
  ['seen too long ago', { verifiedAt: after(-12 * hour - 1) }, undefined],
  ['that has just run out', { expiresAt: after(0) }, undefined],
  ['that holds too long', { expiresAt: after(11 * hour + 1) }, undefined],
  ['of another channel', { tenantSlug: 'minh-live' }, undefined],
  ['of a user written with an @', { username: '@lan.live' }, undefined],
  ['with a letter in the id', { roomId: '71234567890x' }, undefined],
  ['without a date', { verifiedAt: null }, undefined],
])('a record %s', (_, change, roomId) => {
  const hint = validateRoomIdHint({ ...record, ...change }, 'lan-live', '@LAN.live', now);
  expect(hint).toBe(roomId);
});

function temporaryFile(): string {
  return join(mkdtempSync(join(tmpdir(), 'room-id-')), 'rooms.json');
}

test('hints are read anew at every call, from a file of a sane size', () => {
  const file = temporaryFile();
  vi.stubEnv('TIKTOK_ROOM_ID_HINTS_FILE', file);
  onTestFinished(() => void vi.unstubAllEnvs());
  // The file doesn't exist yet, which counts as having no records.
  expect(readRoomIdHint('lan-live', 'lan.live')).toBeUndefined();

  const verifiedAt = new Date().toISOString();
  const expiresAt = new Date(Date.now() + hour).toISOString();
  const text = JSON.stringify({ 'lan-live': { ...record, verifiedAt, expiresAt } });
  // JSON allows spaces at its end, so only the size differs between the two files: 65,536 bytes
  // are read, one more is not.
  writeFileSync(file, text.padEnd(65_536));
  expect(readRoomIdHint('lan-live', 'lan.live')).toBe(record.roomId);
  writeFileSync(file, text.padEnd(65_537));
  expect(readRoomIdHint('lan-live', 'lan.live')).toBeUndefined();
});

test('the cache keeps a room for five minutes, in its file too, and writes it at most every 30 s', () => {
  const file = temporaryFile();
  writeFileSync(file, JSON.stringify({ 'old-live': { ...record, tenantSlug: 'old-live' } }));
  let time = now;
  const open = () => createRoomIdCache({ file, now: () => time });
  const cache = open();
  const stored = () => JSON.parse(readFileSync(file, 'utf8'));
  // Its two hours of validity would do for a hint, but exceed the five minutes of the cache.
  expect(cache.get('old-live', 'lan.live')).toBeUndefined();

  cache.remember('lan-live', '@lan.live', '7123456789012');
  expect(stored()).toEqual({
    'lan-live': {
      tenantSlug: 'lan-live',
      username: 'lan.live',
      roomId: '7123456789012',
      verifiedAt: after(0),
      expiresAt: after(300_000),
    },
  });
  // One millisecond short of the 30 s, the same room changes only the memory. Another room id is
  // written at once.
  time += 29_999;
  cache.remember('lan-live', 'lan.live', '7123456789012');
  expect(stored()['lan-live'].verifiedAt).toBe(after(0));
  cache.remember('lan-live', 'lan.live', '7999999999999');
  expect(stored()['lan-live'].verifiedAt).toBe(after(29_999));

  // The file's record was verified at 29,999 ms and has one millisecond left here. Each open()
  // starts from the file, as a restart would.
  time += 299_999;
  expect(open().get('lan-live', 'lan.live')).toBe('7999999999999');
  expect(open().get('lan-live', 'minh.live')).toBeUndefined();
  time += 1;
  expect(open().get('lan-live', 'lan.live')).toBeUndefined();

  cache.forget('lan-live');
  expect(stored()).toEqual({});
});

test('the 201st channel pushes out the first', () => {
  const cache = createRoomIdCache({ file: temporaryFile() });
  // Indexes 0 to 200 make 201 channels.
  for (let index = 0; index <= 200; index++) cache.remember(`c${index}`, 'lan', '7123456789012');
  expect(cache.get('c0', 'lan')).toBeUndefined();
  expect(cache.get('c1', 'lan')).toBe('7123456789012');
});
