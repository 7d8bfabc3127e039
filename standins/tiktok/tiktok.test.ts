import { SignConfig } from 'tiktok-live-connector';
import { afterEach, expect, test, vi } from 'vitest';
import { liveOutside } from '../../src/live/host/tiktok/outside.ts';
import { chat } from './messages.ts';
import { startTikTokStandin, type TikTokStandin } from './tiktok.ts';

let tiktok: TikTokStandin;
afterEach(() => tiktok.stop());

const mai = { id: '7001', name: 'Mai', uniqueId: 'mai.xinh' };

async function start() {
  tiktok = await startTikTokStandin({ replayed: 2 });
  SignConfig.basePath = tiktok.url;
  delete SignConfig.cachedInstance;
  const outside = liveOutside(false, { QUORVELA_TIKTOK_URL: tiktok.url });
  const comments: unknown[] = [];
  const connection = new (await outside.loadConnection())('lan.live');
  connection.on('chat', (message) => comments.push(Object(message).content));
  return { connection, checkIsLive: outside.checkIsLive, comments };
}

test('a connection gets the latest messages, then all that follow', async () => {
  const { connection, comments } = await start();
  const room = tiktok.room('lan.live');
  room.send(chat(mai, '1'), chat(mai, '2'), chat(mai, '3'));
  await connection.connect();
  room.send(chat(mai, '4'));
  await vi.waitFor(() => expect(comments).toEqual(['2', '3', '4']));
});

test('a user is unknown until somebody opens the room, and live until its end', async () => {
  const { checkIsLive } = await start();
  await expect(checkIsLive('lan.live')).rejects.toThrow('user_not_found');
  const room = tiktok.room('lan.live');
  expect(await checkIsLive('lan.live')).toBe(true);
  room.endLive();
  expect(await checkIsLive('lan.live')).toBe(false);
});

test('signing ends with the quota of the address', async () => {
  const { connection } = await start();
  tiktok.room('lan.live');
  tiktok.quota.exhaust();
  await expect(connection.connect()).rejects.toThrow('retry-after');
  tiktok.quota.refill();
  await connection.connect();
  expect(tiktok.quota.read()).toMatchObject({ minute: { max: 10, remaining: 9 } });
});
