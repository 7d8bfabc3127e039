import { layerSettings, type StoredSettings } from '../widgets/layerSettings.ts';
import { normalizeRules } from './timeGameDonate.ts';

/** What must hold before a layer is saved. Each fails with a refusal that names the setting in `at`. */
const CHECKS: Readonly<Record<string, ((stage: StoredSettings) => unknown) | undefined>> = {
  'time-game': (stage) => normalizeRules(layerSettings('time-game', stage).donateTimeRules),
};

export function checkSettings(layerId: string, stage: StoredSettings): void {
  CHECKS[layerId]?.(stage);
}
