import { donateSectionOf } from '../../widgets/donateEffects.ts';
import { getDonateEffectIsolatedUrl, getIsolatedWidgetUrl } from '../../widgets/overlayLinks.ts';
import { desk } from './desk.ts';

/** The layer's own overlay link, at the address where the account's overlay is. */
export function overlayLinkOf(layerId: string): string {
  const { tenantSlug, links } = desk.get();
  const origin = URL.parse(links.overlay)?.origin;
  const linkTo = donateSectionOf(layerId) ? getDonateEffectIsolatedUrl : getIsolatedWidgetUrl;
  return linkTo(layerId, origin, tenantSlug || 'demo', links.overlay);
}
