import { own } from '../lib/read.ts';
import { channelUrl, normalizeBaseUrl } from './address.ts';

/** The pages of a channel on the service, by key. */
export const TARGETS = {
  admin: '/admin/',
  overlay: '/overlay/',
  donate: '/',
  comments: '/admin/docbinhluan/',
  tiktok: '/tiktokai-overlay/',
  huqua: '/admin/huqua/',
  'gift-jar': '/admin/huqua/',
  'huqua-ai': '/admin/',
  'gift-jar-ai': '/admin/',
  'comment-reader': '/admin/docbinhluan/',
  timegame: '/admin/timegame/setting/',
  'event-test': '/admin/test-sukien/',
  'test-sukien': '/admin/test-sukien/',
  'overlay-huqua': '/overlay-huqua',
  'overlay-time': '/overlay-time',
  'overlay-vip': '/overlay-vip',
  'overlay-gift-video': '/overlay-gift-video',
  'overlay-money-tree': '/overlay-money-tree',
  'overlay-rocket': '/overlay-rocket',
  'overlay-pet': '/overlay-pet',
  'overlay-boss': '/overlay-boss',
  'overlay-comment-wall': '/overlay-comment-wall',
  'overlay-comment-bubble': '/overlay-comment-bubble',
  'overlay-goal': '/overlay-goal',
  'overlay-leaderboard': '/overlay-leaderboard',
  'overlay-sannhay': '/overlay-sannhay/',
  'overlay-chua': '/overlay-chua/',
  'overlay-tutien': '/overlay-tutien/',
  'overlay-cauca': '/overlay-cauca/',
  'overlay-dabong': '/overlay-dabong/',
  tutien: '/overlay-tutien/',
  cauca: '/overlay-cauca/',
  dabong: '/overlay-dabong/',
  'overlay-vuonga': '/overlay-vuonga/',
  'overlay-meotom': '/overlay-meotom/',
  'top-xu': '/top-xu/',
  'top-xu-binh-luan': '/top-xu-binh-luan/',
  'character-overlay': '/character-overlay/',
} as const;

/** The address of a channel's page; empty when the service, the channel or the key is not known. */
export function controlUrl(baseUrl: string, slug: string, target: string): string {
  const channel = channelUrl(baseUrl, slug);
  const path = own(TARGETS, target);
  return channel && path ? channel + path : '';
}

export interface ExternalWindow {
  readonly url: string;
  readonly title: string;
}

const CONTROL_TITLE = 'Quorvela — Cửa Sổ Điều Khiển';
const ONLINE_TITLE = 'Quorvela — Cửa Sổ Trực Tuyến';

export interface LinkSurroundings {
  /** The local server's own origin; empty while there is none. */
  readonly localOrigin: string;
  readonly isPackaged: boolean;
}

/**
 * The app window that a page's link may open; null when it may open none.
 * The installed build opens no other program's loopback address: cookies ignore ports, so that
 * program would receive the launch cookie.
 */
export function resolveExternalWindowUrl(
  rawUrl: string,
  { localOrigin, isPackaged }: LinkSurroundings,
): ExternalWindow | null {
  if (!URL.canParse(rawUrl)) return null;
  const { origin, protocol, pathname, search, hash } = new URL(rawUrl);
  if (localOrigin && origin === localOrigin) return { url: rawUrl, title: CONTROL_TITLE };

  if (!normalizeBaseUrl(origin) || (isPackaged && protocol !== 'https:')) return null;
  if (localOrigin && /^\/[a-z0-9-]+\/admin(\/|$)/i.test(pathname)) {
    return { url: localOrigin + pathname + search + hash, title: CONTROL_TITLE };
  }
  return { url: rawUrl, title: ONLINE_TITLE };
}
