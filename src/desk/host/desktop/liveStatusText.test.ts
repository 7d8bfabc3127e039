/*
 * Fixes the exact sentence for a range of snapshots, so a changed word or a changed order of cases
 * shows up here. Each row names only the fields that differ from the sample snapshot.
 */
import { expect, test } from 'vitest';
import { sampleLiveSnapshot } from '../../../../standins/samples/sampleSnapshot.ts';
import { liveStatusText } from './liveStatusText.ts';

const connected = { running: true, status: 'connected' } as const;

test.each([
  [{}, '⚪ Chưa kết nối LIVE'],
  [{ mode: 'vps' }, '☁️ Đang dùng máy chủ VPS'],
  [{ status: 'waiting_live', waitingLive: true }, '⏳ Đang chờ @lan.live lên LIVE'],
  [{ running: true, offlineConfirmed: true }, '⏳ Đang chờ @lan.live lên LIVE'],
  [{ status: 'connecting', vpsFallbackActive: true }, '☁️ Đang nhận @lan.live qua VPS dự phòng'],
  [{ running: true, status: 'connecting', mode: 'vps' }, '🔄 Đang kết nối @lan.live...'],
  [
    { ...connected, mode: 'vps', signMode: 'system' },
    '🏠 Đang nhận @lan.live bằng máy này (có VPS dự phòng)',
  ],
  [{ ...connected, signMode: 'system' }, '🔑 Đang nhận @lan.live (key hệ thống)'],
  [{ ...connected }, '🏠 Đang nhận @lan.live bằng máy này'],
  [{ ...connected, undelivered: 'Bận' }, '⚠️ Máy chủ chưa nhận sự kiện của @lan.live'],
  [{ ...connected, username: '' }, '🏠 Đang nhận  bằng máy này'],
] as const)('%o reads "%s"', (change, text) => {
  // The row's fields are spread last and win over the default name. With username '' the name is
  // gone, which leaves two blanks in the expected text and no lone "@".
  expect(liveStatusText(sampleLiveSnapshot({ username: 'lan.live', ...change }))).toBe(text);
});
