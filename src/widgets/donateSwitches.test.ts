/*
 * Turns each listed effect over in turn, starting from the default stage, and compares the states
 * of the whole list before and after.
 */
import { expect, test } from 'vitest';
import { createDefaultStudioWidgets } from './catalogue.ts';
import { DEFAULT_DONATE_EFFECTS_STATE, DONATE_EFFECT_ITEMS } from './donateEffects.ts';
import { isDonateEffectOn, switchDonateEffect } from './donateSwitches.ts';

test('every donate effect can be switched, and no other changes with it', () => {
  const stage = {
    widgets: createDefaultStudioWidgets(),
    appConfigs: {},
    donateEffects: DEFAULT_DONATE_EFFECTS_STATE,
  };
  const before = DONATE_EFFECT_ITEMS.map((item) => isDonateEffectOn(item, stage));
  // Same order as DONATE_EFFECT_ITEMS: voice donate and the lucky wheel start switched off.
  expect(before).toEqual([true, true, true, true, false, true, false]);

  for (const [index, item] of DONATE_EFFECT_ITEMS.entries()) {
    // Spreading over the untouched stage keeps appConfigs and stops one round from affecting the
    // next.
    const switched = { ...stage, ...switchDonateEffect(item, !before[index], stage) };
    const after = DONATE_EFFECT_ITEMS.map((other) => isDonateEffectOn(other, switched));
    expect(after).toEqual(before.with(index, !before[index]));
  }
});
