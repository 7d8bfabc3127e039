/*
 * Replaces the global `fetch` with one that files each request in a list and leaves its promise
 * pending. A test takes a request out with `asked` and settles it with `answer` or `fail`, in
 * whatever order it needs.
 */
import { vi } from 'vitest';
import { parseJson } from '../../src/lib/read.ts';

interface Asked {
  readonly path: string;
  readonly body: unknown;
  readonly tenant: string | null;
  answer(json: unknown, status?: number): void;
  fail(): void;
}

/** Stands for the host in tests: keeps every request until the test answers it. */
export function createFakeHost() {
  const open: Asked[] = [];

  vi.stubGlobal('fetch', (path: string, { body, headers, signal }: RequestInit) => {
    const { promise, resolve, reject } = Promise.withResolvers<Response>();
    // An aborted request rejects like a real one, but stays in the list until it is taken.
    signal?.addEventListener('abort', () => reject(signal.reason));
    open.push({
      path,
      body: typeof body === 'string' ? parseJson(body) : undefined,
      tenant: new Headers(headers).get('x-quorvela-tenant'),
      answer: (json, status = 200) => resolve(Response.json(json, { status })),
      fail: () => reject(new TypeError('Failed to fetch')),
    });
    return promise;
  });

  return {
    /** The oldest open request to the path, once it is there. */
    asked: (path: string): Promise<Asked> => {
      // Throwing makes `waitFor` try again. Taking removes the request, so a second `asked` for
      // the same path gives the next one.
      const take = () => {
        const request = open.find((candidate) => candidate.path === path);
        if (!request) throw new Error(`Nobody asked for ${path}`);
        open.splice(open.indexOf(request), 1);
        return request;
      };
      return vi.waitFor(take, { interval: 1 });
    },
    open: () => open.map((request) => request.path),
  };
}
