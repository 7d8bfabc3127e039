/**
 * Requests to a server in this process that never touch the network: what happens first is the same in every run.
 * Mock `src/lib/host/listen.ts` with it before the server starts.
 */
import type { Server } from 'node:http';
import { Readable } from 'node:stream';

const PORT = 1;
let server: Server | undefined;

export const listening = {
  async listen(started: Server): Promise<number> {
    server = started;
    return PORT;
  },
  close: async () => undefined,
};

/** A request as a window of the desk sends it. */
export function requestInProcess(
  path: string,
  { method = 'GET', headers, body }: RequestInit,
  launchSecret: string,
): Promise<Response> {
  const host = `127.0.0.1:${PORT}`;
  const request = Object.assign(Readable.from(body ? [Buffer.from(String(body))] : []), {
    method,
    url: path,
    headers: {
      ...Object.fromEntries(new Headers(headers)),
      host,
      origin: `http://${host}`,
      cookie: `qvl_desktop=${launchSecret}`,
    },
    socket: { localPort: PORT },
  });
  return new Promise((resolve) => {
    let status = 0;
    server?.emit('request', request, {
      writeHead(given: number) {
        status = given;
      },
      end: (text: string) => resolve(new Response(text, { status })),
    });
  });
}
