import { expect, test } from 'vitest';
import { liveStatusText, type TrayLiveState } from './liveStatusText.ts';

const idle: TrayLiveState = {
  status: 'disconnected',
  vpsFallbackActive: false,
  running: false,
  mode: 'app_direct',
  signMode: 'ip',
  username: 'lan.live',
};
const connected = { running: true, status: 'connected' } as const;

test.each([
  [{}, '⚪ Chưa kết nối LIVE'],
  [{ mode: 'vps' }, '☁️ Đang dùng máy chủ VPS'],
  [{ status: 'waiting_live', vpsFallbackActive: true }, '⏳ Đang chờ @lan.live lên LIVE'],
  [{ ...connected, vpsFallbackActive: true }, '☁️ Đang nhận @lan.live qua VPS dự phòng'],
  [{ running: true, status: 'connecting', mode: 'vps' }, '🔄 Đang kết nối @lan.live...'],
  [
    { ...connected, mode: 'vps', signMode: 'system' },
    '🏠 Đang nhận @lan.live bằng máy này (có VPS dự phòng)',
  ],
  [{ ...connected, signMode: 'system' }, '🔑 Đang nhận @lan.live (key hệ thống)'],
  [{ ...connected }, '🏠 Đang nhận @lan.live bằng máy này'],
  [{ ...connected, username: '' }, '🏠 Đang nhận  bằng máy này'],
] as const)('%o reads "%s"', (change, text) => {
  expect(liveStatusText({ ...idle, ...change })).toBe(text);
});
