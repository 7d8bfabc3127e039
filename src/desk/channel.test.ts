/*
 * Checks how the service's record of a channel is merged with this machine's capture. The table
 * cases change a few fields of an idle capture; in each, the name must come from the capture
 * ("lan", not "old") and the unknown field "note" must survive.
 */
import { expect, test } from 'vitest';
import { channelSeenFromHere, readChannel } from './channel.ts';

const record = readChannel({ tiktok_username: 'old', status: 'disconnected', note: 'kept' });
const idle = {
  mode: 'app_direct',
  running: false,
  status: 'disconnected',
  vpsFallbackActive: false,
  tiktokUsername: 'lan',
  lastError: '',
} as const;

test('while nothing is captured here, the record stands as the service gave it', () => {
  // Asks for the very same object: the idle path returns the record uncopied, and null stays null
  // although the capture has a name.
  expect(channelSeenFromHere(record, idle)).toBe(record);
  expect(channelSeenFromHere(null, idle)).toBeNull();
});

test.each([
  [
    'this machine captures, with the relay behind it',
    { running: true, status: 'connected', mode: 'vps' },
    { status: 'connected', connector_source: 'app_direct_with_vps_backup' },
  ],
  [
    'the capture has failed',
    { running: true, status: 'error', lastError: 'Mất kết nối' },
    { status: 'disconnected', last_error: 'Mất kết nối', connector_source: 'app_direct' },
  ],
  [
    'the relay has taken over',
    { running: true, status: 'connected', vpsFallbackActive: true },
    { status: 'disconnected', connector_source: 'vps_fallback' },
  ],
] as const)('%s', (_, capture, shown) => {
  expect(channelSeenFromHere(record, { ...idle, ...capture })).toMatchObject({
    ...shown,
    tiktok_username: 'lan',
    note: 'kept',
  });
});
