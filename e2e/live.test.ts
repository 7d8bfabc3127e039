import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fieldsOf } from '../src/lib/read.ts';
import { startWholeDesk, type WholeDesk } from '../standins/desk/wholeDesk.ts';
import { channelOf } from '../standins/service/routes/channel.ts';
import { receivedEvents } from '../standins/service/routes/live.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import type { ServiceStandin } from '../standins/service/standin.ts';
import { chat, follow, gift, join, like, share, teamLevelUp } from '../standins/tiktok/messages.ts';
import type { StandinRoom } from '../standins/tiktok/room.ts';
import {
  environmentFor,
  startTikTokStandin,
  type TikTokStandin,
} from '../standins/tiktok/tiktok.ts';

let service: ServiceStandin;
let tiktok: TikTokStandin;
let desk: WholeDesk;
let room: StandinRoom;

/** TikTok, its signer and the service around a desk where Lan has signed in. */
beforeEach(async () => {
  tiktok = await startTikTokStandin();
  Object.assign(process.env, environmentFor(tiktok.url));
  service = await startServiceStandin();
  desk = await startWholeDesk({ baseUrl: service.url });
  await desk.signIn();
  room = tiktok.room('lan.live');
});

afterEach(async () => {
  vi.useRealTimers();
  service.calm();
  await desk.remove();
  await service.stop();
  await tiktok.stop();
});

const mai = { id: '7001', name: 'Mai', uniqueId: 'mai.xinh' };
const rose = { id: '5655', name: 'Rose', coins: 1, streak: true };
const lion = { id: '6369', name: 'Sư Tử', coins: 29_999 };

const live = () => desk.controller.getLiveSnapshot();
const arrived = (slug = 'lan-live') => receivedEvents(service.account(slug));

async function capture(mode = 'app_direct') {
  const answer = await desk.command('/local/live-connector', {
    action: 'start',
    mode,
    tiktokUsername: 'lan.live',
  });
  expect(answer.success).toBe(true);
  await vi.waitFor(() => expect(live().status).toBe('connected'));
}

test('everything that happens in the room reaches the service within a blink', async () => {
  await capture();
  room.send(
    chat(mai, 'Chào Lan'),
    ...gift(mai, rose, 3),
    like(mai, 15),
    join(mai),
    follow(mai),
    share(mai),
    teamLevelUp(mai, 25),
  );
  await vi.waitFor(() => expect(arrived()).toHaveLength(7));
  expect(arrived().map(({ type }) => type)).toEqual([
    'comment',
    'gift',
    'like',
    'join',
    'follow',
    'share',
    'team_level_up',
  ]);
  expect(arrived()[1]).toMatchObject({
    user: { id: '7001', name: 'Mai' },
    payload: { giftName: 'Rose', giftCount: 3, giftValue: 1 },
  });
});

const FAKED = [
  'setTimeout',
  'clearTimeout',
  'setInterval',
  'clearInterval',
  'Date',
  'performance',
] as const;

/** An answer on this machine takes some turns of the event loop, and no time worth mentioning. */
const TURNS = 5;

/** Lets the desk's clock run, with a moment of ours after every step for real answers. */
async function letRun(ms: number, step: number, isEnough = () => false): Promise<void> {
  for (let passed = 0; passed < ms && !isEnough(); passed += step) {
    vi.advanceTimersByTime(step);
    for (let turn = 0; turn < TURNS; turn += 1) await new Promise(setImmediate);
  }
}

const skip = (seconds: number) => letRun(seconds * 1_000, 1_000);
/** Slower, so that what is under way does not grow too old. */
const until = (holds: () => boolean) => letRun(120_000, 100, holds);
/** Lets the desk's clock run for as long as this takes. */
async function during(work: Promise<unknown>): Promise<void> {
  let isDone = false;
  const end = () => {
    isDone = true;
  };
  work.then(end, end);
  await until(() => isDone);
  await work;
}

test('over half an hour with a drop, no event is lost and none comes twice', async () => {
  vi.useFakeTimers({ toFake: [...FAKED] });
  await capture();
  const sent: string[] = [];
  const say = (count: number) => {
    const texts = Array.from({ length: count }, (_, index) => `Tin nhắn ${sent.length + index}`);
    sent.push(...texts);
    room.send(...texts.map((text) => chat(mai, text)));
  };

  const began = Date.now();
  while (Date.now() - began < 1_800_000) {
    say(20);
    await until(() => arrived().length >= sent.length);
    await skip(12);
    // More than the desk remembers of what it has seen.
    if (sent.length === 2_200) {
      room.drop();
      // TikTok repeats its latest twenty messages to the next connection: these, and ten old ones.
      say(10);
      await until(() => room.entries === 2);
    }
  }
  expect(arrived().map(({ payload }) => fieldsOf(payload).text)).toEqual(sent);
  expect(live()).toMatchObject({ status: 'connected', stats: { pushed: sent.length } });
});

test('gifts outlive an outage, their session, a stop and a restart, and none counts twice', async () => {
  vi.useFakeTimers({ toFake: [...FAKED] });
  const counted = () => arrived().filter(({ type }) => type === 'gift');
  let sent = 0;
  const give = (count: number) => {
    for (let index = 0; index < count; index += 1) room.send(...gift(mai, lion));
    sent += count;
  };
  const ingest = 'POST /:slug/api/tiktok/local-connector/ingest';

  await capture();
  const outage = service.trouble(ingest, { kind: 'refuse', status: 503 });
  give(300);
  room.send(...Array.from({ length: 3_000 }, () => chat(mai, 'Chào')));
  await skip(120);
  outage.end();
  service.trouble(ingest, { kind: 'refuse', status: 409, times: 1 });
  await until(() => !live().running);
  expect(counted()).toHaveLength(0);

  await capture();
  await until(() => counted().length === sent);
  give(150);
  await until(() => live().stats.gifts === sent);
  await desk.command('/local/live-connector', { action: 'stop' });
  expect(counted()).toHaveLength(sent);

  await during(desk.stop());
  desk = await startWholeDesk({ baseUrl: service.url, folders: { data: desk.data } });
  await capture();
  give(1);
  await until(() => counted().length >= sent);
  await skip(5);
  expect(counted()).toHaveLength(sent);
  expect(new Set(counted().map(({ payload }) => fieldsOf(payload).eventId)).size).toBe(sent);
});

const isSignedIn = async () => (await (await desk.ask('/local/state')).json()).loggedIn;

test.each<[string, boolean, () => Promise<unknown>]>([
  [
    'the clock jumps past the end of the sign-in',
    true,
    async () => {
      vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 1e12 });
      expect(await isSignedIn()).toBe(false);
    },
  ],
  [
    'the service refuses the sign-in, and the same account signs in anew',
    true,
    async () => {
      service.sessions.clear();
      expect(await isSignedIn()).toBe(false);
      room.send(...gift(mai, lion));
      await desk.signIn();
    },
  ],
  ['another account signs in', false, () => desk.signIn('minh')],
  ['the account signs out', false, () => desk.command('/local/logout')],
  ['the desk quits', false, () => desk.stop()],
])('when in a burst of gifts %s, the live goes on: %s; and none is lost', async (...row) => {
  const [, goesOn, happen] = row;
  let sent = 0;
  const give = () => {
    for (let index = 0; index < 150; index += 1) room.send(...gift(mai, lion));
    sent += 150;
  };
  await capture();
  give();
  await vi.waitFor(() => expect(live().stats.gifts).toBe(sent));
  await happen();
  if (goesOn) give();
  await vi.waitFor(() => expect(arrived().length).toBeGreaterThanOrEqual(sent), 5_000);

  await vi.waitFor(() => expect(room.connections).toBe(goesOn ? 1 : 0));
  expect(room.entries).toBe(1);
  const ids = new Set(arrived().map(({ payload }) => fieldsOf(payload).eventId));
  expect(ids.size).toBe(arrived().length);
});

test.each(['app_direct', 'vps'])(
  'in mode %s, a rate limit of the signer costs nothing: the account signs',
  async (mode) => {
    tiktok.quota.exhaust();
    await capture(mode);
    room.send(...gift(mai, rose, 2));
    await vi.waitFor(() => expect(arrived()).toHaveLength(1));

    expect(live()).toMatchObject({ signMode: 'system', running: true, vpsFallbackActive: false });
    expect(tiktok.signings.map(({ headers }) => headers.has('x-api-key'))).toEqual([false, true]);
  },
);

test('when the web takes the room, the relay has it and this machine is silent', async () => {
  await capture();
  const { requests } = service;
  service.trouble('/:slug/api/tiktok/local-connector/ingest', { kind: 'refuse', status: 401 });
  room.send(...gift(mai, rose));
  await vi.waitFor(() => expect(live().vpsFallbackActive).toBe(true));
  expect(live()).toMatchObject({ running: false, sourceActive: 'vps', error: '' });
  await vi.waitFor(() => expect(room.connections).toBe(0));

  const { length } = requests;
  await new Promise((resolve) => setTimeout(resolve, 800));
  expect(requests).toHaveLength(length);
  const state = await (await desk.ask('/local/state')).json();
  expect(state.connection).toMatchObject({ connector_source: 'vps_fallback' });
});

test('with the relay as a backup, it takes a room that this machine can’t reach', async () => {
  tiktok.trouble('/webcast/rooms/:id/connect', { kind: 'refuse', status: 500 });
  await desk.command('/local/live-connector', {
    action: 'start',
    mode: 'vps',
    tiktokUsername: 'lan.live',
  });
  await vi.waitFor(() => expect(live().vpsFallbackActive).toBe(true));
  expect(channelOf(service.account('lan-live')).status).toBe('connected');
});

test('a desk that is left alone captures the room as soon as it is live', async () => {
  await desk.command('/local/action', { action: 'connect', tiktokUsername: 'lan.live' });
  await desk.stop();
  room.endLive();
  vi.useFakeTimers({ toFake: [...FAKED] });
  desk = await startWholeDesk({
    baseUrl: service.url,
    folders: { data: desk.data },
    autoResumeLive: true,
  });
  await until(() => live().waitingLive);
  await skip(120);
  expect(live()).toMatchObject({ status: 'waiting_live', running: false });
  expect(tiktok.signings).toHaveLength(0);

  room.goLive();
  await until(() => live().status === 'connected');
  room.send(chat(mai, 'Mở màn'));
  await until(() => arrived().length === 1);
  expect(live()).toMatchObject({ running: true, tiktokUsername: 'lan.live' });
});

test('a capture that is stopped and started finds the streamer’s new LIVE', async () => {
  await capture();
  room.send(chat(mai, 'Tạm biệt'));
  await vi.waitFor(() => expect(arrived()).toHaveLength(1));
  await desk.command('/local/live-connector', { action: 'stop' });
  room.endLive();
  room.goLive();

  await capture();
  room.send(chat(mai, 'Chào lần nữa'));
  await vi.waitFor(() => expect(arrived()).toHaveLength(2));
});

test('another account ends the capture, and what follows is not told to the first', async () => {
  await capture();
  room.send(chat(mai, 'Chào Lan'));
  await vi.waitFor(() => expect(arrived()).toHaveLength(1));
  await desk.signIn('minh');
  await vi.waitFor(() => expect(room.connections).toBe(0));

  await capture();
  room.send(chat(mai, 'Chào Minh'));
  const texts = () => arrived('minh-live').map(({ payload }) => fieldsOf(payload).text);
  await vi.waitFor(() => expect(texts()).toEqual(['Chào Lan', 'Chào Minh']));
  expect(arrived()).toHaveLength(1);
});

test.each([
  ['a sign-out', () => desk.command('/local/logout')],
  ['a quit', () => desk.stop()],
])('%s hands the room to the relay, when that is the backup', async (_, leave) => {
  await capture('vps');
  await leave();
  const release = () => service.requests.findLast(({ path }) => path.endsWith('/release'));
  await vi.waitFor(() =>
    expect(release()?.body).toEqual({
      preferLocal: false,
      keepLocalOnly: false,
      endSession: true,
      handoverToVps: true,
    }),
  );
  expect(channelOf(service.account('lan-live')).status).toBe('connected');
  await vi.waitFor(() => expect(room.connections).toBe(0));
});
