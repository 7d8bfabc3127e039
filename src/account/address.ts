import { BUILD } from '../desk/buildSettings.ts';

/** The name of a channel on the service. */
export const SLUG = /^[a-z0-9][a-z0-9-]{1,30}[a-z0-9]$/;

/** This machine, in an address. */
export const LOOPBACK = ['127.0.0.1', 'localhost'];

/** The origin of an acceptable web service, the build's own when nothing is named; empty for any other. */
export function normalizeBaseUrl(input = ''): string {
  const text = (input || BUILD.serviceBase).trim().replace(/\/+$/, '');
  if (!URL.canParse(text)) return '';

  const { protocol, hostname, pathname, username, password, search, hash, origin } = new URL(text);
  if (username || password || search || hash || pathname !== '/') return '';

  const own = protocol === 'https:' && hostname === new URL(BUILD.serviceBase).hostname;
  const local = protocol === 'http:' && LOOPBACK.includes(hostname);
  return own || local ? origin : '';
}

/** Where a channel's pages and routes begin; empty when the service or the channel is not acceptable. */
export function channelUrl(baseUrl: string, slug: string): string {
  const base = normalizeBaseUrl(baseUrl);
  const name = slug.trim().toLowerCase();
  return base && SLUG.test(name) ? `${base}/${name}` : '';
}
