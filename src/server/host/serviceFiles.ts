/*
 * Fetches a page or file from the service and hands it to the browser, sending none of the
 * account's credentials. The session only chooses the service's address and goes to the bridge
 * that is added to HTML. HTML is read whole for that, while everything else is streamed. Failures
 * before the response's head is written become refusals; later ones can only break the connection.
 */
import { pipeline } from 'node:stream/promises';
import { normalizeBaseUrl } from '../../account/address.ts';
import { Refusal } from '../../lib/refusal.ts';
import { whileWanted } from './answer.ts';
import type { AddBridge } from './bridge.ts';
import { OPEN_FILES } from './publicFiles.ts';
import { addressOf, readRequestPath, sandboxOf } from './requestPath.ts';
import type { Route } from './room.ts';

export interface ServiceFilesOptions {
  /** The service while nobody is signed in. */
  readonly baseUrl: string;
  readonly addBridge: AddBridge;
}

/** The service's pages and files that the app does not carry: what everybody may see, without credentials. */
export function createServiceFiles({ baseUrl, addBridge }: ServiceFilesOptions): Route {
  // Typed `never`, so that the results of the calls that it catches keep their own types.
  function unreadable(): never {
    throw new Refusal(502, 'Không tải được tài nguyên');
  }

  return {
    methods: ['GET', 'HEAD'],
    path: /^\//,
    open: OPEN_FILES,
    async handle({ request: { method = 'GET' }, response, path, search, account }) {
      const session = account?.session ?? null;
      const base = normalizeBaseUrl(session?.baseUrl ?? baseUrl);
      if (!base) throw new Refusal(404, 'Không tìm thấy');

      // The signal also covers reading the body: a download that takes longer than 30 seconds in
      // all is cut off.
      const signal = AbortSignal.any([whileWanted(response), AbortSignal.timeout(30_000)]);
      const address = base + addressOf({ path, search });
      // Fetch rejects on a failed connection, not on an error status: a 404 of the service reaches
      // the browser as a 404.
      const answer = await fetch(address, { method, signal }).catch(unreadable);
      // The address after all redirects, which may differ from the one asked for.
      const found = new URL(answer.url);
      if (found.origin !== base) {
        throw new Refusal(502, 'Chuyển hướng không hợp lệ');
      }
      const type = answer.headers.get('content-type') ?? 'application/octet-stream';
      const headers = {
        'Content-Type': type,
        'Cache-Control': 'no-store',
        // A redirect may have led to an upload.
        ...sandboxOf(readRequestPath(found.pathname).path),
      };
      if (/text\/html/i.test(type)) {
        const text = await answer.text().catch(unreadable);
        const html = await addBridge(text, session);
        response.writeHead(answer.status, headers).end(html);
      } else {
        response.writeHead(answer.status, headers);
        // A null body, as with status 204, becomes an empty source, so the response still ends.
        await pipeline(answer.body ?? [], response).catch(() => response.destroy());
      }
      return 'sent' as const;
    },
  };
}
