import { type IncomingMessage, request as requestHttp } from 'node:http';
import { request as requestHttps } from 'node:https';
import { Readable } from 'node:stream';
import { setImmediate as nextTurn } from 'node:timers/promises';

export interface ForwardedRequest {
  readonly method: string | undefined;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: readonly Buffer[];
  /** For the whole exchange, the end of the answer included. */
  readonly timeoutMs: number;
  readonly signal: AbortSignal;
}

/** Sends a request on, piece by piece, and gives the answer as it begins. Redirects come back as they are. */
export function forward(
  url: string,
  { method = 'GET', headers, body, timeoutMs, signal }: ForwardedRequest,
): Promise<IncomingMessage> {
  return new Promise((resolve, reject) => {
    const send = url.startsWith('https:') ? requestHttps : requestHttp;
    const size = body.reduce((sum, chunk) => sum + chunk.length, 0);
    const outgoing = send(url, {
      method,
      headers: { ...headers, ...(size > 0 && { 'content-length': size }) },
      signal: AbortSignal.any([signal, AbortSignal.timeout(timeoutMs)]),
    });
    outgoing.on('response', resolve).on('error', reject);
    Readable.from(inTurns(body)).pipe(outgoing);
  });
}

/** A fast connection takes a large body in one go, and nobody else would get a turn meanwhile. */
async function* inTurns(body: readonly Buffer[]): AsyncIterable<Buffer> {
  for (const chunk of body) {
    yield chunk;
    await nextTurn();
  }
}
