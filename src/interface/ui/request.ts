import { createLimit } from '../../lib/limit.ts';
import { type Fields, fieldsOf, isFields, textOf } from '../../lib/read.ts';
import {
  type ActionCall,
  type ActionTypes,
  type Call,
  type CallRules,
  WINDOW_REFUSED,
} from '../../server/call.ts';
import { desk } from './desk.ts';
import { accountSignal } from './store.ts';

/** The answer's own fields, or why there is none of them. */
export type Reply<T> =
  | (T & { readonly success: true })
  | (Partial<T> & { readonly success: false; readonly error: string; readonly code?: string });

/**
 * Chromium opens six connections to the host. Calls that wait for the web service share half of them, so that a
 * hanging service leaves a way for everything on this machine, and for the state, which the host tells in any case.
 */
const serviceCalls = createLimit(3);

function send(path: string, init: RequestInit, asksService: boolean): Promise<Response> {
  if (!asksService) return fetch(path, init);
  return serviceCalls(async () => {
    init.signal?.throwIfAborted();
    return fetch(path, init);
  });
}

const asJson = (body: unknown) => ({
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify(body),
});

const anyOf = (signals: readonly (AbortSignal | undefined)[]) =>
  AbortSignal.any(signals.filter((signal) => signal !== undefined));

/** A refusal is an answer too. What is no record is no success, whatever its status says. */
async function readReply(response: Response): Promise<Reply<Fields>> {
  const answer: unknown = await response.json().catch(() => null);
  const fields: Fields = isFields(answer) ? answer : { success: false };
  const success = fields.success ?? response.ok;
  return success === true
    ? { ...fields, success }
    : { ...fields, success: false, error: textOf(fields.error) };
}

type Given<Asked extends object> = object extends Asked
  ? [asked?: Asked, signal?: AbortSignal]
  : [asked: Asked, signal?: AbortSignal];

/**
 * Asks the host. Both sides come from one build, so the answer is what the call promises. Without a connection it
 * fails, and so does a call of an account that has left meanwhile.
 */
export async function localApi<Actions extends ActionTypes, Action extends keyof Actions>(
  call: ActionCall<Actions>,
  asked: { readonly action: Action } & Actions[Action][0],
  signal?: AbortSignal,
): Promise<Reply<Actions[Action][1]>>;
export async function localApi<Asked extends object, Answer extends object>(
  call: Call<Asked, Answer>,
  ...given: Given<NoInfer<Asked>>
): Promise<Reply<Answer>>;
export async function localApi(
  { method, path, ofAccount = false, asksService = false }: CallRules,
  asked: object = {},
  signal?: AbortSignal,
): Promise<Reply<Fields>> {
  const query = new URLSearchParams(method === 'GET' ? Object.entries(asked) : []);
  const { headers, ...content } = method === 'GET' ? { headers: {} } : asJson(asked);
  const response = await send(
    query.size > 0 ? `${path}?${query}` : path,
    {
      method,
      headers: { ...headers, ...(ofAccount && { 'X-Quorvela-Tenant': desk.get().tenantScope }) },
      ...content,
      signal: anyOf([signal, ofAccount ? accountSignal() : undefined]),
    },
    asksService,
  );
  const reply = await readReply(response);
  if (!reply.success && reply.code === WINDOW_REFUSED) {
    desk.set({ locked: true });
    throw new Error('locked');
  }
  return reply;
}

/** What the web service answers, as it comes: a sound, a refusal. GET without a body, else POST. */
export function askService(path: string, body?: unknown, signal?: AbortSignal): Promise<Response> {
  return send(
    path,
    {
      method: body === undefined ? 'GET' : 'POST',
      signal: anyOf([signal, accountSignal()]),
      ...(body !== undefined && asJson(body)),
    },
    true,
  );
}

/** Tells the host something while the window closes. No answer is heard. */
export function sendLast<Asked extends object>({ path, method }: Call<Asked>, asked: Asked): void {
  const { headers, body } = asJson(asked);
  const account = { 'X-Quorvela-Tenant': desk.get().tenantScope };
  fetch(path, { method, headers: { ...headers, ...account }, body, keepalive: true }).catch(
    () => undefined,
  );
}

/** Asks the web service through the host, as the account that is signed in: GET without a body, else POST. */
export async function serviceApi(
  path: string,
  body?: unknown,
  signal?: AbortSignal,
): Promise<Reply<Fields>> {
  return readReply(await askService(path, body, signal));
}

/** Asks the web service through the host. Anything but a success fails, with a sentence for the user. */
export async function requestJson(path: string, method = 'GET', body?: unknown): Promise<Fields> {
  const response = await send(
    path,
    { method, signal: accountSignal(), ...(body !== undefined && asJson(body)) },
    true,
  );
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
  const init = {
    method: 'POST',
    headers: { 'X-Quorvela-Tenant': desk.get().tenantScope },
    body: form,
    signal: anyOf([signal, accountSignal()]),
  };
  const response = await send(path, init, true);
  return fieldsOf(await response.json().catch(() => ({})));
}
