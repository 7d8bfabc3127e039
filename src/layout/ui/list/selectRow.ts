import { openNativeLayerModal } from '../../../interface/ui/dialogs.ts';
import { select, stage } from '../../../interface/ui/stage.ts';
import { toggled } from '../../selection.ts';

type Click = Pick<MouseEvent, 'ctrlKey' | 'metaKey'>;

/** Alone, or with Ctrl one more or one less. */
export function selectRow(id: string, { ctrlKey, metaKey }: Click): void {
  select(...(ctrlKey || metaKey ? toggled(stage.get().selectedIds, id) : [id]));
}

/** Opens everything that can be set on a layer. */
export function openSettingsOf(layerId: string): void {
  select(layerId);
  openNativeLayerModal(layerId);
}
