import type { IncomingMessage } from 'node:http';
import { Refusal } from '../../lib/refusal.ts';
import { WINDOW_REFUSED } from '../call.ts';

export const LAUNCH_COOKIE = 'qvl_desktop';

export function isReadOnly(request: IncomingMessage): boolean {
  return request.method === 'GET' || request.method === 'HEAD';
}

export function hasLaunchCookie(request: IncomingMessage, launchSecret: string): boolean {
  const wanted = `${LAUNCH_COOKIE}=${launchSecret}`;
  return (request.headers.cookie ?? '').split(';').some((part) => part.trim() === wanted);
}

/** A no to the window itself, whatever it asks for. */
export function refuseWindow(sentence: string): Refusal {
  return new Refusal(403, sentence, { code: WINDOW_REFUSED });
}

/** Another name for this machine in the Host header is how a foreign page would reach the server. */
export function requireLocalHost(request: IncomingMessage): void {
  if (request.headers.host !== `127.0.0.1:${request.socket.localPort}`) {
    throw refuseWindow('Máy chủ nội bộ không hợp lệ');
  }
}

export function requireLocalOrigin(request: IncomingMessage): void {
  if (isReadOnly(request)) return;
  if (request.headers.origin !== `http://127.0.0.1:${request.socket.localPort}`) {
    throw refuseWindow('Nguồn không hợp lệ');
  }
}
