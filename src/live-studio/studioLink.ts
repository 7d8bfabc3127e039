/** The links of browser sources: how they are written, marked and shown. */
import { isQuorvelaStudioUrl, STUDIO_MARKER_KEY, STUDIO_SERVICE_HOST } from './urlPolicy.ts';

/** Pages of a channel that LIVE Studio can show. */
const CHANNEL_PAGES = [
  'overlay',
  'tiktokai-overlay',
  'top-xu',
  'top-xu-binh-luan',
  'overlay-sannhay',
  'overlay-chua',
  'overlay-vuonga',
  'overlay-meotom',
  'overlay-tutien',
  'overlay-cauca',
  'overlay-dabong',
  'character-overlay',
  'overlay-huqua',
  'overlay-time',
  'overlay-vip',
  'overlay-money-tree',
  'overlay-rocket',
  'overlay-pet',
  'overlay-boss',
  'overlay-comment-wall',
  'overlay-comment-bubble',
  'overlay-goal',
  'overlay-donate-goal',
  'overlay-leaderboard',
  'overlay-viewer-rank',
  'overlay-gift-video',
  'overlay-vip-join-effect',
  'overlay-level-up',
  'overlay-vip-level-up',
  'overlay-lucky-wheel',
  'overlay-gift-bar',
  'overlay-alert-box',
  'overlay-gift-streak',
  'overlay-poll',
  'overlay-raffle',
  'overlay-countdown',
];

/** Backgrounds and worlds, which belong to no channel. */
const SHARED_PAGES = ['meotom', 'vuonga', 'sannhay', 'chua', 'tutien', 'cauca', 'dabong'];

const QUORVELA_OVERLAY_PATH_RE = new RegExp(
  `^/(?:overlay-(?:${SHARED_PAGES.join('|')})|[A-Za-z0-9_-]+/(?:${CHANNEL_PAGES.join('|')}))/?$`,
);
const QUALITY_PAGE = '/shared/overlay-quality/';

const HOST = STUDIO_SERVICE_HOST.replaceAll('.', '\\.');
/** As people copy a link: without its scheme. */
const BARE_LINK = new RegExp(`^(?://)?${HOST}(?::443)?(?=[/?#]|$)`, 'i');
/** A page that this machine shows as a preview. */
const LOCAL_LINK = /^https?:\/\/(?:127\.0\.0\.1|localhost)(?::\d+)?(?=\/)/i;

function parseLink(link: string): URL | undefined {
  try {
    return new URL(link);
  } catch {
    return undefined;
  }
}

/** The link as the desk stores it and judges it. The service's pages get their public address. */
export function normalizeStudioUrl(raw: string): string {
  const link = raw.trim();
  if (BARE_LINK.test(link)) return `https:${link.startsWith('//') ? '' : '//'}${link}`;
  if (!LOCAL_LINK.test(link)) return link;

  const published = link.replace(LOCAL_LINK, `https://${STUDIO_SERVICE_HOST}`);
  const path = parseLink(published)?.pathname ?? '';
  return path === QUALITY_PAGE || QUORVELA_OVERLAY_PATH_RE.test(path) ? published : link;
}

/** 16 hex digits, or empty for a link without a marker. */
export function extractStudioMarker(raw: string): string {
  const marker = parseLink(normalizeStudioUrl(raw))?.searchParams.get(STUDIO_MARKER_KEY) ?? '';
  return /^[0-9a-f]{16}$/.test(marker) ? marker : '';
}

/** The link with this marker alone; without any for an empty one. The rest stays letter for letter. */
export function withStudioMarker(link: string, marker: string): string {
  const [, base = '', query = '', fragment = ''] =
    /^([^?#]*)(?:\?([^#]*))?(#.*)?$/s.exec(link) ?? [];
  const parameters = query.split('&').filter((part) => part && !isMarker(part));
  if (marker) parameters.push(`${STUDIO_MARKER_KEY}=${marker}`);
  return base + (parameters.length > 0 ? `?${parameters.join('&')}` : '') + fragment;
}

function isMarker(parameter: string): boolean {
  const [name = ''] = parameter.split('=', 1);
  try {
    return decodeURIComponent(name) === STUDIO_MARKER_KEY;
  } catch {
    return false;
  }
}

export function newStudioMarker(): string {
  return crypto.randomUUID().replaceAll('-', '').slice(0, 16);
}

/** The link as it may be seen: its query and its fragment hold keys. */
export function displayStudioUrl(raw: string): string {
  const url = parseLink(normalizeStudioUrl(raw));
  if (!url || !/^https?:$/.test(url.protocol)) {
    return raw.trim() ? '(Link chưa hợp lệ; sửa trong Studio)' : '(Chưa nhập link trong Studio)';
  }
  const only = url.searchParams.get('only') ?? '';
  return url.origin + url.pathname + (/^[\w-]{1,64}$/.test(only) ? ` · ${only}` : '');
}

export function studioLinkStatus(raw: string, isSupported: boolean): string {
  const link = normalizeStudioUrl(raw);
  if (isSupported) {
    if (!isQuorvelaStudioUrl(link)) return 'Nguồn ngoài · app quản lý';
    return link === raw ? 'Quorvela' : 'Quorvela · thêm HTTPS';
  }
  return /^https?:$/.test(parseLink(link)?.protocol ?? '') ? 'Giữ nguyên' : 'Chờ nhập/sửa link';
}
