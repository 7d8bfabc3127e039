import { pause } from '../lib/pause.ts';
import { type Fields, fieldsOf, own, textOf } from '../lib/read.ts';

/** What becomes of an uploaded file's background. */
export type ProcessingMode = 'none' | 'green' | 'black' | 'alpha' | 'jar_image_3d';

/** As status texts name them. */
export const PROCESSING_MODE_LABELS: Readonly<Record<ProcessingMode, string>> = Object.freeze({
  none: 'giữ nguyên',
  green: 'xóa phông xanh',
  black: 'xóa phông đen',
  alpha: 'tách Alpha / VAP',
  jar_image_3d: 'tách kính hũ 2.5D',
});

/** What an upload field offers. */
export const PROCESSING_MODE_OPTIONS: readonly (readonly [ProcessingMode, string])[] = [
  ['none', 'Giữ nguyên'],
  ['green', 'Xoá phông xanh'],
  ['black', 'Xoá phông đen'],
  ['alpha', 'Alpha / VAP'],
];

export function getProcessingModeLabel(mode: string): string {
  return own(PROCESSING_MODE_LABELS, mode) ?? PROCESSING_MODE_LABELS.alpha;
}

export type UploadPhase = 'uploading' | 'processing' | 'completed';

export interface WaitOptions {
  /** Hears in words what happens right now. */
  readonly onStatus?: (text: string, phase: UploadPhase) => void;
  readonly intervalMs?: number;
  readonly maxAttempts?: number;
  /** The route that tells of a job, without the job's id. */
  readonly statusUrlPrefix?: string;
  readonly fetchJson?: (url: string) => Promise<unknown>;
  readonly sleep?: (ms: number) => Promise<unknown>;
  /** Gives up the wait. */
  readonly signal?: AbortSignal;
}

const readJson = async (url: string): Promise<unknown> =>
  (await fetch(url, { cache: 'no-store' })).json();

/**
 * Waits until the background of an uploaded file is removed, on this machine or at the service, and gives the job's
 * record. An upload that started no job is done at once.
 */
export async function waitForProcessedUpload(
  answer: Fields,
  options: WaitOptions = {},
): Promise<Fields> {
  const { onStatus, intervalMs = 2_000, maxAttempts = 300, signal } = options;
  const { statusUrlPrefix = '/api/video-processing/' } = options;
  const { fetchJson = readJson, sleep = pause } = options;

  const jobId = textOf(answer.processingJobId);
  const mode = textOf(answer.processingMode);
  if (!answer.processing || !jobId) {
    return { status: 'completed', url: textOf(answer.url), processingMode: mode || 'none' };
  }

  const label = getProcessingModeLabel(mode);
  const place = answer.processingLocation === 'desktop' ? ' trên máy này' : '';
  onStatus?.(`Đang ${label}${place} và tối ưu tệp...`, 'processing');

  for (let attempt = 0; attempt < maxAttempts; attempt += 1) {
    await sleep(intervalMs);
    signal?.throwIfAborted();
    const reply = fieldsOf(await fetchJson(statusUrlPrefix + encodeURIComponent(jobId)));
    if (!reply.success) {
      throw new Error(textOf(reply.error) || 'Không đọc được trạng thái xử lý tệp');
    }
    const job = fieldsOf(reply.job);
    if (job.status === 'failed') throw new Error(textOf(job.error) || 'Tách nền tệp thất bại');
    if (job.status === 'completed') {
      onStatus?.(`Đã ${label}`, 'completed');
      return job;
    }
  }
  throw new Error('Xử lý tệp quá 10 phút, vui lòng thử lại');
}
