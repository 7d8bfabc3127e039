import { userAgrees } from '../../interface/ui/questions.ts';
import { stage } from '../../interface/ui/stage.ts';
import { layerSettings } from '../../widgets/layerSettings.ts';
import type { SettingsField } from '../../widgets/schemas/settingsSchema.ts';
import { saveWidgetSettings } from './saveWidgetSettings.ts';

type ButtonField = Extract<SettingsField, { readonly type: 'button' }>;

/** The number of the last attempt: the service may hold it although its answer was lost. */
let lastTried = 0;

/** Starts the time game's clock anew: it does so whenever this number changes. */
export async function restartClock({ confirmText, label }: ButtonField): Promise<void> {
  if (!(await userAgrees({ text: confirmText, yes: label, danger: true }))) return;
  const { resetNonce } = layerSettings('time-game', stage.get().layout);
  lastTried = Math.max(resetNonce, lastTried) + 1;
  await saveWidgetSettings('time-game', {
    layerId: 'time-game',
    key: 'resetNonce',
    value: lastTried,
  });
}
