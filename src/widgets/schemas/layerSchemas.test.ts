/*
 * Checks the settings forms as data, then the way the desk's and the service's forms are joined.
 * The first tests walk the tables themselves; the later ones go through getNativeLayerSchema, and
 * the last passes its result on to settingsGroups. Offending ids or keys are mostly gathered in a
 * list and compared with the expected one, so a failure names them.
 */
import { expect, test } from 'vitest';
import { WIDGETS } from '../catalogue.ts';
import { DONATE_EFFECT_ITEMS } from '../donateEffects.ts';
import { getNativeLayerSchema, NATIVE_LAYER_SCHEMAS } from './layerSchemas.ts';
import { settingsGroups } from './settingsGroups.ts';
import type { SettingsField } from './settingsSchema.ts';
import { WEB_WIDGET_FIELDS } from './webWidgets.ts';

/**
 * For an id on both sides the later spread wins, so only the desk's form is checked under it.
 */
const forms = Object.entries({ ...WEB_WIDGET_FIELDS, ...NATIVE_LAYER_SCHEMAS });

function fitsItsField(field: SettingsField): boolean {
  // An empty default has no number to compare; it falls through and passes.
  if (field.type === 'number' && field.default !== '') {
    // Both bounds are inclusive, and a missing one does not limit.
    return field.default >= (field.min ?? -Infinity) && field.default <= (field.max ?? Infinity);
  }
  return field.type !== 'select' || field.options.some(([value]) => value === field.default);
}

test('whatever stands on the stage or in the list of donate effects can be set', () => {
  const ids = [
    ...WIDGETS.map(({ id }) => id),
    ...DONATE_EFFECT_ITEMS.map(({ layerId }) => layerId),
  ];
  expect(ids.filter((id) => !Object.hasOwn(NATIVE_LAYER_SCHEMAS, id))).toEqual([]);
});

test('every form has each setting once, with a default that it can show', () => {
  // find returns the first field with the key, so a second one with the same key is not the same
  // object and is reported.
  const misfits = forms.flatMap(([id, { settingsFields }]) =>
    settingsFields
      .filter(
        (field) =>
          settingsFields.find(({ key }) => key === field.key) !== field || !fitsItsField(field),
      )
      .map(({ key }) => `${id}.${key}`),
  );
  // The clock's own font is empty at first: the theme decides.
  expect(misfits).toEqual(['time-game.clockFontFamily']);
});

// The columns are id, number of fields after joining, number of presets, and key of the last
// field. The last key shows that the service's fields are appended behind the desk's.
test.each([
  ['gift-jar', 32, 6, 'jarVariant'],
  ['goal', 37, 1, 'height'],
  ['donate-popup', 21, 0, 'amountFontSize'],
])('%s gains what only the service has', (id, fields, presets, last) => {
  const schema = getNativeLayerSchema(id);
  expect(schema?.settingsFields).toHaveLength(fields);
  expect(schema?.settingsFields.at(-1)?.key).toBe(last);
  expect(schema?.presets).toHaveLength(presets);
});

test('where both know a setting, the desk wins', () => {
  // The desk's table has topDonate, not "top-donate", so its values are found only if layerIdOf
  // translates the id.
  const { defaultConfig } = getNativeLayerSchema('top-donate') ?? {};
  expect(defaultConfig).toMatchObject({
    title: '🏆 TOP ỦNG HỘ',
    borderRadius: 16,
    showTitle: true,
  });
});

test.each([
  ['popup', NATIVE_LAYER_SCHEMAS.popup],
  ['clock', WEB_WIDGET_FIELDS.clock],
  ['constructor', null],
  ['', null],
])('known to one side or none, "%s" is what that side says', (id, schema) => {
  // toBe asks for the very same object: a form known to one side is not copied. "constructor" must
  // not find what plain objects inherit.
  expect(getNativeLayerSchema(id)).toBe(schema);
});

test('a form shows every field once, under the heading of its group', () => {
  for (const id of Object.keys(NATIVE_LAYER_SCHEMAS)) {
    const schema = getNativeLayerSchema(id);
    if (!schema) throw new Error(`${id} has no form.`);

    const groups = settingsGroups(schema);
    const shown = groups.flatMap(({ fields }) => fields);
    // Sorted on both sides, as grouping may change the order; a field lost or shown twice still
    // fails.
    expect(shown.toSorted(byKey), id).toEqual(schema.settingsFields.toSorted(byKey));
    // This heading collects plain fields that no group names, so a new service field needs a place
    // in the desk's groups or the advanced mark.
    expect(groups.map(({ title }) => title)).not.toContain('Khác');

    const rare = groups.find(({ title }) => title === 'Nâng cao')?.fields ?? [];
    expect(rare, id).toEqual(schema.settingsFields.filter(({ advanced }) => advanced));
  }
});

/**
 * May stand below the tests, since they run only after the module has been evaluated.
 */
const byKey = (a: SettingsField, b: SettingsField) => a.key.localeCompare(b.key);
