/**
 * Every edit that is made on the stage goes through here. It shows at once, in the frame and on air, can be taken back,
 * and saves itself.
 */
import { editLayout, stage } from '../../interface/ui/stage.ts';
import { createSlice } from '../../interface/ui/store.ts';
import { type Change, NO_HISTORY, redone, undone, withoutJoin, withStep } from '../history.ts';
import type { StudioLayout } from '../layout.ts';
import { withDecorInPlace } from '../workingCopy.ts';
import { scheduleLayoutSave } from './autosave.ts';
import { showStageHint } from './hint.ts';
import { showOnAir } from './overlays.ts';

/** What is different on the stage afterwards. It is also made on earlier states of the stage. */
export type Edit = (layout: StudioLayout) => Partial<StudioLayout>;

export const history = createSlice(NO_HISTORY);

/** Shows an edit that goes on: the drag keeps it when it ends. Answers whether anything has changed. */
export function showEdit(edit: Edit): boolean {
  const before = stage.get().layout;
  editLayout(edit);
  if (stage.get().layout === before) return false;
  showOnAir(before);
  return true;
}

/** Makes an edit that was shown a step, from the stage as it was before, and saves it. */
export function keepEdit(edit: Edit, before: StudioLayout, kind?: string): void {
  const change: Change = (layout) => withDecorInPlace({ ...layout, ...edit(layout) });
  history.set((now) => withStep(now, before, change, kind));
  scheduleLayoutSave();
}

/** Edits of one kind in a row are one step, until `endStep`. */
export function editStage(edit: Edit, kind?: string): boolean {
  const { layout } = stage.get();
  const isEdited = showEdit(edit);
  if (isEdited) keepEdit(edit, layout, kind);
  return isEdited;
}

/** The key is let go, the field is left: what comes next is taken back by itself. */
export function endStep(): void {
  history.set(withoutJoin);
}

function go(turn: typeof undone, hint: string): void {
  const next = turn(history.get(), stage.get().layout);
  if (!next) return;
  history.set(next.history);
  showEdit(() => next.layout);
  scheduleLayoutSave();
  showStageHint(hint);
}

export const undoLayout = () => go(undone, '↶ Đã hoàn tác thao tác bố cục');
export const redoLayout = () => go(redone, '↷ Đã làm lại thao tác bố cục');
