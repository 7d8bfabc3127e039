/** Settings of the lucky wheel and of the top viewers, as the service's own routes hold them. */
import { countOr } from '../lib/otherwise.ts';
import { type Fields, fieldsOf, isFields, listOf, parseJson, textOf } from '../lib/read.ts';
import { Refusal } from '../lib/refusal.ts';
import { type LayerSettings, readSettings } from '../widgets/layerSettings.ts';

/**
 * The duration is in milliseconds here, but in seconds on the service's side.
 */
type LuckySettings = Pick<
  LayerSettings<'lucky-wheel'>,
  'donateAmounts' | 'spinDurationMs' | 'soundEnabled' | 'animationEnabled'
>;

/** Nothing when the answer has no settings: then defaults must not take their place. */
export function luckySettings(answer: unknown): LuckySettings | undefined {
  const { success, data, config } = fieldsOf(answer);
  // The settings may lie under data, under config or in the answer itself. The first that isFields
  // accepts wins, even if a later one holds more.
  const settings = [data, config, answer].find(isFields);
  if (success !== true || !settings) return;

  const { lucky_donate_amounts, lucky_spin_duration, lucky_sound_enable, lucky_animation_enable } =
    settings;
  // The amounts come as JSON text: '[20000,50000]' becomes '20000, 50000' for the form. Seconds
  // turn into milliseconds, '6.5' into 6500, with 8 seconds as the fallback. A switch is off when
  // its text is 'false', so a missing one counts as on.
  return {
    donateAmounts: listOf(parseJson(textOf(lucky_donate_amounts)))
      .map(textOf)
      .join(', '),
    spinDurationMs: countOr(lucky_spin_duration, 8) * 1000,
    soundEnabled: String(lucky_sound_enable) !== 'false',
    animationEnabled: String(lucky_animation_enable) !== 'false',
  };
}

/** The body of a save. Without an amount, no donation would turn the wheel. */
export function luckyConfig(changed: Fields): Fields {
  const settings = readSettings('lucky-wheel', changed);
  // Entries that are no count become 0 and drop out: '0, abc,' leaves an empty list, which is
  // refused below.
  const amounts = settings.donateAmounts
    .split(',')
    .map((amount) => countOr(amount, 0))
    .filter((amount) => amount > 0);
  if (amounts.length === 0) {
    throw new Refusal(400, 'Nhập ít nhất một mốc tiền cho Vòng quay', {
      fields: { at: 'donateAmounts' },
    });
  }
  // Every value goes back as text, the list as JSON. A duration of 0 is written as 8 seconds.
  return {
    lucky_donate_amounts: JSON.stringify(amounts),
    lucky_spin_duration: String((settings.spinDurationMs || 8000) / 1000),
    lucky_sound_enable: String(settings.soundEnabled),
    lucky_animation_enable: String(settings.animationEnabled),
  };
}

type ViewerRankSettings = Pick<
  LayerSettings<'viewer-rank'>,
  'headerTitle' | 'commentsEnabled' | 'entranceEnabled' | 'topAvatarsEnabled'
>;

export function viewerRankSettings(answer: unknown): ViewerRankSettings | undefined {
  const { success, config } = fieldsOf(answer);
  // Unlike the wheel's, these settings are taken from config alone.
  if (success !== true || !isFields(config)) return;

  const part = (name: string) => fieldsOf(config[name]);
  // Comments need an explicit true, while the entrance and the avatars are on unless they are
  // explicitly false.
  return {
    headerTitle: textOf(part('leaderboard').title),
    commentsEnabled: part('mainOverlay').commentsEnabled === true,
    entranceEnabled: part('entrance').enabled !== false,
    topAvatarsEnabled: part('topWidget').enabled !== false,
  };
}

/**
 * Undoes viewerRankSettings: each flat setting returns to the part it was read from, all under one
 * config.
 */
export function viewerRankConfig(changed: Fields): Fields {
  const settings = readSettings('viewer-rank', changed);
  return {
    config: {
      leaderboard: { title: settings.headerTitle },
      mainOverlay: { commentsEnabled: settings.commentsEnabled },
      entrance: { enabled: settings.entranceEnabled },
      topWidget: { enabled: settings.topAvatarsEnabled },
    },
  };
}
