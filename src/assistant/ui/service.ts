import { tenantPathPrefix } from '../../interface/ui/desk.ts';
import { serviceApi } from '../../interface/ui/request.ts';
import { accountSignal, createSlice } from '../../interface/ui/store.ts';
import { messageOf } from '../../lib/failure.ts';
import { createLimit } from '../../lib/limit.ts';
import { createQueue } from '../../lib/queue.ts';
import type { Fields } from '../../lib/read.ts';

const api = (path: string) => `${tenantPathPrefix()}/api/${path}`;

/** The panel asks for seven things at once. What the user does meanwhile finds a way past them. */
const readings = createLimit(2);
const READING_LIMIT_MS = 10_000;

/** Ends when the service hangs: whatever waits to be read then would only wait as long again. */
let patience = new AbortController();

/** Reads something of the account. Fails with a sentence for the user. */
export function readFromService(path: string): Promise<Fields> {
  const account = accountSignal();
  const { signal: wait } = patience;
  return readings(async () => {
    account.throwIfAborted();
    const limit = AbortSignal.timeout(READING_LIMIT_MS);
    const reply = wait.aborted
      ? undefined
      : await serviceApi(api(path), undefined, limit).catch(() => undefined);
    if (reply?.success) return reply;

    if (limit.aborted) {
      patience.abort();
      patience = new AbortController();
    }
    throw new Error(reply?.error || 'Máy chủ Quorvela chưa trả lời.');
  });
}

/** What the user reads when the service refuses without a word, and when it can't be reached. */
export interface Failures {
  readonly refused: string;
  readonly unreachable: string;
}

/** Fails with a sentence for the user unless the service has agreed. */
export async function tellService(
  path: string,
  body: unknown,
  { refused, unreachable }: Failures,
): Promise<Fields> {
  const reply = await serviceApi(api(path), body).catch(() => undefined);
  if (!reply) throw new Error(unreachable);
  if (!reply.success) throw new Error(reply.error || refused);
  return reply;
}

export type ServiceList<T> = ReturnType<typeof createServiceList<T>>;

/** Something that the service only tells. */
export function createServiceList<T>(initial: T, read: () => Promise<T>) {
  const slice = createSlice<{
    readonly value: T;
    readonly loaded: boolean;
    readonly failure: string;
  }>({
    value: initial,
    loaded: false,
    failure: '',
  });
  const oneAtATime = createQueue();
  return {
    value: () => slice.get().value,
    isLoaded: () => slice.get().loaded,
    /** Why the last reading failed. What was there stays. */
    failure: () => slice.get().failure,
    async load() {
      const account = accountSignal();
      try {
        const value = await oneAtATime(() => {
          account.throwIfAborted();
          return read();
        });
        if (!account.aborted) slice.set({ value, loaded: true, failure: '' });
      } catch (failure) {
        if (!account.aborted) slice.set({ failure: messageOf(failure) });
      }
    },
  };
}
