import { openNativeLayerModal } from '../../../interface/ui/dialogs.ts';
import { select } from '../../../interface/ui/stage.ts';

/** Selects a layer and opens everything that can be set on it. */
export function openSettingsOf(layerId: string): void {
  select(layerId);
  openNativeLayerModal(layerId);
}
