import { fieldsOf, parseJson, textOf } from '../../lib/read.ts';
import type { ServiceReply } from '../service.ts';
import type { SessionRecord } from '../session.ts';

export interface ServiceRequest {
  readonly method?: 'GET' | 'POST';
  readonly headers?: Readonly<Record<string, string>>;
  /** Sent as JSON. */
  readonly body?: unknown;
  readonly timeoutMs: number;
  readonly signal?: AbortSignal | undefined;
}

/** The credentials of a session: never sent to any address but its own. */
export function authHeaders(session: SessionRecord): Readonly<Record<string, string>> {
  return {
    Authorization: `Bearer ${session.token}`,
    ...(session.deviceId && { 'X-Quorvela-Device': session.deviceId }),
  };
}

/** One request to the web service. A redirect fails, since it could carry credentials elsewhere. */
export async function requestService(
  client: typeof fetch,
  url: string,
  { method = 'GET', headers, body, timeoutMs, signal }: ServiceRequest,
): Promise<ServiceReply> {
  const timeout = AbortSignal.timeout(timeoutMs);
  const response = await client(url, {
    method,
    headers: { ...headers, ...(method === 'POST' && { 'Content-Type': 'application/json' }) },
    redirect: 'error',
    signal: signal ? AbortSignal.any([signal, timeout]) : timeout,
    ...(body !== undefined && { body: JSON.stringify(body) }),
  });
  return {
    status: response.status,
    ok: response.ok,
    body: fieldsOf(parseJson(await response.text())),
  };
}

/** Whether a request that failed can't have reached the service: no connection stood that would have carried it. */
export function neverSent(failure: unknown): boolean {
  const cause = failure instanceof Error ? failure.cause : undefined;
  const { code, syscall } = fieldsOf(cause);
  return (
    // Every address of the host was tried.
    cause instanceof AggregateError ||
    syscall === 'connect' ||
    syscall === 'getaddrinfo' ||
    /^UND_ERR_CONNECT_TIMEOUT$|^ERR_TLS|CERT/.test(textOf(code))
  );
}
