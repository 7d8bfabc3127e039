/*
 * Checks the two pairs of readers and writers, for the lucky wheel and for the top viewers: what
 * is read from an answer and written back must equal what the service sent. Refused or empty
 * answers give undefined, and a wheel without a usable amount throws.
 */
import { expect, test } from 'vitest';
import {
  luckyConfig,
  luckySettings,
  viewerRankConfig,
  viewerRankSettings,
} from './serviceSettings.ts';

const lucky = {
  lucky_donate_amounts: '[20000,50000]',
  lucky_spin_duration: '6.5',
  lucky_sound_enable: 'false',
  lucky_animation_enable: 'true',
};

// The third row has an empty config beside data. Since data is looked at first, the empty object
// does not hide the settings.
test.each([
  ['flat', { success: true, ...lucky }],
  ['under "config"', { success: true, config: lucky }],
  ['under "data"', { success: true, data: lucky, config: {} }],
])('the lucky wheel is read from an answer that is %s, and written back as it was', (_, answer) => {
  const settings = luckySettings(answer);
  expect(settings).toEqual({
    donateAmounts: '20000, 50000',
    spinDurationMs: 6500,
    soundEnabled: false,
    animationEnabled: true,
  });
  // The 6500 ms must go back as the text '6.5', and the switches as texts, too.
  expect(luckyConfig(settings ?? {})).toEqual(lucky);
});

test('a refused or empty answer is no settings, and no amount is no wheel', () => {
  expect(luckySettings({ success: false, ...lucky })).toBeUndefined();
  expect(luckySettings(undefined)).toBeUndefined();
  expect(viewerRankSettings({ success: true })).toBeUndefined();
  expect(() => luckyConfig({ donateAmounts: '0, abc,' })).toThrow('Nhập ít nhất một mốc tiền');
});

test('the top viewers are read from their parts, and written back as they were', () => {
  const config = {
    leaderboard: { title: 'Top' },
    mainOverlay: { commentsEnabled: false },
    entrance: { enabled: false },
    topWidget: { enabled: true },
  };
  const settings = viewerRankSettings({ success: true, config });
  expect(viewerRankConfig(settings ?? {})).toEqual({ config });
});
