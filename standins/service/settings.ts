/*
 * Builds the settings and the gift rules that an account of the service starts with, and changes
 * the settings as a web edit would. Both sets come from factories handed to `accountData` and are
 * looked up by account. The two JSON settings are kept as text, so an edit has to parse, merge and
 * serialise again.
 */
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
    popup: { enabled: true, width: 560, height: 230, position: { preset: 'custom', x: 50, y: 32 } },
    topDonate: {
      enabled: true,
      boxWidth: 460,
      boxHeight: 240,
      position: { preset: 'custom', x: 74, y: 14 },
    },
  }),
  app_widgets_settings: JSON.stringify({
    'gift-jar': place(50, 60, 380, 570),
    'time-game': place(24, 11, 420, 130),
    goal: place(50, 82, 660, 110),
  }),
  sakura_enable: 'true',
  speech_template: '',
}));

/**
 * The rule matches by gift name, while the id is carried along beside it. `gift('tg-1', 'Rose',
 * '5655', 30, 20)` is named "Rose 30 giây" and has one action, with `seconds` 30 and `iconX` 20.
 * Negative seconds are allowed, as in the second rule.
 */
const gift = (id: string, giftName: string, giftId: string, seconds: number, iconX: number) => ({
  id,
  name: `${giftName} ${seconds} giây`,
  enabled: true,
  sourceWidget: 'time-game',
  giftName,
  giftId,
  trigger: { type: 'gift' },
  conditions: [{ giftNameIn: [giftName] }],
  actions: [{ type: 'time_game_delta', seconds, iconX, iconY: 19, iconSize: 40 }],
});

/** The channel's whole rule list. */
export const rulesOf = accountData<{ rules: readonly unknown[] }>('rules', () => ({
  rules: [gift('tg-1', 'Rose', '5655', 30, 20), gift('tg-2', 'TikTok', '5269', -60, 33)],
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
  // The merge goes one level deep. `{ goal: { width: 500 } }` keeps the height of 110, but `{
  // goal: { position: { x: 10 } } }` replaces the whole position and loses `y` and `preset`.
  const changed = Object.entries(changes).map(([id, fields]) => [
    id,
    { ...fieldsOf(present[id]), ...fields },
  ]);
  // Entries that `changes` doesn't name stay as they were.
  settings[setting] = JSON.stringify({ ...present, ...Object.fromEntries(changed) });
}
