/*
 * Reads and saves how a channel's stage is set up, with the state held per account in
 * `settingsOf`, `otherSettingsOf` and `rulesOf`. A save splits the body between the two settings
 * stores, and the config route lays them over each other again. Event rules are replaced as one
 * list, and the legend route derives its flat form from that same list on request. The two preview
 * routes answer with success and change nothing.
 */
import { type Fields, fieldsOf, listOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { accountData, type StandinAccount } from '../accounts.ts';
import type { StandinRoute } from '../route.ts';
import { rulesOf, settingsOf } from '../settings.ts';

/** Settings beside the four that the stage has, as other pages save them: texts. */
export const otherSettingsOf = accountData<Record<string, unknown>>('otherSettings', () => ({
  lucky_donate_amounts: '[20000,50000]',
  lucky_spin_duration: '6',
  lucky_sound_enable: 'true',
  lucky_animation_enable: 'true',
}));

function saveConfig({ body }: { readonly body: Fields }, account: StandinAccount) {
  const settings = settingsOf(account);
  // The keys already present decide where a text goes. This function therefore never adds a key to
  // `settings`: a key it lacks lands among the other settings.
  const known = Object.keys(settings);
  // Values that are not texts are passed over without a word. A body with nothing but such values
  // is refused below, before anything has changed.
  const texts = Object.entries(body).filter(([, value]) => typeof value === 'string');
  if (texts.length === 0) throw new Refusal(400, 'Không có cài đặt nào để lưu');

  // Written into the existing object, so keys that the body does not name keep their values.
  Object.assign(settings, Object.fromEntries(texts.filter(([key]) => known.includes(key))));
  const others = texts.filter(([key]) => !known.includes(key));
  Object.assign(otherSettingsOf(account), Object.fromEntries(others));
  return { success: true };
}

/** The rules as older pages read them. */
function legendEntry(rule: unknown) {
  const { giftName, giftId, actions } = fieldsOf(rule);
  // The legend has room for one action, so the first one speaks for the rule and later ones do not
  // show. Fields that stay undefined drop out of the JSON answer.
  const { type, seconds, iconX, iconY, iconSize, labelText } = fieldsOf(listOf(actions)[0]);
  return {
    giftName,
    giftId,
    actionType: type,
    deltaSeconds: seconds,
    iconX,
    iconY,
    iconSize,
    labelText,
  };
}

const accept = () => ({ success: true });

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /:slug/api/config',
    auth: 'device',
    // Later spreads win: saved values replace the voice defaults above them, and `success` stands
    // last so that a setting of that name cannot change it.
    handle: (_, account) => ({
      elevenlabs_voice_id: 'edge-thao-nhi',
      elevenlabs_model: 'eleven_v3',
      voiceModels: ['eleven_v3', 'eleven_flash_v2_5', 'eleven_thu_nghiem'],
      ...otherSettingsOf(account),
      ...settingsOf(account),
      success: true,
    }),
  },
  { route: 'POST /:slug/api/saveConfig', auth: 'device', handle: saveConfig },
  {
    route: 'GET /:slug/api/tiktok/event-rules',
    auth: 'device',
    handle: (_, account) => ({ success: true, rules: rulesOf(account).rules }),
  },
  {
    route: 'POST /:slug/api/tiktok/event-rules',
    auth: 'device',
    handle({ body }, account) {
      // The list itself is checked and its entries are not; they are stored as they came, which is
      // why `legendEntry` takes an unknown.
      if (!Array.isArray(body.rules)) throw new Refusal(400, 'Thiếu danh sách luật');
      rulesOf(account).rules = body.rules;
      return { success: true };
    },
  },
  {
    route: 'GET /:slug/api/tiktok/time-game-rules',
    auth: 'device',
    handle: (_, account) => ({ legend: rulesOf(account).rules.map(legendEntry) }),
  },
  {
    route: 'POST /:slug/api/tiktok/widget-settings-preview',
    auth: 'device',
    handle: accept,
  },
  {
    route: 'POST /:slug/api/tiktok/time-game-position-preview',
    auth: 'device',
    handle: accept,
  },
];
