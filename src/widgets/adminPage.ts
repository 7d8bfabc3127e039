import { donateEffectItem } from './donateEffects.ts';
import {
  getDonateEffectIsolatedUrl,
  getIsolatedWidgetUrl,
  getStudioPreviewUrl,
} from './overlayLinks.ts';

interface AdminPage {
  /** A page of its own; without one the admin page itself. */
  readonly pagePath?: string;
  readonly widgetId?: string;
}

/** Where the desk's server shows a channel's admin page, with the desk's layout editor in place of the page's own. */
export function adminPageUrl(tenantSlug: string, { pagePath, widgetId }: AdminPage = {}): string {
  const path = pagePath || '/admin/?studio=1';
  const channel = tenantSlug && `/${tenantSlug}`;
  const isWhole = channel && path.startsWith(`${channel}/`);
  const address = isWhole ? path : `${channel}${path.startsWith('/') ? '' : '/'}${path}`;
  const widget = widgetId ? `&widgetId=${encodeURIComponent(widgetId)}` : '';
  return `${address}${address.includes('?') ? '&' : '?'}v2SingleEditor=1${widget}`;
}

/** Where the desk's server shows a widget alone, as it looks on the overlay. */
export function widgetPreviewUrl(
  widgetId: string,
  tenantSlug: string,
  overlayLink: string,
): string {
  const linkOf = donateEffectItem(widgetId) ? getDonateEffectIsolatedUrl : getIsolatedWidgetUrl;
  return getStudioPreviewUrl(linkOf(widgetId, '', tenantSlug, overlayLink));
}
