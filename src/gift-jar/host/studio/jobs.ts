import { randomUUID } from 'node:crypto';
import { messageOf } from '../../../lib/failure.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { JobState } from '../../studio.ts';
import { checkOrder, type JarOrder, withoutKeys } from './jarOrder.ts';
import { failed, type Job } from './job.ts';

export interface JobsOptions {
  /** Those of earlier runs of the desk. */
  readonly earlier: readonly Job[];
  /** Makes the jar and puts it into the library; gives its id. It ends soon after the signal. */
  readonly make: (order: JarOrder, work: JobWork) => Promise<string>;
  readonly onChange: () => void;
  readonly limitMs?: number;
}

/** What the making of a jar tells its job, and hears from it. */
export interface JobWork {
  readonly signal: AbortSignal;
  tell(progress: number, message: string): void;
}

export interface Jobs {
  /** Accepts an order. The id of a known one gives its job, unless that has failed and is to be tried again. */
  submit(order: JarOrder, retry: boolean): { readonly job: Job; readonly isKnown: boolean };
  /** By its own id or that of its request. */
  find(id: string): Job | undefined;
  /** Whether there was something to cancel. */
  cancel(job: Job): boolean;
  /** The last ones, oldest first. */
  list(): readonly Job[];
  stop(): void;
}

const LISTED = 20;
const TOO_LONG = 'Hết thời gian tạo hũ (180 giây).';
const CANCELLED = 'Tác vụ đã bị huỷ bởi người dùng.';

/** Makes one jar after the other. */
export function createJobs({ earlier, make, onChange, limitMs = 180_000 }: JobsOptions): Jobs {
  const jobs = new Map(earlier.map((job) => [job.requestId, job]));
  const waiting: { readonly job: Job; readonly order: JarOrder }[] = [];
  let running: { readonly jobId: string; readonly ends: AbortController } | undefined;
  let isStopped = false;

  /** What is still told of a cancelled job, or of one that another has replaced, counts no more. */
  function change({ requestId, jobId }: Job, next: (job: Job) => Job): void {
    const job = jobs.get(requestId);
    if (isStopped || job?.jobId !== jobId || job.cancelled) return;
    jobs.set(requestId, next(job));
    onChange();
  }

  async function work(): Promise<void> {
    if (running) return;
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const { job, order } = next;
      const ends = new AbortController();
      running = { jobId: job.jobId, ends };
      await run(job, order, ends);
      running = undefined;
    }
  }

  async function run(job: Job, order: JarOrder, ends: AbortController): Promise<void> {
    const late = Promise.withResolvers<never>();
    const deadline = setTimeout(() => {
      const reason = new Error(TOO_LONG);
      late.reject(reason);
      ends.abort(reason);
    }, limitMs);
    const tell = (progress: number, message: string) =>
      change(job, (now) => ({ ...now, progress, progressPercent: progress, message }));

    change(job, (now) => entered(now, 'DANG_CHAY'));
    tell(10, 'Đang chuẩn bị tham số và cấu trúc hũ...');
    try {
      checkOrder(order);
      tell(30, 'Đang kết nối dịch vụ tạo ảnh AI...');
      // A cancelled making is waited for, so that no other one meets it in ChatGPT's window.
      const skinId = await Promise.race([make(order, { signal: ends.signal, tell }), late.promise]);
      change(job, (now) => ({ ...entered(now, 'XONG'), skinId }));
      tell(100, 'Hoàn tất tạo Hũ Quà thành công!');
    } catch (failure) {
      const reason = ends.signal.aborted ? ends.signal.reason : failure;
      const code = (reason instanceof Refusal && reason.code) || 'GENERATE_FAILED';
      const message = withoutKeys(messageOf(reason)) || 'Không tạo được hũ quà mới.';
      change(job, (now) => failed(entered(now, 'LOI'), code, message));
    } finally {
      clearTimeout(deadline);
    }
  }

  return {
    submit(order, retry) {
      const known = jobs.get(order.requestId);
      if (known && !(retry && known.state === 'LOI')) return { job: known, isKnown: true };

      const job = newJob(order);
      jobs.set(order.requestId, job);
      onChange();
      waiting.push({ job, order });
      void work();
      return { job: jobs.get(order.requestId) ?? job, isKnown: false };
    },
    find: (id) => [...jobs.values()].find((job) => job.jobId === id || job.requestId === id),
    cancel(job) {
      const isRunning = running?.jobId === job.jobId;
      const place = waiting.findIndex((one) => one.job.jobId === job.jobId);
      if (!isRunning && place < 0) return false;

      const reason = isRunning ? CANCELLED : 'Tác vụ đã bị huỷ trước khi chạy.';
      change(job, (now) => ({ ...failed(now, 'CANCELLED', reason), cancelled: true }));
      if (isRunning) running?.ends.abort(new Error(reason));
      else waiting.splice(place, 1);
      return true;
    },
    list: () => [...jobs.values()].slice(-LISTED),
    stop() {
      isStopped = true;
      waiting.length = 0;
      running?.ends.abort();
    },
  };
}

const entered = (job: Job, state: JobState): Job => ({
  ...job,
  state,
  status: state,
  history: [...job.history, state],
  updatedAt: Date.now(),
});

function newJob({ requestId, titleText, prompt, styleSuggestion }: JarOrder): Job {
  const now = Date.now();
  return {
    requestId,
    jobId: `job-${now}-${randomUUID().slice(0, 8)}`,
    state: 'CHO',
    status: 'CHO',
    history: ['GIU', 'CHO'],
    createdAt: now,
    updatedAt: now,
    // Without a provider of its own, the studio can always fall back to drawing by itself.
    demoMode: true,
    retryCount: 0,
    progress: 0,
    progressPercent: 0,
    message: 'Đang xếp hàng đợi...',
    payloadSummary: {
      titleText: titleText.slice(0, 24),
      prompt: prompt.slice(0, 400),
      styleSuggestion: styleSuggestion.slice(0, 80),
    },
    error: null,
    errorCode: null,
    errorText: null,
    cancelled: false,
  };
}
