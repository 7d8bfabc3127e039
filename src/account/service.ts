import type { Fields } from '../lib/read.ts';
import type { SessionRecord } from './session.ts';

export interface ServiceCall {
  /** Below the account's own address: "/api/config" for "/{slug}/api/config". */
  readonly path: string;
  readonly method?: 'GET' | 'POST';
  /** Sent as JSON. */
  readonly body?: unknown;
  readonly timeoutMs: number;
  readonly signal?: AbortSignal;
  /** The call goes out as this machine session of the live capture (may be empty), without the account's credentials. */
  readonly connectorSession?: string;
}

export interface ServiceReply {
  readonly status: number;
  readonly ok: boolean;
  /** The JSON record of the answer; empty when it held none. */
  readonly body: Fields;
}

/**
 * The web service, as the account that is signed in. Redirects are refused.
 * Every HTTP answer is a reply, a 401 included; only a lost connection or a time-out rejects.
 */
export interface ServiceClient {
  call(session: SessionRecord, call: ServiceCall): Promise<ServiceReply>;
}
