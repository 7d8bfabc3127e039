import { createStudioLayout } from '../../layout/edit.ts';
import type { StudioLayout } from '../../layout/layout.ts';
import {
  type LayerSetting,
  storedSetting,
  withoutSetting,
  withSetting,
} from '../../layout/oneSetting.ts';
import {
  type UnsavedEdits,
  unsavedEdits,
  withDecorInPlace,
  withRules,
} from '../../layout/workingCopy.ts';
import type { EventRule } from '../../rules/rule.ts';
import { createSlice } from './store.ts';
import { holdsEdits } from './unsavedEdits.ts';

export interface Stage {
  /** The account's stage as it is edited here. Only defaults until it is loaded. */
  readonly layout: StudioLayout;
  /** The stage as the host had it last: what differs from it is not saved. */
  readonly saved: StudioLayout;
  /** The account's own stage is here. Until then nothing may be edited, or defaults would overwrite it. */
  readonly loaded: boolean;
  /** The last reading has failed. */
  readonly unreadable: boolean;
  readonly saving: boolean;
  /** Why the last save failed. */
  readonly saveError: string;
  /** What was sent since the last save that succeeded: some of it may have reached the service. */
  readonly tried: readonly UnsavedEdits[];
  /** The first is the one whose settings show. */
  readonly selectedIds: readonly string[];
  /** What no hand moves. It belongs to the window, as does how the stage is looked at. */
  readonly lockedIds: readonly string[];
  readonly bgMode: 'tiktok' | 'checker' | 'green';
  readonly zoomMode: 'auto' | '0.25' | '0.35' | '0.5' | '0.75' | '1';
  /** Only what is selected, or everything. */
  readonly previewMode: 'all' | 'isolate';
  /** The account's real overlay lies below the stage. */
  readonly realOverlayStage: boolean;
  readonly showGrid: boolean;
  readonly showSafeZone: boolean;
  readonly showSubItems: boolean;
  /** Also what is switched off. */
  readonly showAll: boolean;
}

const UNREAD = createStudioLayout();

export const stage = createSlice<Stage>({
  layout: UNREAD,
  saved: UNREAD,
  loaded: false,
  unreadable: false,
  saving: false,
  saveError: '',
  tried: [],
  selectedIds: ['gift-jar'],
  lockedIds: [],
  bgMode: 'tiktok',
  zoomMode: 'auto',
  previewMode: 'all',
  realOverlayStage: true,
  showGrid: true,
  showSafeZone: true,
  showSubItems: true,
  showAll: false,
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

/** Changes one setting of a layer, to be saved. */
export function editSetting(setting: LayerSetting): boolean {
  return editLayout((layout) => withSetting(layout, setting));
}

/**
 * Gives the edit of a setting up as though it had never been made. Where a save that failed may have written it, the
 * service's value counts.
 */
export function forgetEdit({ layerId, key }: Omit<LayerSetting, 'value'>): void {
  const { saved, tried } = stage.get();
  editSetting({ layerId, key, value: storedSetting(saved, layerId, key) });
  const others = tried.map(({ ids, body }) => {
    const appConfigs = withoutSetting(body.appConfigs ?? {}, { layerId, key });
    const { appConfigs: _, ...rest } = body;
    return { ids, body: Object.keys(appConfigs).length > 0 ? { ...rest, appConfigs } : rest };
  });
  stage.set({ tried: others.filter(({ body }) => Object.keys(body).length > 0) });
}

/** Takes over what another route has read or written already: nothing of it is left to save. */
export function adoptLayout(change: Change): void {
  stage.set(({ layout, saved }) => ({
    layout: { ...layout, ...change(layout) },
    saved: { ...saved, ...change(saved) },
  }));
}

/** Takes the account's rules over. Their icons follow, except where they were moved here. */
export function adoptRules(rules: readonly EventRule[]): void {
  if (stage.get().loaded) stage.set(({ layout, saved }) => withRules(layout, saved, rules));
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

// A save that is under way is finished by the host.
holdsEdits(() => ['dirty', 'error'].includes(saveState()));

export function select(...ids: readonly string[]): void {
  stage.set({ selectedIds: ids });
}
