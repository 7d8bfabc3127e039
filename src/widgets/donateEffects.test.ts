/*
 * Checks how a partial stored record is filled up from the defaults, and which settings section
 * the different ids lead to.
 */
import { expect, test } from 'vitest';
import {
  completeDonateEffects,
  DEFAULT_DONATE_EFFECTS_STATE,
  donateSectionOf,
} from './donateEffects.ts';

test('a stored record is completed key by key, and the petals follow their switch', () => {
  const effects = completeDonateEffects({
    scale: '0',
    sakuraEnabled: false,
    speechTemplate: '',
    popup: { width: 500 },
    topDonate: 'none',
  });
  // The scale '0' counts as absent and gives 100, while the speech template is kept because it is
  // a string.
  expect(effects).toMatchObject({ scale: 100, resolutionMode: '9:16', speechTemplate: '' });
  expect(effects.popup).toEqual({ ...DEFAULT_DONATE_EFFECTS_STATE.popup, width: 500 });
  // 'none' is no record, so the defaults stand alone.
  expect(effects.topDonate).toEqual(DEFAULT_DONATE_EFFECTS_STATE.topDonate);
  expect(effects.sakura.enabled).toBe(false);
});

test.each([
  ['donate-popup', 'popup'],
  ['topDonate', 'topDonate'],
  ['history-donate', 'historyTicker'],
  ['voiceDonate', 'voiceDonate'],
  ['donate-goal', undefined],
])('the settings of %s stand in the section %s', (id, section) => {
  expect(donateSectionOf(id)).toBe(section);
});
