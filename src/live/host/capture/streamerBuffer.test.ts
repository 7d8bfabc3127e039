/*
 * Checks in which order the buffer hands out events, how long they wait after each outcome, and
 * which gifts it reports as taken. The tests fill a buffer, take batches out and settle them at
 * once. The clock moves only when a test sets it, so the limits can be checked to the second.
 */
import { expect, test } from 'vitest';
import { sampleEvent } from '../../../../standins/samples/sampleEvent.ts';
import { createStreamerBuffer, type GiftCount, type Outcome } from './streamerBuffer.ts';

/** A buffer whose events are told apart by name, and a clock in seconds. */
function setUp() {
  const clock = { now: 0 };
  const taken: string[] = [];
  const buffer = createStreamerBuffer({
    onTaken: (gifts: readonly GiftCount[]) => taken.push(...gifts.map(({ gift }) => gift)),
    now: () => clock.now * 1_000,
  });
  const add = (...names: readonly string[]) => {
    for (const name of names) {
      // The name decides the queue: 'gift a' waits with the gifts, 'comment 0' with the others.
      const type = name.startsWith('gift') ? 'gift' : 'comment';
      buffer.add(sampleEvent(type, { eventId: name }), { gift: name, total: 1 });
    }
  };
  const send = (outcome: Outcome, most = 100) => {
    const { events, settle } = buffer.next(most);
    settle(outcome);
    return events.map(({ payload }) => payload.eventId);
  };
  return { clock, taken, buffer, add, send };
}

const named = (name: string, count: number) =>
  Array.from({ length: count }, (_, index) => `${name} ${index}`);

test('gifts are never pushed out and go first; what goes together keeps its order', () => {
  const { buffer, add, send } = setUp();
  add('gift a', ...named('comment', 3_000), 'gift b');
  // Of the 3,000 comments the newest 2,000 stay, 1000 to 2999, beside the two gifts.
  expect(buffer.size).toBe(2_002);
  // The two gifts are picked first, which leaves room for one comment; the batch is then sorted by
  // arrival.
  expect(send('taken', 3)).toEqual(['gift a', 'comment 1000', 'gift b']);
  expect(send('taken', 2)).toEqual(['comment 1001', 'comment 1002']);
});

test.each<[Outcome, number, readonly string[]]>([
  ['refused', 14, ['gift', 'comment']],
  ['refused', 599, ['gift']],
  ['refused', 600, []],
  ['unanswered', 14, ['gift', 'comment']],
  ['unanswered', 15, []],
])('when a batch was %s, after %i s there still wait %o', (outcome, seconds, waiting) => {
  const { clock, taken, add, send } = setUp();
  add('gift', 'comment');
  send(outcome);
  clock.now = seconds;
  expect(send('refused')).toEqual(waiting);
  // What may have been counted must not come back after a restart either.
  expect(taken.includes('gift')).toBe(outcome === 'unanswered' && seconds === 15);
});

test('gifts that may have been counted go alone', () => {
  const { add, send } = setUp();
  add('gift a', 'gift b');
  // Both gifts are now in doubt, so the next batch ends before 'gift c', although 100 would fit.
  send('unanswered');
  add('gift c');
  expect(send('taken')).toEqual(['gift a', 'gift b']);
  expect(send('taken')).toEqual(['gift c']);
});

test('one event that the service refuses makes way for the others', () => {
  const { add, send } = setUp();
  add('gift a', 'gift b', 'gift c');
  expect(send('refused', 2)).toEqual(['gift a', 'gift b']);
  // Refused alone, 'gift a' goes to the end of its queue, which is then b, c, a.
  expect(send('refused', 1)).toEqual(['gift a']);
  expect(send('taken', 2)).toEqual(['gift b', 'gift c']);
  expect(send('taken', 2)).toEqual(['gift a']);
});
