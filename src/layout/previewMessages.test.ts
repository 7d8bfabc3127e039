/*
 * Checks the two forms in which the stage is told to overlays. The first tests cover the messages
 * that carry the type `qv-studio-preview-transform` or its isolate counterpart, built from one
 * item or one layer id. The last test runs an edit through its whole path: a changed layout, the
 * comparison by `editedItems`, then `livePreviews`. Expected values come from the sample stage, so
 * a change to the sample shows up here.
 */
import { expect, test } from 'vitest';
import { sampleStage } from '../../standins/samples/sampleStage.ts';
import { layerDefaults } from '../widgets/layerSettings.ts';
import { editedItems } from './editedItems.ts';
import type { StudioLayout } from './layout.ts';
import { livePreviews } from './livePreviews.ts';
import { findLayoutItem, type Place, withPlaces } from './places.ts';
import { configMessage, isolateMessage, placeMessage, widgetMessage } from './previewMessages.ts';
import { withDecorInPlace } from './workingCopy.ts';

const stage = sampleStage();
const type = 'qv-studio-preview-transform';
const jarConfig = stage.appConfigs['gift-jar'];

// Without a layer the overlay shows everything. The popup is called `donate-popup` here, while the
// jar's id goes out unchanged.
test.each([
  [undefined, { mode: 'all', widgetId: '' }],
  ['gift-jar', { mode: 'single', widgetId: 'gift-jar' }],
  ['popup', { mode: 'single', widgetId: 'donate-popup' }],
])('alone on the overlay: %s', (layerId, message) => {
  expect(isolateMessage(layerId)).toEqual({ type: 'qv-studio-preview-isolate', ...message });
});

// The icon and the decor are addressed through a shared `widgetId`; the gift's name and id, or the
// `layerId`, say which one is meant. Decor also brings the jar's whole config along.
test.each([
  [
    'topDonate',
    {
      widgetId: 'top-donate',
      x: 49.5,
      y: 80,
      position: { preset: 'custom', x: 49.5, y: 80 },
      width: 260,
      height: 180,
      enabled: true,
    },
  ],
  [
    'tg-icon-rose',
    {
      widgetId: 'tg-icon',
      subType: 'tg-icon',
      stateKey: 'tg-icon',
      giftName: 'Rose',
      giftId: '5655',
      iconSize: 34,
      x: 40,
      y: 30,
    },
  ],
  [
    'gj-decor-label',
    {
      widgetId: 'gift-jar',
      subType: 'gj-decor',
      layerId: 'label',
      layerType: 'text',
      text: 'VIP',
      relX: 0.5,
      relY: 0.5,
      scale: 0.25,
      config: jarConfig,
    },
  ],
])('the place of %s, as an overlay reads it', (id, message) => {
  const item = findLayoutItem(stage, id);
  // An id that isn't on the stage hands `undefined` to the matcher, which fails instead of passing
  // quietly.
  expect(item && placeMessage(item, stage)).toMatchObject({ type, ...message });
});

// The switch is expected to be off, as the sample's first widget has it. The jar's settings go out
// with the decor's `subType`, those of the pet with an empty one.
test('a widget with its switch and settings goes by its own id', () => {
  const [popup] = stage.widgets;
  const { id, x, y, width, height } = popup ?? {};
  const place = { widgetId: id, x, y, width, height, enabled: false };
  expect(popup && widgetMessage(popup, stage)).toMatchObject({ type, ...place });
  expect(configMessage('gift-jar', stage)).toMatchObject({
    subType: 'gj-decor',
    config: jarConfig,
  });
  // `toEqual` and not `toMatchObject`: the pet's config must be exactly the defaults, with no
  // further fields in the message.
  const config = layerDefaults('pet');
  expect(configMessage('pet', stage)).toEqual({ type, widgetId: 'pet', subType: '', config });
});

/**
 * Returns a change still waiting for its layout, so that the table can name edits before any is
 * applied.
 */
const place = (id: string, to: Place) => (layout: StudioLayout) => ({
  ...layout,
  ...withPlaces(layout, new Map([[id, to]])),
});
/**
 * Laid over the sample's jar config, so the edit differs from the stage in the given fields alone.
 */
const setJar = (config: object) => (layout: StudioLayout) => ({
  ...layout,
  appConfigs: { ...layout.appConfigs, 'gift-jar': { ...jarConfig, ...config } },
});

// The larger icon is one changed item but two previews: its size is part of the rules, which go
// with the clock's settings. The icon that merely moves keeps its size of 34 and needs one.
test.each([
  ['a moved jar', place('gift-jar', { x: 30 }), ['gift-jar'], [{ appId: 'gift-jar', x: 30 }]],
  ['a moved popup', place('popup', { x: 30 }), ['popup'], [{ kind: 'core', widgetId: 'popup' }]],
  [
    'a moved icon',
    place('tg-icon-rose', { x: 30 }),
    ['tg-icon-rose'],
    [{ kind: 'tg-icon', giftName: 'Rose', x: 30, iconSize: 34 }],
  ],
  [
    'a larger icon, which the rules tell',
    place('tg-icon-rose', { iconSize: 60 }),
    ['tg-icon-rose'],
    [{ kind: 'tg-icon' }, { appId: 'time-game', config: {} }],
  ],
  ['other settings', setJar({ giftSizeScale: 50 }), ['+gift-jar'], [{ appId: 'gift-jar' }]],
  ['no decor', setJar({ decorLayers: [] }), ['+gift-jar'], [{ config: { decorLayers: [] } }]],
])('%s is told to the overlays, and nothing else', (_, change, changed, previews) => {
  // The decor has to follow the jar before the comparison, as it would on the real stage; the jar
  // rows then show that it isn't reported beside its jar.
  const after = withDecorInPlace(change(stage));
  const edited = editedItems(stage, after);
  // A plus marks an id whose settings changed, so place and settings can be told apart in one
  // list.
  const ids = [...edited.items.map(({ id }) => id), ...edited.configs.map((id) => `+${id}`)];
  expect(ids).toEqual(changed);
  // The fields of a preview may be more than those listed, but the number of previews must match:
  // an extra one fails the test.
  expect(livePreviews(edited, after)).toMatchObject(previews);
});
