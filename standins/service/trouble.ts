import { setTimeout as wait } from 'node:timers/promises';
import { type Fields, textOf } from '../../src/lib/read.ts';
import { Refusal } from '../../src/lib/refusal.ts';

/** What may go wrong with a route. Without `times` it lasts until `end` or `calm`. */
export type Trouble = { readonly times?: number } & (
  | { readonly kind: 'delay'; readonly ms: number }
  /** Waits for `end`, then answers as usual. Without it the route hangs. */
  | { readonly kind: 'hold' }
  | { readonly kind: 'refuse'; readonly status: number; readonly error?: string }
  | { readonly kind: 'answer'; readonly status?: number; readonly body: unknown }
  | { readonly kind: 'garbage' }
  /** An answer of this many bytes. */
  | { readonly kind: 'large'; readonly bytes: number }
  | { readonly kind: 'redirect'; readonly to: string }
  /** Drops the connection without an answer. */
  | { readonly kind: 'drop' }
  /** The same, but only after the route has done what was asked. */
  | { readonly kind: 'lose' }
);

interface Active {
  readonly method: string;
  readonly pattern: URLPattern;
  readonly trouble: Trouble;
  readonly ended: Promise<void>;
  readonly end: () => void;
  left: number;
}

export interface Troubles {
  /** A route is a path, or a method and a path: "POST /:slug/api/upload". The latest trouble counts. */
  make(route: string, trouble: Trouble): { readonly end: () => void };
  /** Ends every trouble and lets held requests go on. */
  calm(): void;
  /** Nothing when the route answers as usual. It does its work here when only the answer is to be lost. */
  meet(
    method: string,
    path: string,
    work?: () => Promise<unknown>,
  ): Promise<Response | 'drop' | undefined>;
}

export function createTroubles(): Troubles {
  const active = new Set<Active>();

  return {
    make(route, trouble) {
      const [method = '', path = ''] = route.startsWith('/') ? ['ANY', route] : route.split(' ');
      const gate = Promise.withResolvers<void>();
      const entry: Active = {
        method,
        pattern: new URLPattern({ pathname: path }),
        trouble,
        ended: gate.promise,
        end: () => {
          active.delete(entry);
          gate.resolve();
        },
        left: trouble.times ?? Number.POSITIVE_INFINITY,
      };
      active.add(entry);
      return { end: entry.end };
    },
    calm() {
      for (const entry of active) entry.end();
    },
    async meet(method, path, work) {
      const entry = [...active].findLast(
        (one) =>
          one.left > 0 &&
          (one.method === 'ANY' || one.method === method) &&
          one.pattern.test({ pathname: path }),
      );
      if (!entry) return;

      entry.left -= 1;
      if (entry.trouble.kind === 'lose') await work?.();
      return await suffer(entry);
    },
  };
}

async function suffer({ trouble, ended }: Active): Promise<Response | 'drop' | undefined> {
  switch (trouble.kind) {
    case 'delay':
      await wait(trouble.ms);
      return;
    case 'hold':
      await ended;
      return;
    case 'refuse':
      return Response.json(
        { success: false, ...(trouble.error && { error: trouble.error }) },
        { status: trouble.status },
      );
    case 'answer':
      return Response.json(trouble.body, { status: trouble.status ?? 200 });
    case 'garbage':
      return new Response('<html>502 Bad Gateway</html>');
    case 'large':
      return new Response(new Uint8Array(trouble.bytes));
    case 'redirect':
      return new Response(null, {
        status: 302,
        headers: { location: trouble.to, 'set-cookie': 'standin=1' },
      });
    case 'drop':
    case 'lose':
      return 'drop';
  }
}

/** The trouble that a JSON record describes. */
export function readTrouble({ kind, times, ms, status, error, body, to, bytes }: Fields): Trouble {
  const limit = typeof times === 'number' ? { times } : {};
  switch (kind) {
    case 'hold':
    case 'garbage':
    case 'drop':
    case 'lose':
      return { ...limit, kind };
    case 'delay':
      return { ...limit, kind, ms: Number(ms) };
    case 'refuse':
      return { ...limit, kind, status: Number(status), error: textOf(error) };
    case 'answer':
      return { ...limit, kind, status: Number(status ?? 200), body };
    case 'large':
      return { ...limit, kind, bytes: Number(bytes) };
    case 'redirect':
      return { ...limit, kind, to: textOf(to) };
    default:
      throw new Refusal(400, 'Unknown kind of trouble');
  }
}
