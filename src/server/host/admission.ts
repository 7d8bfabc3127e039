import type { IncomingMessage } from 'node:http';
import { Refusal } from '../../lib/refusal.ts';

export const LAUNCH_COOKIE = 'qvl_desktop';

const GAMES = 'temple|cultivation|fishing|football|tutien|cauca|dabong';
const GAME_READS = 'config|state|access|audio|players|player';

/** What browser sources and framed pages load without the launch cookie, read-only. */
const OPEN_PATHS: readonly RegExp[] = [
  /^\/([a-z0-9-]+\/)?overlay(-[a-z0-9-]+)?(\/|$)/i,
  /^\/shared\//,
  /^\/assets\//,
  /^\/top-xu\/(to(p|%70)-xu\.js|(t|%74)op-xu\.css)$/i,
  /^\/local\/effect-studio\/assets\//,
  /^\/local\/gift-jar-studio$/,
  /^\/([a-z0-9-]+\/)?api\/tiktok\/gift-jar-studio$/i,
  new RegExp(`^/([a-z0-9-]+/)?api/tiktok/(${GAMES})-(${GAME_READS})$`, 'i'),
];

export function isReadOnly(request: IncomingMessage): boolean {
  return request.method === 'GET' || request.method === 'HEAD';
}

export function hasLaunchCookie(request: IncomingMessage, launchSecret: string): boolean {
  const wanted = `${LAUNCH_COOKIE}=${launchSecret}`;
  return (request.headers.cookie ?? '').split(';').some((part) => part.trim() === wanted);
}

/** Another name for this machine in the Host header is how a foreign page would reach the server. */
export function requireLocalHost(request: IncomingMessage): void {
  if (request.headers.host !== `127.0.0.1:${request.socket.localPort}`) {
    throw new Refusal(403, 'Máy chủ nội bộ không hợp lệ');
  }
}

export function requireWindow(request: IncomingMessage, path: string, fromDesk: boolean): void {
  if (fromDesk || (isReadOnly(request) && OPEN_PATHS.some((open) => open.test(path)))) return;
  throw new Refusal(403, 'Hãy mở ứng dụng từ biểu tượng Quorvela');
}

export function requireLocalOrigin(request: IncomingMessage): void {
  if (isReadOnly(request)) return;
  if (request.headers.origin !== `http://127.0.0.1:${request.socket.localPort}`) {
    throw new Refusal(403, 'Nguồn không hợp lệ');
  }
}
