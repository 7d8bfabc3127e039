/*
 * Drives the job queue with a fake `make` whose promises the tests settle by hand, so each test
 * decides when a making ends. Calls are recorded in `makings` in the order the queue begins them,
 * and its length shows whether a job's turn has come. Orders pass through the real readOrder,
 * whose defaults fill in what a test leaves out.
 */
import { expect, test, vi } from 'vitest';
import { readOrder } from './jarOrder.ts';
import { createJobs, type JobWork } from './jobs.ts';

/** The queue, with makings that end when the test says so. */
function start(limitMs = 60_000) {
  const makings: (JobWork & PromiseWithResolvers<string>)[] = [];
  const jobs = createJobs({
    earlier: [],
    limitMs,
    onChange: () => undefined,
    make(_, work) {
      const making = { ...work, ...Promise.withResolvers<string>() };
      makings.push(making);
      return making.promise;
    },
  });
  const submit = (requestId: string, retry = false) =>
    jobs.submit(readOrder({ requestId }), retry).job;
  return { jobs, makings, submit };
}

test('one jar is made after the other, and a known request makes no second one', async () => {
  const { jobs, makings, submit } = start();
  // submit runs the queue up to its first await, so the first job is already under way when submit
  // returns.
  expect([submit('a').state, submit('b').state]).toEqual(['DANG_CHAY', 'CHO']);
  expect(submit('a').jobId).toBe(jobs.find('a')?.jobId);
  makings[0]?.resolve('jar-a');
  await vi.waitFor(() => expect(makings).toHaveLength(2));
  expect(jobs.find('a')).toMatchObject({
    skinId: 'jar-a',
    history: ['GIU', 'CHO', 'DANG_CHAY', 'XONG'],
  });
});

test('a cancelled making is waited for, and its end says nothing about the retry', async () => {
  const { jobs, makings, submit } = start();
  expect(jobs.cancel(submit('a'))).toBe(true);
  expect(makings[0]?.signal.aborted).toBe(true);
  expect(jobs.find('a')).toMatchObject({ state: 'LOI', errorCode: 'CANCELLED', cancelled: true });

  // The cancelled making has not ended and still holds the queue, so the retry has to wait.
  expect(submit('a', true).state).toBe('CHO');
  makings[0]?.tell(80, 'late');
  makings[0]?.resolve('late');
  await vi.waitFor(() => expect(makings).toHaveLength(2));
  // The retry has a new jobId, so what the old making told and gave is ignored; 30 is the last
  // progress told before make is called.
  expect(jobs.find('a')).toMatchObject({ state: 'DANG_CHAY', progress: 30 });

  const waiting = submit('b');
  expect(jobs.cancel(waiting)).toBe(true);
  expect(jobs.cancel(waiting)).toBe(false);
  expect(jobs.find('b')?.error).toBe('Tác vụ đã bị huỷ trước khi chạy.');
});

test('a making that never ends gives way at its deadline, and the job says so', async () => {
  const { jobs, makings, submit } = start(20);
  submit('a');
  submit('b');
  // Neither making is settled: after 20 ms the deadline's rejection wins the race and frees the
  // queue for the second.
  await vi.waitFor(() => expect(makings).toHaveLength(2));
  expect(jobs.find('a')).toMatchObject({
    error: 'Hết thời gian tạo hũ (180 giây).',
    errorCode: 'GENERATE_FAILED',
  });
});

test.each([
  [{ titleText: '🎁'.repeat(25) }, 'TITLE_TOO_LONG'],
  [{ prompt: '' }, 'MISSING_PROMPT'],
  [{ prompt: 'x'.repeat(401) }, 'PROMPT_TOO_LONG'],
])('an order is refused: %o', (wish, code) => {
  const { jobs } = start();
  // checkOrder throws before the first await, so the job has already failed when submit returns
  // it.
  expect(jobs.submit(readOrder(wish), false).job).toMatchObject({ state: 'LOI', errorCode: code });
});
