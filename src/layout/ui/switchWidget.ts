import { select } from '../../interface/ui/stage.ts';
import { donateEffectItem } from '../../widgets/donateEffects.ts';
import { switchDonateEffect } from '../../widgets/donateSwitches.ts';
import { editStage } from './edits.ts';

/** Switches a widget on the stage on or off. The popup and the board of top donors have one switch with their sections. */
export function switchWidget(id: string, enabled: boolean): void {
  select(id);
  editStage((layout) => {
    const effect = donateEffectItem(id);
    if (effect) return switchDonateEffect(effect, enabled, layout);
    return {
      widgets: layout.widgets.map((widget) => (widget.id === id ? { ...widget, enabled } : widget)),
    };
  });
}
