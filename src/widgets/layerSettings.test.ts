import { expect, test } from 'vitest';
import { DEFAULT_DONATE_EFFECTS_STATE } from './donateEffects.ts';
import { layerSettings } from './layerSettings.ts';

const effects = DEFAULT_DONATE_EFFECTS_STATE;

test('stored settings lie over the defaults, but a stored null does not', () => {
  const stored = { 'time-game': { clockFontSize: 48, startTime: null, clockBoxOpacity: '' } };
  expect(layerSettings('time-game', stored, effects)).toMatchObject({
    clockFontSize: 48,
    startTime: '03:00:00',
    clockBoxOpacity: '',
    theme: 'minimal',
  });
});

test('the petals follow their switch, the thanks the sentence that is read aloud', () => {
  const changed = { ...effects, sakuraEnabled: false, speechTemplate: 'Cảm ơn {name}!' };
  expect(layerSettings('sakura', {}, changed).enabled).toBe(false);
  expect(layerSettings('voice-donate', {}, changed).speechTemplate).toBe('Cảm ơn {name}!');

  const cleared = layerSettings('voice-donate', {}, { ...effects, speechTemplate: '' });
  expect(cleared.speechTemplate).toBe(effects.speechTemplate);
});
