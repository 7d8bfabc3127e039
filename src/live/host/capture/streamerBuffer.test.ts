import { expect, test } from 'vitest';
import { Refusal } from '../../../lib/refusal.ts';
import { sampleEvent } from '../../sampleEvent.ts';
import { createStreamerBuffer } from './streamerBuffer.ts';

/** A buffer whose batches fail as long as there are failures. Every event sets the clock to its own time. */
function setUp(...failures: unknown[]) {
  const sent: number[][] = [];
  const clock = { now: 0 };
  const buffer = createStreamerBuffer(
    async (events) => {
      sent.push(events.map(({ timestamp }) => timestamp));
      if (failures.length > 0) throw failures.shift();
    },
    () => clock.now,
  );
  const add = (timestamp: number) => {
    clock.now = timestamp;
    buffer.add({ ...sampleEvent('like'), timestamp });
  };
  return { sent, clock, buffer, add };
}

test('events leave oldest first, a hundred at a time', async () => {
  const { sent, buffer, add } = setUp();
  for (let index = 0; index < 250; index += 1) add(100_000 + index);
  for (let batch = 0; batch < 4; batch += 1) await buffer.flush();
  expect(sent.map((batch) => [batch.length, batch[0]])).toEqual([
    [100, 100_000],
    [100, 100_100],
    [50, 100_200],
    [0, undefined],
  ]);
});

test('the newest two thousand wait, and none for longer than fifteen seconds', async () => {
  const { sent, clock, buffer, add } = setUp();
  for (let index = 0; index < 2001; index += 1) add(100_000 + index);
  expect(buffer.size).toBe(2000);

  clock.now = 115_050;
  await buffer.flush();
  expect(sent[0]?.[0]).toBe(100_051);
});

test.each([
  ['busy', new Refusal(500, 'Máy chủ đang bận'), [[1], [1, 2]]],
  ['out of reach', new Error('socket hang up'), [[1], [1, 2]]],
  ['no longer this machine’s', new Refusal(409, 'Phiên đã kết thúc'), [[1], [2]]],
])('what was sent to a service that is %s', async (_, failure, batches) => {
  const { sent, buffer, add } = setUp(failure);
  add(1);
  await expect(buffer.flush()).rejects.toBe(failure);
  add(2);
  await buffer.flush();
  expect(sent).toEqual(batches);
});
