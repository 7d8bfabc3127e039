import type { Fields } from '../lib/read.ts';
import { commandCall, readCall } from '../server/call.ts';
import type {
  RemoteSyncResult,
  StageItems,
  StudioLayout,
  StudioLayoutSaveRequest,
} from './layout.ts';

const PATH = '/local/studio-layout';
const KIB = 1024;

export interface LayoutAnswer {
  readonly layout: StudioLayout;
  /** The service was read for this answer. */
  readonly remoteLoaded: boolean;
}

/** With `remote`, the host reads the web service first. */
export const READ_LAYOUT = readCall<LayoutAnswer, { readonly remote?: '1' }>(PATH, {
  ofAccount: true,
  asksService: true,
});

export interface LayoutSaved {
  readonly layout: StudioLayout;
  /** How a save ended at the service. */
  readonly remoteSync?: RemoteSyncResult;
}

/** A save waits for the web service, which may hang: no other command waits for it. */
export const SAVES = 'saves';

export const CHANGE_LAYOUT = commandCall<StudioLayoutSaveRequest, LayoutSaved>(PATH, {
  ofAccount: true,
  queue: SAVES,
  maxBytes: 256 * KIB,
});

export interface PreviewAsked {
  readonly items: readonly Fields[];
  /** What the window has edited and not saved: the host's copy lacks it, and the overlays would jump back to that. */
  readonly unsaved?: StageItems;
}

/** Lets the overlays follow what moves. */
export const PREVIEW_DRAG = commandCall<PreviewAsked>('/local/studio-live-preview', {
  ofAccount: true,
  maxBytes: 128 * KIB,
});
