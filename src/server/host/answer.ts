import type { ServerResponse } from 'node:http';
import { Refusal } from '../../lib/refusal.ts';
import type { Reply } from './room.ts';

export function sendReply(response: ServerResponse, { status, body, headers }: Reply): void {
  response.writeHead(status, {
    'Content-Type': 'application/json; charset=utf-8',
    'Cache-Control': 'no-store',
    ...headers,
  });
  response.end(JSON.stringify(body));
}

/** Turns whatever ended a request's handling into its answer. */
export function sendFailure(response: ServerResponse, failure: unknown): void {
  if (response.headersSent) {
    response.destroy();
    return;
  }
  const { status, message, code, fields } =
    failure instanceof Refusal ? failure : new Refusal(400, 'Yêu cầu không hợp lệ');
  sendReply(response, { status, body: { success: false, error: message, code, ...fields } });
}

/** Ends what is fetched for an answer when nobody waits for it any more: it would go on taking the line that the live needs. */
export function whileWanted(response: ServerResponse): AbortSignal {
  const left = new AbortController();
  if (response.destroyed) left.abort();
  response.once('close', () => response.writableFinished || left.abort());
  return left.signal;
}
