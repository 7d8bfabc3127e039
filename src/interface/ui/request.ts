import { createLimit } from '../../lib/limit.ts';
import { type Fields, fieldsOf, isFields, textOf } from '../../lib/read.ts';
import { desk } from './desk.ts';
import { accountSignal } from './store.ts';

/** The route's own fields, or why there is none of them. */
export type LocalReply<T> =
  | (T & { readonly success: true })
  | (Partial<T> & { readonly success: false; readonly error: string; readonly code?: string });

/** Routes that answer for one account: the host refuses a window that still shows another one. */
const NAMES_THE_ACCOUNT = /^\/local\/(action|live-connector|studio-|gift-jar-studio|effect-studio)/;
/** The service's routes below the account's own address. */
const OF_THE_CHANNEL = /^\/[^/]+\/api\//;
const WAITS_FOR_SERVICE = /\?remote=1$|^(\/[^/]+)?\/api\//;

/**
 * Chromium opens six connections to the host. Calls that wait for the web service share half of them, so that a
 * hanging service leaves a way for everything on this machine, and for the state, which the host tells in any case.
 */
const serviceCalls = createLimit(3);

function send(path: string, init: RequestInit): Promise<Response> {
  if (!WAITS_FOR_SERVICE.test(path)) return fetch(path, init);
  return serviceCalls(async () => {
    init.signal?.throwIfAborted();
    return fetch(path, init);
  });
}

const asJson = (body: unknown) => ({
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify(body),
});

/**
 * Asks the host: GET without a body, else POST. Host and interface come from one build, so the answer is what the route
 * promises; a refusal is an answer too. Without a connection the call fails, and so does one for an account that has
 * left meanwhile.
 */
export async function localApi<T extends object = object>(
  path: string,
  body?: unknown,
  signal?: AbortSignal,
): Promise<LocalReply<T>> {
  const named = NAMES_THE_ACCOUNT.test(path);
  const ends = [signal, named || OF_THE_CHANNEL.test(path) ? accountSignal() : undefined];
  const { headers, ...content } = body === undefined ? { headers: {} } : asJson(body);
  const response = await send(path, {
    method: body === undefined ? 'GET' : 'POST',
    headers: { ...headers, ...(named && { 'X-Quorvela-Tenant': desk.get().tenantScope }) },
    ...content,
    signal: AbortSignal.any(ends.filter((end) => end !== undefined)),
  });
  // What is no record is no success, whatever its status says.
  let answer = await response.json().catch(() => null);
  if (!isFields(answer)) answer = { success: false };

  // The effect studio refuses with a code of its own; without one the host refuses the window.
  if (response.status === 403 && !path.includes('/api/') && !answer.code) {
    desk.set({ locked: true });
    throw new Error('locked');
  }
  return { error: '', ...answer, success: answer.success ?? response.ok };
}

/** Asks the web service through the host. Anything but a success fails, with a sentence for the user. */
export async function requestJson(path: string, method = 'GET', body?: unknown): Promise<Fields> {
  const response = await send(path, {
    method,
    signal: accountSignal(),
    ...(body !== undefined && asJson(body)),
  });
  const answer = fieldsOf(await response.json().catch(() => ({})));
  if (response.ok && answer.success === true) return answer;

  const reason = textOf(answer.error) || textOf(answer.message);
  throw new Error(reason || `Không lưu được dữ liệu (HTTP ${response.status})`);
}

/**
 * Sends a file to the web service through the host, which refuses it when another account has signed in meanwhile. An
 * answer that is no JSON is an empty one.
 */
export async function sendForm(path: string, form: FormData, signal: AbortSignal): Promise<Fields> {
  const response = await send(path, {
    method: 'POST',
    headers: { 'X-Quorvela-Tenant': desk.get().tenantScope },
    body: form,
    signal: AbortSignal.any([signal, accountSignal()]),
  });
  return fieldsOf(await response.json().catch(() => ({})));
}
