/** How a layer hears of an edit before that is saved. */
import { schedulePreviewPush } from '../../interface/ui/livePreview.ts';
import { postToPreviews } from '../../interface/ui/previewFrames.ts';
import { stage } from '../../interface/ui/stage.ts';
import { settingsPreview } from '../../layout/livePreviews.ts';
import { widgetMessage } from '../../layout/previewMessages.ts';
import { donateSectionOf } from '../../widgets/donateEffects.ts';

/** Shows the widget's settings as they are edited, in the desk's own frames and on air. Donate effects follow a save. */
export function previewLayer(layerId: string): void {
  const { layout } = stage.get();
  const widget = layout.widgets.find(({ id }) => id === layerId);
  if (!widget || donateSectionOf(layerId)) return;

  postToPreviews(widgetMessage(widget, layout));
  schedulePreviewPush(settingsPreview(layerId, layout));
}
