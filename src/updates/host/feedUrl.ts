import { LOOPBACK } from '../../account/address.ts';
import { BUILD } from '../../desk/buildSettings.ts';

/** Where new versions come from. Another feed counts only when nobody on the way can change its answers. */
export function updateFeedUrl(named = ''): string {
  if (!URL.canParse(named)) return BUILD.updateFeed;
  const { protocol, hostname } = new URL(named);
  const isSafe = protocol === 'https:' || (protocol === 'http:' && LOOPBACK.includes(hostname));
  return isSafe ? named : BUILD.updateFeed;
}
