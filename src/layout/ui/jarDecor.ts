/*
 * Adds and removes the pieces of the gift jar. Each goes in the same order: edit, selection, hint;
 * if editStage reports no success, selection and hint are left alone.
 */
import { select, stage } from '../../interface/ui/stage.ts';
import { type DecorSpec, decorItemId, withNewDecor, withoutDecor } from '../decor.ts';
import { editStage } from './edits.ts';
import { showStageHint } from './hint.ts';

/** Hangs a piece into the jar and takes hold of it. */
export function addJarDecorItem(spec: DecorSpec): void {
  const layerId = `decor-${Date.now().toString(36)}`;
  if (!editStage((layout) => withNewDecor(layout, layerId, spec))) return;
  // The piece has to be in the layout before it can be selected.
  select(decorItemId(layerId));
  stage.set({ showSubItems: true });
  showStageHint(`➕ Đã thêm "${spec.name}" vào Hũ Quà — kéo thả trực tiếp trên khung!`);
}

export function removeJarDecorItem(id: string): void {
  if (!editStage((layout) => withoutDecor(layout, id))) return;
  select('gift-jar');
  showStageHint('🗑️ Đã xóa phụ kiện khỏi Hũ Quà');
}
