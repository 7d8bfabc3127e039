import { Refusal } from '../../lib/refusal.ts';

export interface RequestPath {
  readonly path: string;
  /** As it came, with its "?". */
  readonly search: string;
}

const invalid = () => new Refusal(400, 'Yêu cầu không hợp lệ');

/**
 * What a request asks for, worked out once for everyone: two spellings of one path must never be judged by one part of
 * the server and answered by another.
 */
export function readRequestPath(target = ''): RequestPath {
  // Behind the origin, a path that begins with two slashes names no other host.
  const url = target.startsWith('/') ? URL.parse(`http://127.0.0.1${target}`) : null;
  if (!url) throw invalid();

  const path = decode(url.pathname).replace(/\/{2,}/g, '/');
  // Whoever gets the path next would take such a step, and with it another path than the one judged here.
  if (path.split(/[\\/]/).some(isStep) || path.includes('\0')) throw invalid();
  return { path, search: url.search };
}

const isStep = (part: string) => part === '.' || part === '..';

function decode(pathname: string): string {
  try {
    return decodeURIComponent(pathname);
  } catch {
    throw invalid();
  }
}

const STORED_MEDIA = /^(\/[^/]+)?\/r2\//i;

/** Other people's uploads lie in the stored media: opened as a page, none of them may act as the desk. */
export function sandboxOf(path: string): Readonly<Record<string, string>> {
  return STORED_MEDIA.test(path) ? { 'Content-Security-Policy': 'sandbox' } : {};
}

/** The same in an address of the web service. */
export function addressOf({ path, search }: RequestPath): string {
  return path.split('/').map(encodeURIComponent).join('/') + search;
}
