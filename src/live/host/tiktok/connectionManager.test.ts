import { SignConfig } from 'tiktok-live-connector';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  audience,
  chat,
  follow,
  garbled,
  gift,
  join,
  like,
  share,
  teamLevelUp,
} from '../../../../standins/tiktok/messages.ts';
import { startTikTokStandin, type TikTokStandin } from '../../../../standins/tiktok/tiktok.ts';
import type { LiveEvent } from '../../event.ts';
import {
  type ConnectionManager,
  type ConnectionManagerOptions,
  createConnectionManager,
} from './connectionManager.ts';
import { connectionTo } from './roomConnection.ts';

/** The unmodified client library plays the stand-in's rooms, on a clock that the tests move. */

const mai = { id: '7001', name: 'Mai', uniqueId: 'mai.xinh' };
const rose = { id: '5655', name: 'Hoa Hồng', coins: 1, streak: true };
const lion = { id: '6369', name: 'Sư Tử', coins: 29_999 };

const OFFLINE = 'Idol chưa LIVE — đang dò LIVE miễn phí.';

let tiktok: TikTokStandin;
let manager: ConnectionManager;
let events: LiveEvent[];
let reports: string[];

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  vi.useFakeTimers({
    toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
  });
  tiktok = await startTikTokStandin();
  SignConfig.basePath = tiktok.url;
  delete SignConfig.cachedInstance;

  events = [];
  reports = [];
  manager = createManager();
});

function createManager(options: ConnectionManagerOptions = {}) {
  const roomIds = new Map<string, string>();
  return createConnectionManager({
    Connection: connectionTo(new URL(tiktok.url)),
    onEvent: (_, event) => events.push(event),
    onStatusChange: (_, status, text) => reports.push(text ? `${status}: ${text}` : status),
    roomIdHintProvider: () => undefined,
    roomIdCache: {
      get: (slug) => roomIds.get(slug),
      remember: (slug, _, roomId) => roomIds.set(slug, roomId),
      forget: (slug) => roomIds.delete(slug),
    },
    ...options,
  });
}

afterEach(async () => {
  manager.dispose();
  await tiktok.stop();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const watch = (tiktokUsername = 'lan.live') =>
  manager.syncAssignments([{ tenantSlug: 'lan', tiktokUsername }]);
/** Waits until exactly these have come since the last call. */
async function reported(...expected: readonly string[]): Promise<void> {
  await vi.waitFor(() => expect(reports).toEqual(expected), { interval: 1, timeout: 3_000 });
  reports = [];
}
const texts = () => events.map(({ payload }) => payload.text);

test('everything that viewers do arrives once, and what nobody can read costs nothing else', async () => {
  const room = tiktok.room('lan.live');
  room.send(chat(mai, 'trước khi kết nối'));
  watch();
  await reported('connecting', 'connected');

  room.send(...gift(mai, rose, 5), garbled(), join(mai));
  room.sendGarbage();
  room.send(...gift(mai, lion), like(mai, 15), audience(120), follow(mai));
  room.send(share(mai), teamLevelUp(mai, 7), chat(mai, 'xong'));
  await vi.waitFor(() => expect(texts()).toContain('xong'));
  expect(events.map(({ type, payload }) => [type, payload.giftCount])).toEqual([
    ['comment', undefined],
    ['gift', 5],
    ['join', undefined],
    ['gift', 1],
    ['like', undefined],
    ['follow', undefined],
    ['share', undefined],
    ['team_level_up', undefined],
    ['comment', undefined],
  ]);
  expect(reports).toEqual([]);
});

test('a failed attempt reports its cause alone, and waits as long as the signer asks', async () => {
  tiktok.room('lan.live');
  tiktok.quota.exhaust();
  watch();
  const limited = expect.stringContaining('SignAPI');
  await vi.waitFor(() => expect(reports).toEqual(['connecting', limited]));

  tiktok.quota.refill();
  reports = [];
  await vi.advanceTimersByTimeAsync(299_000);
  expect(reports).toEqual([]);
  await vi.advanceTimersByTimeAsync(1_000);
  await reported('connecting', 'connected');
});

test('a lost connection comes back after 5 s, with what was missed', async () => {
  const room = tiktok.room('lan.live');
  watch();
  await reported('connecting', 'connected');
  room.drop();
  await reported('error: Mất kết nối, đang thử lại');

  room.send(chat(mai, 'trong lúc rớt mạng'));
  await vi.advanceTimersByTimeAsync(5_000);
  await reported('connecting', 'connected');
  expect(texts()).toEqual(['trong lúc rớt mạng']);
});

test('a burst keeps its order, and a LIVE ends after its last gifts', async () => {
  const room = tiktok.room('lan.live');
  watch();
  await reported('connecting', 'connected');
  const sent = Array.from({ length: 500 }, (_, index) => `${index}`);
  room.send(...sent.slice(0, 490).map((text) => chat(mai, text)));
  for (const text of sent.slice(490)) room.send(chat(mai, text));
  room.endLive();
  await reported(`disconnected: ${OFFLINE}`);
  expect(texts()).toEqual(sent);
});

test('what had arrived when the connection closed is read to its end', async () => {
  const room = tiktok.room('lan.live');
  watch();
  await reported('connecting', 'connected');
  const sent = Array.from({ length: 300 }, (_, index) => `${index}`);
  for (const text of sent) room.send(chat(mai, text));
  room.hangUp();
  await reported('error: Mất kết nối, đang thử lại');
  expect(texts()).toEqual(sent);
});

test('a streak whose end fell into a gap counts as far as it came', async () => {
  const room = tiktok.room('lan.live');
  watch();
  await reported('connecting', 'connected');
  const taps = gift(mai, rose, 12);
  room.send(...taps.slice(0, 8), ...gift(mai, rose, 3).slice(0, 3));
  await vi.waitFor(() => expect(room.acknowledged).toBe(1));
  room.drop();
  room.send(...taps.slice(8), ...Array.from({ length: 20 }, () => audience(120)));
  await reported('error: Mất kết nối, đang thử lại');
  await vi.advanceTimersByTimeAsync(5_000);
  await reported('connecting', 'connected');
  await vi.advanceTimersByTimeAsync(9_000);
  expect(events).toEqual([]);
  await vi.advanceTimersByTimeAsync(1_000);
  expect(events.map(({ payload }) => payload.giftCount)).toEqual([8, 3]);

  room.send(...gift(mai, rose, 5).slice(0, 5));
  room.endLive();
  await vi.waitFor(() => expect(events.at(-1)?.payload.giftCount).toBe(5));
});

test.each(['drop', 'garbage'] as const)(
  'right behind the handshake, "%s" costs the connection and nothing else',
  async (kind) => {
    tiktok.room('lan.live');
    tiktok.trouble('/webcast/im/push/', { kind, times: 1 });
    watch();
    await reported('connecting', 'connected', 'error: Mất kết nối, đang thử lại');
    await vi.advanceTimersByTimeAsync(5_000);
    await reported('connecting', 'connected');
  },
);

test('a LIVE that began anew while the connection was lost is entered in its new room', async () => {
  const room = tiktok.room('lan.live');
  watch();
  await reported('connecting', 'connected');
  room.send(chat(mai, 'trước'));
  await vi.waitFor(() => expect(texts()).toEqual(['trước']));
  room.drop();
  room.goLive();
  await reported('error: Mất kết nối, đang thử lại');
  await vi.advanceTimersByTimeAsync(5_000);
  await reported('connecting', 'connected');
  room.send(chat(mai, 'sau'));
  await vi.waitFor(() => expect(texts()).toEqual(['trước', 'sau']));
});

test('a LIVE that began anew without a word is entered within half a minute', async () => {
  const room = tiktok.room('lan.live');
  watch();
  await reported('connecting', 'connected');
  await vi.advanceTimersByTimeAsync(30_000);
  room.goLive();
  await vi.advanceTimersByTimeAsync(30_000);
  await reported('connecting', 'connected');
  room.send(chat(mai, 'sau'));
  await vi.waitFor(() => expect(texts()).toEqual(['sau']));
});

test('a room without its streamer costs no signing, and opens when the streamer comes', async () => {
  const room = tiktok.room('lan.live');
  room.endLive();
  watch();
  await reported('connecting', `disconnected: ${OFFLINE}`);
  expect(manager.getStatus('lan')).toMatchObject({ isLive: false, offlineConfirmed: true });

  room.goLive();
  expect(tiktok.signings).toEqual([]);
  await vi.advanceTimersByTimeAsync(30_000);
  await reported('connecting', 'connected');
  expect(manager.getStatus('lan')).toEqual({ status: 'connected', error: '', isLive: true });

  room.endLive();
  await reported(`disconnected: ${OFFLINE}`);
  await vi.waitFor(() => expect(room.connections).toBe(0));
});

test('an attempt that succeeds after it was given up is closed', async () => {
  const room = tiktok.room('lan.live');
  const held = tiktok.trouble('/webcast/rooms/:id/connect', { kind: 'hold', times: 1 });
  watch();
  await vi.waitFor(() => expect(tiktok.signings).toHaveLength(1));
  await vi.advanceTimersByTimeAsync(25_000);
  await reported('connecting', expect.stringContaining('timeout sau 25s'));

  held.end();
  await vi.waitFor(() => expect(room).toMatchObject({ entries: 1, connections: 0 }));
  expect(reports).toEqual([]);
});

test('a silent room is renewed, and one where only the audience is counted is not', async () => {
  const room = tiktok.room('lan.live');
  watch();
  await reported('connecting', 'connected');
  for (let second = 0; second < 300; second++) {
    if (second % 60 === 0) {
      const read = room.acknowledged;
      room.send(audience(120));
      // The clock stands still until the frame is there.
      while (room.acknowledged === read) await new Promise(setImmediate);
    }
    await vi.advanceTimersByTimeAsync(1_000);
  }
  expect(reports).toEqual([]);

  // A wrong time zone, set right.
  vi.setSystemTime(Date.now() - 7 * 3_600_000);
  for (let second = 0; second < 150 && reports.length === 0; second++) {
    await vi.advanceTimersByTimeAsync(1_000);
  }
  await reported('error: Kết nối treo (watchdog phát hiện), đang tự kết nối lại');
  await vi.advanceTimersByTimeAsync(5_000);
  await reported('connecting', 'connected');
});

test('an unknown user is named as such, and watched like one who is not live', async () => {
  watch('lan.lvie');
  await reported('connecting', expect.stringContaining('user_not_found'));
  expect(manager.getStatus('lan')).toMatchObject({ status: 'disconnected', isLive: true });
  tiktok.room('lan.lvie');
  await vi.advanceTimersByTimeAsync(30_000);
  await reported('connecting', 'connected');
});

test('only a change of the user closes a room', async () => {
  tiktok.room('lan.live');
  const other = tiktok.room('lan.hai');
  watch('@lan.live');
  await reported('connecting', 'connected');
  watch('https://www.tiktok.com/@lan.live/live');
  expect(reports).toEqual([]);

  watch('lan.hai');
  await reported('connecting', 'connected');
  expect(other.connections).toBe(1);
  watch('không phải tên');
  await reported('error: Username TikTok không hợp lệ.');
  await vi.waitFor(() => expect(other.connections).toBe(0));
});

test.each([
  {
    policy: { signingPriority: 'ip_first' },
    trouble: () => tiktok.quota.exhaust(),
    keys: [null, 'k'],
    report: 'connecting: IP chưa sẵn sàng — đang thử key dự phòng.',
  },
  {
    policy: { allowIpSignFallback: true },
    trouble: () => {
      const refused = { kind: 'refuse', status: 401, times: 1 } as const;
      tiktok.trouble('/webcast/rooms/:id/connect', refused);
    },
    keys: ['k', null],
    report: 'connecting: Key Euler không dùng được — đang thử hạn mức IP VPS.',
  },
] as const)('with $policy, the other way of signing takes over at once', async (example) => {
  tiktok.room('lan.live');
  example.trouble();
  manager.dispose();
  manager = createManager({ ...example.policy, signApiKey: 'k' });
  watch();
  await reported('connecting', example.report, 'connecting', 'connected');
  expect(tiktok.signings.map(({ headers }) => headers.get('x-api-key'))).toEqual(example.keys);
});
