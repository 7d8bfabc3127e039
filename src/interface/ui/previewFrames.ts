/** The overlay pages that the desk itself frames. They hear of every edit long before it is saved. */
import type { PreviewMessage } from '../../layout/previewMessages.ts';

const PREVIEW_FRAMES = {
  /** Below the stage of the layout editor. */
  stage: 'stageLiveOverlayIframe',
  /** Beside the settings of a widget. */
  settings: 'nativeModalPreviewIframe',
} as const;

export type PreviewFrame = keyof typeof PREVIEW_FRAMES;

/** Tells one frame. Answers whether it is there. */
export function postToPreview(which: PreviewFrame, message: PreviewMessage): boolean {
  const frame = document.getElementById(PREVIEW_FRAMES[which]);
  const page = frame instanceof HTMLIFrameElement ? frame.contentWindow : null;
  page?.postMessage(message, location.origin);
  return page !== null;
}

export function postToPreviews(message: PreviewMessage): void {
  postToPreview('stage', message);
  postToPreview('settings', message);
}
