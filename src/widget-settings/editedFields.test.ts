/*
 * Checks that edits are found by comparing the filled-in settings of both sides, not the raw
 * stored ones.
 */
import { expect, test } from 'vitest';
import { DEFAULT_DONATE_EFFECTS_STATE } from '../widgets/donateEffects.ts';
import { layerDefaults } from '../widgets/layerSettings.ts';
import { editedFields } from './editedFields.ts';

test('a field is edited when it says something else than what is saved', () => {
  const donateEffects = DEFAULT_DONATE_EFFECTS_STATE;
  const saved = { appConfigs: { 'time-game': { clockFontSize: 48 } }, donateEffects };
  // The saved side holds 48 as a number and lacks the other defaults; neither may count as an
  // edit.
  const config = { ...layerDefaults('time-game'), clockFontSize: '48', theme: 'neon' };
  const stage = {
    appConfigs: { 'time-game': config },
    donateEffects: { ...donateEffects, sakuraEnabled: false },
  };
  expect([...editedFields('time-game', stage, saved)]).toEqual(['theme']);
  // A donate effect's setting is reported by its field key, not as the stored `sakuraEnabled`.
  expect([...editedFields('sakura', stage, saved)]).toEqual(['enabled']);
});
