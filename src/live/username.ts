const TIKTOK_HOSTS = ['tiktok.com', 'www.tiktok.com', 'm.tiktok.com'];

/** The bare name of a TikTok user, from a name with or without "@" or from the address of a page; empty when it is none. */
export function normalizeLiveUsername(value: string): string {
  const text = value.trim();
  const name = (/^https?:\/\//i.test(text) ? nameInAddress(text) : text).replace(/^@+/, '');
  return /^[A-Za-z0-9._]{2,24}$/.test(name) ? name : '';
}

function nameInAddress(text: string): string {
  const address = URL.parse(text);
  if (!address || !TIKTOK_HOSTS.includes(address.hostname)) return '';
  return /^\/@([^/]+)(?:\/live)?\/?$/.exec(address.pathname)?.[1] ?? '';
}

/** A TikTok user name as people write it, without its @. */
export function cleanUsername(text: string): string {
  return text.trim().replace(/^@/, '');
}

export function isSameUser(a: string, b: string): boolean {
  return a.toLowerCase() === b.toLowerCase();
}
