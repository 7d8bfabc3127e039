import { BUILD } from '../desk/buildSettings.ts';
import { byId } from './catalogue.ts';
import { DONATE_EFFECT_ITEMS, donateEffectItem } from './donateEffects.ts';
import { FEATURE_VISIBILITY } from './featureVisibility.ts';

/** One ready link for a browser source of TikTok LIVE Studio. */
export interface StudioPresetLink {
  readonly id: string;
  /** What the list of links calls it. */
  readonly name: string;
  /** What the source is called in LIVE Studio. */
  readonly sourceName: string;
  readonly url: string;
}

interface ExtraStudioPreset extends Omit<StudioPresetLink, 'url'> {
  /** The page's path segment. */
  readonly slug: string;
  /** The page carries a token of its own, so that its link takes no protection code. */
  readonly ownToken?: true;
}

/** Pages for LIVE Studio that are no widgets of the stage. */
const EXTRA_STUDIO_PRESETS: readonly ExtraStudioPreset[] = [
  {
    id: 'tiktokai',
    name: '🤖 Màn Hình TikTok AI Overlay',
    sourceName: 'Quorvela TikTok AI',
    slug: 'tiktokai-overlay',
  },
  {
    id: 'character',
    name: '🧍 Màn Hình Nhân Vật Overlay',
    sourceName: 'Quorvela Nhân Vật',
    slug: 'character-overlay',
  },
  { id: 'top-xu', name: '🏆 Bảng Top Xu', sourceName: 'Quorvela Top Xu', slug: 'top-xu' },
  {
    id: 'meotom',
    name: '🐱 Nền 3D Mèo Tom Nhảy',
    sourceName: 'Quorvela Mèo Tom 3D',
    slug: 'overlay-meotom',
  },
  {
    id: 'vuonga',
    name: '🐔 Nền 3D Vườn Gà',
    sourceName: 'Quorvela Vườn Gà 3D',
    slug: 'overlay-vuonga',
  },
  {
    id: 'sannhay',
    name: '💃 Nền 3D Sàn Nhảy',
    sourceName: 'Quorvela Sàn Nhảy 3D',
    slug: 'overlay-sannhay',
  },
  {
    id: 'chua',
    name: '🪷 Chùa Online',
    sourceName: 'Quorvela Chùa Online',
    slug: 'overlay-chua',
    ownToken: true,
  },
  {
    id: 'tutien',
    name: '⚡ Tu Tiên Online',
    sourceName: 'Quorvela Tu Tiên Online',
    slug: 'overlay-tutien',
    ownToken: true,
  },
  {
    id: 'cauca',
    name: '🎣 Câu Cá Online',
    sourceName: 'Quorvela Câu Cá Online',
    slug: 'overlay-cauca',
    ownToken: true,
  },
  {
    id: 'dabong',
    name: '⚽ Đá Bóng Online',
    sourceName: 'Quorvela Đá Bóng Online',
    slug: 'overlay-dabong',
    ownToken: true,
  },
];

const STUDIO_ORDER = [
  'gift-jar',
  'time-game',
  'vip-gift-video',
  'vip-join-effect',
  'vip-level-up',
  'vip-entrance',
  'viewer-rank',
  'donate-goal',
  'lucky-wheel',
  'goal',
  'leaderboard',
  'comment-wall',
  'comment-bubble',
  'money-tree',
  'rocket',
  'pet',
  'boss-battle',
  'gift-bar',
  'alert-box',
  'gift-streak',
  'poll',
  'raffle',
  'countdown',
];

/** The widget's own overlay link. A widget without a page of its own gets the whole overlay. */
export function getIsolatedWidgetUrl(
  widgetId: string,
  baseUrl = '',
  tenantSlug = '',
  overlayUrl = '',
): string {
  const page = isolatedPage(widgetId);
  if (!page && overlayUrl) return overlayUrl;

  const slug = (tenantSlug || 'demo').replace(/^\/+|\/+$/g, '');
  return linkTo(page, baseUrl, slug, overlayUrl);
}

/** The own overlay link of a donate effect, named by its item or its layer. */
export function getDonateEffectIsolatedUrl(
  effectId: string,
  baseUrl = '',
  tenantSlug = '',
  overlayUrl = '',
): string {
  const page = donateEffectItem(effectId) ? isolatedPage(effectId) : '';
  return linkTo(page, baseUrl, encodeURIComponent(tenantSlug), overlayUrl);
}

/** Every link that the desk offers for LIVE Studio. */
export function buildStudioPresetLinks(
  baseUrl: string,
  tenantSlug: string,
  overlayUrl = '',
  tokenFragment = '',
): readonly StudioPresetLink[] {
  if (!tenantSlug) return [];

  const code = tokenFragment || protectionCode(overlayUrl);
  const page = (segment: string) => `${originOf(baseUrl)}/${tenantSlug}/${segment}/`;
  const whole = {
    id: 'full',
    name: '📺 Overlay Tổng Hợp (Tất Cả Hiệu Ứng)',
    sourceName: 'Quorvela Overlay Tổng Hợp',
    url: overlayUrl || page('overlay') + code,
  };
  const widgets = STUDIO_ORDER.flatMap((id) => byId(id) ?? []).map((widget) => ({
    id: widget.studioSourceId,
    name: widget.studioSourceTitle,
    sourceName: widget.studioSourceName,
    url: page(widget.standalone) + code,
  }));
  const extras = EXTRA_STUDIO_PRESETS.filter(
    (preset) => !FEATURE_VISIBILITY.isHiddenBackgroundItem(preset),
  ).map(({ id, name, sourceName, slug, ownToken }) => ({
    id,
    name,
    sourceName,
    url: page(slug) + (ownToken ? '' : code),
  }));
  return [whole, ...widgets, ...extras];
}

/** The link's path on the local server, which shows it as a preview; empty for no link. */
export function getStudioPreviewUrl(link: string): string {
  const url = link && URL.parse(link, BUILD.serviceBase);
  if (!url) return '';

  url.searchParams.set('studioPreview', '1');
  return url.pathname + url.search + url.hash;
}

/** The overlay pages know the donation popup and the board of top donors by the ids of their items. */
export function mapOverlayPreviewWidgetId(widgetId: string): string {
  return DONATE_EFFECT_ITEMS.find(({ layerId }) => layerId === widgetId)?.id ?? widgetId;
}

/** Where a widget or donate effect shows alone, below the channel's address; empty for nowhere. */
function isolatedPage(id: string): string {
  const item = donateEffectItem(id);
  if (item?.isolatedPath === '/overlay/') return `/overlay/?only=${item.onlyParam}`;

  const path = item?.isolatedPath ?? `/${byId(id)?.standalone ?? ''}`;
  return path === '/' ? '' : `${path}/`;
}

function linkTo(page: string, baseUrl: string, slug: string, overlayUrl: string): string {
  const channel = originOf(baseUrl) + (slug && `/${slug}`);
  return channel + (page || '/overlay/') + protectionCode(overlayUrl);
}

function originOf(baseUrl: string): string {
  return (baseUrl || BUILD.serviceBase).replace(/\/+$/, '');
}

/** The code that lets an overlay page in: everything from the link's first "#", unchanged. */
export function protectionCode(overlayUrl: string): string {
  return overlayUrl.includes('#') ? overlayUrl.slice(overlayUrl.indexOf('#')) : '';
}
