/** Lets the overlays follow the stage: the one below it in the same frame, those on air through the service. */
import { schedulePreviewPush } from '../../interface/ui/livePreview.ts';
import { postToPreview } from '../../interface/ui/previewFrames.ts';
import { stage } from '../../interface/ui/stage.ts';
import { editedItems } from '../editedItems.ts';
import type { StudioLayout } from '../layout.ts';
import { livePreviews } from '../livePreviews.ts';
import {
  configMessage,
  isolateMessage,
  type PreviewMessage,
  placeMessage,
  widgetMessage,
} from '../previewMessages.ts';
import { focusOf } from '../selection.ts';

/** Says whether everything shows, or one layer alone. */
function tellMode(): void {
  const { layout, previewMode, selectedIds } = stage.get();
  const { activeLayerId } = focusOf(layout, selectedIds);
  postToPreview('stage', isolateMessage(previewMode === 'isolate' ? activeLayerId : ''));
}

/** A frame that missed the mode learns it with whatever comes next. */
function tell(message: PreviewMessage): void {
  tellMode();
  postToPreview('stage', message);
}

/** Tells the frame what differs from how the stage was, whoever has changed it. */
export function tellFrame(before: StudioLayout): void {
  const { layout } = stage.get();
  const { items, configs } = editedItems(before, layout);
  for (const item of items) {
    const known = before.widgets.find(({ id }) => id === item.id);
    const isSwitched = known && known.enabled !== item.enabled && !('subType' in item);
    tell(isSwitched ? widgetMessage(item, layout) : placeMessage(item, layout));
  }
  for (const id of configs) tell(configMessage(id, layout));
}

/** What is worked on shows even when it is off, and only for so long. */
export function tellFocus(left = ''): void {
  const { layout, selectedIds } = stage.get();
  const { item } = focusOf(layout, selectedIds);
  const before = layout.widgets.find(({ id }) => id === left);
  if (before && !before.enabled && left !== item?.id) tell(widgetMessage(before, layout));
  if (item) tell(placeMessage(item, layout));
  else tellMode();
}

/** For a frame that has just been loaded: it shows what is saved. */
export function greetFrame(): void {
  tellFrame(stage.get().saved);
  tellFocus();
}

/** Shows an edit on air before it is saved. */
export function showOnAir(before: StudioLayout): void {
  const { layout } = stage.get();
  schedulePreviewPush(...livePreviews(editedItems(before, layout), layout));
}
