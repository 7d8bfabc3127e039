/*
 * Turns text into an audio clip by posting it to the service under the signed-in account. The
 * account is checked twice: its channel must match the job before the request, and it must still
 * be current once the sound has arrived. Bad answers become a Refusal with a status, while errors
 * thrown by the fetch, such as an abort, pass through to the caller.
 */
import type { Accounts } from '../../account/account.ts';
import { fetchWithin } from '../../account/host/fetchWithin.ts';
import { authHeaders } from '../../account/host/serviceRequest.ts';
import { finiteNumberOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';

export interface VoiceJob {
  /** The channel that the speech is for. */
  readonly tenant: string;
  readonly worldId: string;
  readonly eventId: string;
  readonly text: string;
  readonly voiceId: string;
  readonly model: string;
  readonly signal?: AbortSignal;
}

export interface VoiceClip {
  readonly buffer: Buffer;
  readonly mime: string;
  /** 0 when the service doesn't tell. */
  readonly durationMs: number;
}

const TIMEOUT_MS = 75_000;
const MAX_BYTES = 25 * 1024 * 1024;

/** Speaks with the service's voices, for the signed-in channel alone. */
export function createWebVoice(accounts: Accounts): (job: VoiceJob) => Promise<VoiceClip> {
  // `tenant` and `signal` are taken out here because the rest of the job is sent as the JSON body;
  // the tenant goes into the path instead.
  return async ({ tenant, signal, ...job }) => {
    const account = accounts.current();
    if (account?.session.tenantSlug !== tenant) {
      throw new Refusal(401, 'Cần đăng nhập đúng tài khoản để tạo giọng Web');
    }

    const timeout = AbortSignal.timeout(TIMEOUT_MS);
    const url = `${account.session.baseUrl}/${tenant}/api/tiktok/local-world-tts`;
    // Whichever comes first aborts the request, the caller's signal or the 75 seconds.
    const answer = await fetchWithin(url, {
      method: 'POST',
      headers: { ...authHeaders(account.session), 'Content-Type': 'application/json' },
      body: JSON.stringify(job),
      signal: signal ? AbortSignal.any([signal, timeout]) : timeout,
    });
    const mime = answer.headers.get('content-type') ?? '';
    if (!answer.ok || !/^audio\//i.test(mime)) {
      throw new Refusal(502, 'Không tạo được giọng Web cho nghi thức');
    }

    const buffer = Buffer.from(await answer.arrayBuffer());
    if (!account.isCurrent()) {
      throw new Refusal(409, 'Tài khoản đã thay đổi trong lúc tạo giọng');
    }
    // The size is known only after the whole body was read. A clip of exactly 26,214,400 bytes
    // still passes.
    if (buffer.length === 0 || buffer.length > MAX_BYTES) {
      throw new Refusal(502, 'Âm thanh Web không hợp lệ');
    }
    const durationMs = finiteNumberOf(answer.headers.get('x-audio-duration-ms')) ?? 0;
    return { buffer, mime, durationMs };
  };
}
