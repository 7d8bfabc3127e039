/** Where a layer shows by itself, and how it hears of an edit before that is saved. */
import { desk } from '../../interface/ui/desk.ts';
import { schedulePreviewPush } from '../../interface/ui/livePreview.ts';
import { postToPreviews } from '../../interface/ui/previewFrames.ts';
import { stage } from '../../interface/ui/stage.ts';
import { settingsPreview } from '../../layout/livePreviews.ts';
import { widgetMessage } from '../../layout/previewMessages.ts';
import { donateSectionOf } from '../../widgets/donateEffects.ts';
import { getDonateEffectIsolatedUrl, getIsolatedWidgetUrl } from '../../widgets/overlayLinks.ts';

/** The layer's own overlay link, at the address where the account's overlay is. */
export function overlayLinkOf(layerId: string): string {
  const { tenantSlug, links } = desk.get();
  const origin = URL.parse(links.overlay)?.origin;
  const linkTo = donateSectionOf(layerId) ? getDonateEffectIsolatedUrl : getIsolatedWidgetUrl;
  return linkTo(layerId, origin, tenantSlug || 'demo', links.overlay);
}

/** Shows the widget's settings as they are edited, in the desk's own frames and on air. Donate effects follow a save. */
export function previewLayer(layerId: string): void {
  const { layout } = stage.get();
  const widget = layout.widgets.find(({ id }) => id === layerId);
  if (!widget || donateSectionOf(layerId)) return;

  postToPreviews(widgetMessage(widget, layout));
  schedulePreviewPush(settingsPreview(layerId, layout));
}
