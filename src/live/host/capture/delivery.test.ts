/*
 * Drives a delivery against a stub service that notes the size of every batch it gets. `answers`
 * is its script: each call takes the next entry and throws it if it is an Error, and when none is
 * left the batch is taken. The timers are fake, so the one-second limit passes only when a test
 * moves them on.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sampleEvent } from '../../../../standins/samples/sampleEvent.ts';
import type { ServiceResult } from '../../../account/service.ts';
import { fieldsOf, listOf } from '../../../lib/read.ts';
import { createDelivery } from './delivery.ts';
import { createStreamerBuffer } from './streamerBuffer.ts';

const ROOM = { status: 'connected', error: '', isLive: true } as const;
const TAKEN: ServiceResult = { success: true, reply: {} };
const refused = (status: number): ServiceResult => ({ success: false, status, error: 'Không' });
const failed = (cause: object) => new TypeError('fetch failed', { cause });

/** Sizes of the batches, in the order in which they arrive. */
let sizes: number[];
let answers: (ServiceResult | Error | Promise<ServiceResult>)[];

beforeEach(() => {
  vi.useFakeTimers();
  sizes = [];
  answers = [];
});
afterEach(() => vi.useRealTimers());

function withGifts(count: number) {
  const buffer = createStreamerBuffer();
  for (let index = 0; index < count; index += 1) buffer.add(sampleEvent('gift'));
  const delivery = createDelivery({
    service: {
      async localConnectorSessionCall(_, __, body) {
        sizes.push(listOf(fieldsOf(body).events).length);
        const answer = await (answers.shift() ?? TAKEN);
        if (answer instanceof Error) throw answer;
        return answer;
      },
    },
    address: { baseUrl: 'https://service', slug: 'lan', connectorSession: 's' },
    buffer,
    onTaken: () => undefined,
  });
  return { buffer, delivery };
}

// A plain refusal halves the next batch: 10, then 5. Where the gifts may have been counted, an
// empty batch asks first, and once that is answered the same 10 go again, not halved.
test.each([
  ['that refuses', refused(500), [10, 5]],
  ['that can’t be reached', failed({ code: 'ECONNREFUSED', syscall: 'connect' }), [10, 5]],
  ['that breaks off', failed({ code: 'UND_ERR_SOCKET' }), [10, 0, 10]],
  ['that is late', new DOMException('timeout', 'TimeoutError'), [10, 0, 10]],
  ['that is late for its gateway', refused(504), [10, 0, 10]],
])(
  'a service %s gets its gifts again, after a question when it may have counted them',
  async (_, answer, expected) => {
    const { delivery } = withGifts(10);
    answers = [answer];
    while (sizes.length < expected.length) await delivery.send(ROOM);
    expect(sizes).toEqual(expected);
  },
);

test('one event that the service can’t digest does not hold up the rest', async () => {
  const { buffer, delivery } = withGifts(100);
  // Eight refusals halve the limit, rounding up, from 100 down to 1. The ninth batch is taken and
  // puts the limit back to 100, which is why the tenth can empty the buffer.
  answers = Array.from({ length: 8 }, () => refused(400));
  for (let batch = 0; batch < 9; batch += 1) await delivery.send(ROOM);
  expect(sizes).toEqual([100, 50, 25, 13, 7, 4, 2, 1, 1]);
  await delivery.send(ROOM);
  expect(buffer.size).toBe(0);
});

test('a full batch asks for the next one at once, a smaller one does not', async () => {
  const { delivery } = withGifts(250);
  const sent = [await delivery.send(ROOM), await delivery.send(ROOM), await delivery.send(ROOM)];
  expect(sent.map(({ events, goOn }) => [events, goOn])).toEqual([
    [100, true],
    [100, true],
    [50, false],
  ]);
});

test('at the end everything leaves that had arrived, but nobody waits for longer than a second', async () => {
  const { buffer, delivery } = withGifts(250);
  // The last gift is added only when this promise runs. The delivery waits for it before it sends
  // the rest, so 251 gifts leave and not 250.
  await delivery.finish(Promise.resolve().then(() => buffer.add(sampleEvent('gift'))));
  expect(sizes).toEqual([100, 100, 51]);

  buffer.add(sampleEvent('gift'));
  // This answer never comes, so only the time limit can end the farewell.
  answers = [new Promise(() => undefined)];
  const finished = vi.fn();
  delivery.finish().then(finished);
  await vi.advanceTimersByTimeAsync(999);
  expect(finished).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(finished).toHaveBeenCalled();
});
