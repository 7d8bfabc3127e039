/*
 * Tests the reader of the signing quota without a network. In most tests a request stays open
 * until the test answers it, so the state during a reading can be seen as well, and time passes
 * only when the clock is moved. The last test brings its own fetch, because it is about the
 * timeout.
 */
import { expect, test } from 'vitest';
import { createIpSignQuota } from './signQuota.ts';

const start = Date.parse('2026-03-01T12:00:00Z');

/**
 * The reset times come in three forms: a number of milliseconds, an ISO date and none at all. The
 * minute has the fewest left, so it decides what is available now.
 */
const answer = (remaining: number, minute: object = {}) => ({
  code: 200,
  day: { max: 1_000, remaining: 900, reset_at: start + 3_600_000 },
  hour: { max: 100, remaining: 60 },
  minute: { max: 10, remaining, reset_at: new Date(start + 60_000).toISOString(), ...minute },
});

/** A reader whose requests are answered by hand, on a clock that is moved by hand. */
function setUp() {
  const clock = { now: start };
  const requests: ((body: unknown, status?: number) => void)[] = [];
  const loading: boolean[] = [];
  const quota = createIpSignQuota({
    now: () => clock.now,
    onChange: (snapshot) => loading.push(snapshot.loading),
    fetchImpl: () =>
      new Promise((resolve) => {
        requests.push((body, status = 200) => resolve(Response.json(body, { status })));
      }),
  });
  const read = async (body: unknown, status?: number) => {
    // Without force a reading younger than half a minute would be served again. Even with it, the
    // clock must have moved 5 s since the last reading, or no new request goes out and the answer
    // below reaches an old one.
    const reading = quota.refresh({ force: true });
    requests.at(-1)?.(body, status);
    return reading;
  };
  return { clock, requests, loading, quota, read };
}

test('a reading serves everybody who asks, until it is half a minute old', async () => {
  const { clock, requests, loading, quota } = setUp();
  expect(quota.snapshot()).toMatchObject({ stale: true, windows: null, checkedAt: null });

  // The second call joins the open request, although it is forced.
  const both = Promise.all([quota.refresh(), quota.refresh({ force: true })]);
  requests[0]?.(answer(7));
  const [first, second] = await both;
  expect(first).toEqual(second);
  expect(first).toMatchObject({
    loading: false,
    checkedAt: '2026-03-01T12:00:00.000Z',
    stale: false,
    availableNow: 7,
    windows: { day: { resetAt: '2026-03-01T13:00:00.000Z' }, hour: { resetAt: null } },
  });
  expect(loading).toEqual([true, false]);

  // At 4,999 ms even a forced call gets the old reading, and at 29,999 ms an ordinary one still
  // does. The millisecond after that makes it stale.
  clock.now += 4_999;
  await quota.refresh({ force: true });
  clock.now += 25_000;
  await quota.refresh();
  expect(requests).toHaveLength(1);
  clock.now += 1;
  expect(quota.snapshot()).toMatchObject({ stale: true, availableNow: null });
});

test('after a connection the next reading comes at once, and one more when it came too early', async () => {
  const { requests, quota, read } = setUp();
  await read(answer(7));
  quota.invalidate();
  // The clock hasn't moved: invalidating alone lifts both waits.
  const reading = quota.refresh();
  expect(requests).toHaveLength(2);

  // The second request is already under way, so its answer may not count the latest connection.
  // Its numbers are shown, but a third request follows by itself.
  quota.invalidate();
  requests[1]?.(answer(6));
  expect(await reading).toMatchObject({ loading: true, windows: { minute: { remaining: 6 } } });
  expect(requests).toHaveLength(3);
  requests[2]?.(answer(5));
  expect(await quota.refresh()).toMatchObject({ loading: false, availableNow: 5 });
  expect(requests).toHaveLength(3);
});

test('a window that should have been renewed makes the reading stale', async () => {
  const { clock, read, quota } = setUp();
  const resetAt = new Date(start + 1_000).toISOString();
  await read(answer(9, { reset_at: resetAt }));
  // The reading is only a second old, but its minute has just ended, so the 9 left no longer hold.
  clock.now += 1_000;
  expect(quota.snapshot().stale).toBe(true);

  clock.now += 5_000;
  // This reset time had already passed when the answer came. It doesn't make the reading stale, or
  // every new reading would be stale at once.
  await read(answer(10, { reset_at: resetAt }));
  expect(quota.snapshot().stale).toBe(false);
});

// Each case spoils one thing in an answer that would otherwise be accepted.
test.each([
  ['a refusal', answer(5), 503],
  ['another code', { ...answer(5), code: 500 }],
  ['no hour', { ...answer(5), hour: undefined }],
  ['more left than there is', answer(11)],
  ['half a signing', answer(5, { max: 10.5 })],
  ['less than none', answer(-1)],
  ['a date that is none', answer(5, { reset_at: 'soon' })],
])('%s keeps the last reading and says that it failed', async (_, body, status = 200) => {
  const { clock, read } = setUp();
  await read(answer(7));
  clock.now += 5_000;
  // The old numbers stay visible with the time they were read, but none of them counts as
  // available.
  expect(await read(body, status)).toMatchObject({
    error: 'Chưa lấy được hạn mức IP. Bấm Cập nhật để thử lại.',
    loading: false,
    stale: true,
    availableNow: null,
    checkedAt: '2026-03-01T12:00:00.000Z',
    windows: { minute: { remaining: 7 } },
  });
});

test('a signer that does not answer is given up', async () => {
  const quota = createIpSignQuota({
    timeoutMs: 10,
    fetchImpl: (_, options) =>
      new Promise((_resolve, reject) => {
        // This promise settles only through the abort signal: without the timeout the test would
        // hang.
        options?.signal?.addEventListener('abort', () => reject(new Error('aborted')));
      }),
  });
  expect(await quota.refresh()).toMatchObject({ loading: false, stale: true });
});
