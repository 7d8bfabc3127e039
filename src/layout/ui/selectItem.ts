/*
 * Turns a click in a list into a selection. A plain click replaces it silently; with Ctrl or Meta
 * the id is toggled and a hint tells the result.
 */
import { select, stage } from '../../interface/ui/stage.ts';
import { layerNameOf } from '../../widget-settings/layerNames.ts';
import { findLayoutItem } from '../places.ts';
import { toggled } from '../selection.ts';
import { showStageHint } from './hint.ts';

/** A click in a list: alone, or with Ctrl one more or one less. */
export function selectLayoutItem(
  id: string,
  { ctrlKey, metaKey }: Pick<MouseEvent, 'ctrlKey' | 'metaKey'>,
): void {
  if (!ctrlKey && !metaKey) {
    select(id);
    return;
  }
  const ids = toggled(stage.get().selectedIds, id);
  select(...ids);
  // Layers without an item on the stage get their name from layerNameOf. Toggling off the last one
  // leaves no first id, hence the fallback.
  const { name } = findLayoutItem(stage.get().layout, ids[0] ?? '') ?? layerNameOf(ids[0] ?? '');
  showStageHint(
    ids.length > 1
      ? `✨ Đang chọn ${ids.length} mục • Kéo bất kỳ mục nào trên khung để di chuyển cả nhóm`
      : `🎯 Đã chọn ${name}`,
  );
}
