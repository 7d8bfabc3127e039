import { select } from '../../interface/ui/stage.ts';
import { switchDonateEffect } from '../../widgets/donateSwitches.ts';
import { editStage } from './edits.ts';

/** Switches a widget on the stage on or off. */
export function switchWidget(id: string, enabled: boolean): void {
  select(id);
  editStage((layout) => switchDonateEffect({ layerId: id }, enabled, layout));
}
