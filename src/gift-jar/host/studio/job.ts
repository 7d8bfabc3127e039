import { finiteOr } from '../../../lib/numbers.ts';
import { choiceOr } from '../../../lib/otherwise.ts';
import { fieldsOf, listOf, textOf } from '../../../lib/read.ts';
import { type JarStudioJob, JOB_STATES } from '../../studio.ts';

/** A job as it is kept: its jar stands in the library. */
export type Job = Omit<JarStudioJob, 'skin'>;

const INTERRUPTED = 'Tác vụ bị gián đoạn do ứng dụng khởi động lại.';

/** The job with an end that it did not want. */
export function failed(job: Job, errorCode: string, error: string): Job {
  return {
    ...job,
    state: 'LOI',
    status: 'LOI',
    error,
    errorCode,
    errorText: error,
    message: error,
  };
}

/** A job of an earlier run of the desk, without what it was asked with. One that was under way goes no further. */
export function readJob(stored: unknown): Job | undefined {
  const fields = fieldsOf(stored);
  const jobId = textOf(fields.jobId) || textOf(fields.requestId);
  if (!jobId) return;

  const { titleText, prompt, styleSuggestion } = fieldsOf(fields.payloadSummary);
  const state = choiceOr(fields.state, ['XONG', 'LOI'] as const, 'CHO');
  const progress = finiteOr(fields.progress, 0);
  const error = textOf(fields.error) || null;
  const job: Job = {
    requestId: textOf(fields.requestId) || jobId,
    jobId,
    state,
    status: state,
    history: JOB_STATES.filter((one) => listOf(fields.history).includes(one)),
    createdAt: finiteOr(fields.createdAt, 0),
    updatedAt: finiteOr(fields.updatedAt, 0),
    demoMode: fields.demoMode === true,
    retryCount: 0,
    progress,
    progressPercent: progress,
    message: textOf(fields.message),
    payloadSummary: {
      titleText: textOf(titleText),
      prompt: textOf(prompt),
      styleSuggestion: textOf(styleSuggestion),
    },
    error,
    errorCode: textOf(fields.errorCode) || null,
    errorText: error,
    cancelled: fields.cancelled === true,
    ...(textOf(fields.skinId) && { skinId: textOf(fields.skinId) }),
  };
  return state === 'CHO' ? failed(job, 'INTERRUPTED', INTERRUPTED) : job;
}
