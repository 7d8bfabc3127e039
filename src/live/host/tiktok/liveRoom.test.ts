/*
 * Drives a real room through a scripted connection on fake time. Each attempt takes its answers
 * from the script and is recorded with its moment and room id, while the room's reports gather in
 * a list. The tests then check when the room tries again, which id it enters and which statuses it
 * tells.
 */
import { EventEmitter } from 'node:events';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createLiveRoom, type LiveRoom } from './liveRoom.ts';
import { LIBRARY_SIGNING } from './roomSigning.ts';

const FOUND = '7123456789012';
const REMEMBERED = '7999999999999';

/** Takes its answers from here; a rejected one is an error. */
const script = {
  isLive: [] as (boolean | Error)[],
  connect: [] as (Error | undefined)[],
};
const attempts: { readonly at: number; readonly roomId: string | undefined }[] = [];
/**
 * The one built last. Each attempt of the room builds another, so events must be emitted on this
 * one to be heard.
 */
let connection: ScriptedConnection;

class ScriptedConnection extends EventEmitter {
  roomId = '';
  readonly disconnect = async () => undefined;

  constructor() {
    super();
    connection = this;
  }
  async fetchIsLive() {
    // With nothing scripted the streamer is live. An error leaves the room id empty, so the room
    // has to fall back on the hint.
    const answer = script.isLive.shift() ?? true;
    if (answer instanceof Error) throw answer;
    this.roomId = FOUND;
    return answer;
  }
  async connect(roomId?: string) {
    attempts.push({ at: Date.now(), roomId });
    const failure = script.connect.shift();
    if (failure) throw failure;
  }
}

let room: LiveRoom;
let reports: string[];

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  vi.useFakeTimers();
  attempts.length = 0;
  reports = [];
  room = createLiveRoom({
    tenantSlug: 'lan',
    username: 'lan.live',
    Connection: ScriptedConnection,
    signing: LIBRARY_SIGNING,
    roomIdHint: () => REMEMBERED,
    roomIdCache: { get: () => undefined, remember: () => undefined, forget: () => undefined },
    // Fails on every event: the test that emits a like also shows that the room outlives it.
    onEvent: () => {
      throw new Error('a consumer failed');
    },
    // Looks the variable up at each report, so a test may put a fresh array in its place.
    onStatus: (status) => reports.push(status),
  });
});

afterEach(() => {
  room.close();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('failures are tried again ever later, up to a minute, until one succeeds', async () => {
  script.connect = Array.from({ length: 14 }, () => new Error('ECONNRESET'));
  // Thirteen failures, then a success. The waits add up to 450 s, well within the 1,000 s that
  // pass.
  script.connect[13] = undefined;
  void room.connect();
  await vi.advanceTimersByTimeAsync(1_000_000);
  const waits = attempts.slice(1).map(({ at }, index) => (at - (attempts[index]?.at ?? 0)) / 1000);
  expect(waits).toEqual([5, 10, 15, 20, 25, 30, 35, 40, 45, 50, 55, 60, 60]);

  // The success has reset the growing wait: the next attempt comes within 5 s, not after another
  // 60.
  connection.emit('disconnected');
  await vi.advanceTimersByTimeAsync(5_000);
  expect(attempts).toHaveLength(15);
});

test('a connection that had stood for a minute comes back at once, one that fails sooner waits', async () => {
  await room.connect();
  await vi.advanceTimersByTimeAsync(60_000);
  // The first connection stood for 60 s and is replaced after 250 ms. Its successor drops at once
  // and waits 5 s.
  for (const waitMs of [250, 5_000]) {
    const { length } = attempts;
    connection.emit('disconnected');
    await vi.advanceTimersByTimeAsync(waitMs - 1);
    expect(attempts).toHaveLength(length);
    await vi.advanceTimersByTimeAsync(1);
    expect(attempts).toHaveLength(length + 1);
  }
});

test('a pending wait for the signer is never cut short, and replaces a shorter one', async () => {
  await room.connect();
  connection.emit('disconnected');
  connection.emit('disconnected');
  // This error counts as a rate limit of the signer, so the second attempt is followed by a wait
  // of 300 s.
  script.connect = [new TypeError("reading 'retry-after'")];
  await vi.advanceTimersByTimeAsync(5_000);
  expect(attempts).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(299_999);
  expect(attempts).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(1);
  expect(attempts).toHaveLength(3);
});

test('only the second answer in a row that the streamer is gone counts', async () => {
  await room.connect();
  reports = [];
  // The count of offline answers runs 1, 0, 1, 0, 1: a live answer and a failure both reset it.
  // The next offline answer makes it 2.
  script.isLive = [false, true, false, new Error('HTTP 503'), false];
  for (let check = 0; check < 5; check++) await room.checkLive();
  expect(reports).toEqual([]);

  script.isLive = [false];
  await room.checkLive();
  expect(reports).toEqual(['disconnected']);
});

test('without an answer of TikTok, a room that a viewer has just shown to be live is entered again', async () => {
  await room.connect();
  connection.emit('like', { count: 1 });
  connection.emit('disconnected');
  script.isLive = [new Error('HTTP 503')];
  await vi.advanceTimersByTimeAsync(5_000);
  expect(reports).toEqual(['connecting', 'connected', 'error', 'connecting', 'connected']);
  // The second attempt got no id from TikTok, and the cache is empty, so the hint is used.
  expect(attempts.map(({ roomId }) => roomId)).toEqual([FOUND, REMEMBERED]);

  // By the next attempt the like is 40 s old, past the 30 s for which it counts, so the room waits
  // instead of entering.
  await vi.advanceTimersByTimeAsync(30_000);
  connection.emit('disconnected');
  script.isLive = [new Error('HTTP 503')];
  await vi.advanceTimersByTimeAsync(5_000);
  expect(reports.slice(5)).toEqual(['error', 'connecting', 'disconnected']);
});
