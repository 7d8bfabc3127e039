import { type Fields, fieldsOf, parseJson } from '../../src/lib/read.ts';
import { accountData, type StandinAccount } from './accounts.ts';

/** A channel's settings as the service stores them: four texts, two of them JSON. */
export interface StandinSettings {
  overlay_ui_settings: string;
  app_widgets_settings: string;
  sakura_enable: string;
  speech_template: string;
}

const place = (x: number, y: number, width: number, height: number) => ({
  enabled: true,
  width,
  height,
  position: { preset: 'custom', x, y },
  config: {},
});

export const settingsOf = accountData<StandinSettings>('settings', () => ({
  overlay_ui_settings: JSON.stringify({
    popup: { enabled: true, width: 440, height: 210, position: { preset: 'custom', x: 50, y: 40 } },
  }),
  app_widgets_settings: JSON.stringify({
    'gift-jar': place(76, 70, 320, 480),
    'time-game': place(24, 12, 320, 110),
    goal: place(50, 94, 300, 60),
  }),
  sakura_enable: 'true',
  speech_template: '',
}));

type JsonSetting = 'overlay_ui_settings' | 'app_widgets_settings';

/** Changes entries of one of the JSON texts, as somebody does who edits them on the web. */
export function editOnWeb(
  account: StandinAccount,
  setting: JsonSetting,
  changes: Readonly<Record<string, Fields>>,
): void {
  const settings = settingsOf(account);
  const present = fieldsOf(parseJson(settings[setting]));
  const changed = Object.entries(changes).map(([id, fields]) => [
    id,
    { ...fieldsOf(present[id]), ...fields },
  ]);
  settings[setting] = JSON.stringify({ ...present, ...Object.fromEntries(changed) });
}
