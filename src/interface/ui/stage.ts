import { createStudioLayout } from '../../layout/edit.ts';
import type { StudioLayout } from '../../layout/layout.ts';
import { type UnsavedEdits, unsavedEdits, withDecorInPlace } from '../../layout/workingCopy.ts';
import { createSlice } from './store.ts';

export interface Stage {
  /** The account's stage as it is edited here. Only defaults until it is loaded. */
  readonly layout: StudioLayout;
  /** The stage as the host had it last: what differs from it is not saved. */
  readonly saved: StudioLayout;
  /** The account's own stage is here. Until then nothing may be edited, or defaults would overwrite it. */
  readonly loaded: boolean;
  readonly saving: boolean;
  /** Why the last save failed. */
  readonly saveError: string;
  /** What was sent since the last save that succeeded: some of it may have reached the service. */
  readonly tried: readonly UnsavedEdits[];
  /** The first is the one whose settings show. */
  readonly selectedIds: readonly string[];
  /** How the stage is looked at. It belongs to the window: no reading of the layout changes it. */
  readonly bgMode: 'tiktok' | 'checker' | 'green';
  readonly showGrid: boolean;
  readonly showSafeZone: boolean;
  readonly showSubItems: boolean;
}

const UNREAD = createStudioLayout();

export const stage = createSlice<Stage>({
  layout: UNREAD,
  saved: UNREAD,
  loaded: false,
  saving: false,
  saveError: '',
  tried: [],
  selectedIds: ['gift-jar'],
  bgMode: 'tiktok',
  showGrid: true,
  showSafeZone: true,
  showSubItems: true,
});

type Change = (layout: StudioLayout) => Partial<StudioLayout>;

/**
 * An edit of the user, to be saved. Answers whether it counted: nothing is edited before the stage is loaded. The jar's
 * decor is edited in the layers of its settings; its items on the stage follow.
 */
export function editLayout(change: Change): boolean {
  const { layout, loaded } = stage.get();
  if (loaded) stage.set({ layout: withDecorInPlace({ ...layout, ...change(layout) }) });
  return loaded;
}

/** Takes over what another route has read or written already: nothing of it is left to save. */
export function adoptLayout(change: Change): void {
  stage.set(({ layout, saved }) => ({
    layout: { ...layout, ...change(layout) },
    saved: { ...saved, ...change(saved) },
  }));
}

let known: { readonly of: Stage; readonly edits: UnsavedEdits } | undefined;

/** What was edited and not saved. An edit that was taken back after a failed save still has an id here. */
export function unsaved(): UnsavedEdits {
  const now = stage.get();
  const { layout, saved, tried } = now;
  const isKnown = known?.of.layout === layout && known.of.saved === saved;
  if (!known || !isKnown || known.of.tried !== tried) {
    const edits = unsavedEdits(layout, saved);
    const ids = new Set([...edits.ids, ...tried.flatMap((one) => one.ids)]);
    known = { of: now, edits: { ...edits, ids: [...ids] } };
  }
  return known.edits;
}

/** What the badge beside the stage says. */
export function saveState(): 'saved' | 'dirty' | 'saving' | 'error' {
  const { saving, saveError } = stage.get();
  if (saving) return 'saving';
  if (unsaved().ids.length === 0) return 'saved';
  return saveError ? 'error' : 'dirty';
}

export function select(...ids: readonly string[]): void {
  stage.set({ selectedIds: ids });
}
