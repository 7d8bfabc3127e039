/*
 * Checks how stored records become the settings in force, through the same entry point for both
 * kinds of storage: a layer's own record in appConfigs, and the donate effects with their separate
 * switches and texts.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../lib/read.ts';
import { DEFAULT_DONATE_EFFECTS_STATE } from './donateEffects.ts';
import { layerSettings } from './layerSettings.ts';

const donateEffects = DEFAULT_DONATE_EFFECTS_STATE;
const clockWith = (stored: Fields) =>
  layerSettings('time-game', { appConfigs: { 'time-game': stored }, donateEffects });

// An empty text is kept where the field allows it, while null and undefined take the default.
// Numbers outside their bounds are not pulled in by reading.
test.each([
  ['a number outside its bounds', { legendIconSize: 4000 }, { legendIconSize: 4000 }],
  ['a number in a text', { clockFontSize: '48' }, { clockFontSize: 48 }],
  ['what is no number', { clockFontSize: 'big' }, { clockFontSize: 36 }],
  [
    'an emptied number',
    { clockFontSize: '', clockBoxOpacity: '' },
    { clockFontSize: 36, clockBoxOpacity: '' },
  ],
  ['a choice that only the web offers', { theme: 'retro' }, { theme: 'retro' }],
  ['an emptied text', { startTime: '' }, { startTime: '' }],
  ['nothing', { startTime: null, theme: undefined }, { startTime: '03:00:00', theme: 'minimal' }],
  ['a switch of an old form', { clockBold: 0 }, { clockBold: false }],
  [
    'a record for a text or a list',
    { startTime: {}, donateTimeRules: {} },
    { startTime: '03:00:00', donateTimeRules: [] },
  ],
  ['what no schema knows', { later: [1] }, { later: [1], theme: 'minimal' }],
])('%s is read as its field means it', (_, stored, settings) => {
  // Only the named settings are compared, since the result also carries the defaults of all other
  // fields.
  expect(clockWith(stored)).toMatchObject(settings);
});

test('the petals follow their switch, the thanks the sentence that is read aloud', () => {
  const stage = (changes: Fields) => ({
    appConfigs: {},
    donateEffects: { ...donateEffects, ...changes },
  });
  // The switch is stored beside the sakura section and has to arrive as its enabled setting.
  expect(layerSettings('sakura', stage({ sakuraEnabled: false })).enabled).toBe(false);

  const thanks = (speechTemplate: string) =>
    layerSettings('voice-donate', stage({ speechTemplate })).speechTemplate;
  expect(thanks('Cảm ơn {name}!')).toBe('Cảm ơn {name}!');
  // Unlike startTime above, an empty sentence falls back to the default.
  expect(thanks('')).toBe(donateEffects.speechTemplate);
});
