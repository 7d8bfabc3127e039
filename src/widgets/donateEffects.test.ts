import { expect, test } from 'vitest';
import { createDefaultStudioWidgets } from './catalogue.ts';
import {
  completeDonateEffects,
  DEFAULT_DONATE_EFFECTS_STATE,
  DONATE_EFFECT_ITEMS,
  donateSectionOf,
  isDonateEffectOn,
  switchDonateEffect,
} from './donateEffects.ts';

test('a stored record is completed key by key, and the petals follow their switch', () => {
  const effects = completeDonateEffects({
    scale: '0',
    sakuraEnabled: false,
    speechTemplate: '',
    popup: { width: 500 },
    topDonate: 'none',
  });
  expect(effects).toMatchObject({ scale: 100, resolutionMode: '9:16', speechTemplate: '' });
  expect(effects.popup).toEqual({ ...DEFAULT_DONATE_EFFECTS_STATE.popup, width: 500 });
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

test('every donate effect can be switched, and no other changes with it', () => {
  const stage = {
    widgets: createDefaultStudioWidgets(),
    donateEffects: DEFAULT_DONATE_EFFECTS_STATE,
  };
  const before = DONATE_EFFECT_ITEMS.map((item) => isDonateEffectOn(item, stage));
  expect(before).toEqual([true, true, true, true, false, true, false]);

  for (const [index, item] of DONATE_EFFECT_ITEMS.entries()) {
    const switched = switchDonateEffect(item, !before[index], stage);
    const after = DONATE_EFFECT_ITEMS.map((other) => isDonateEffectOn(other, switched));
    expect(after).toEqual(before.with(index, !before[index]));
  }
});
