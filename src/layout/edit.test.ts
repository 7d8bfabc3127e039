/*
 * Posts edits to one prepared stage and checks what ends up in the rules, the jar's settings and
 * the widgets. Icons and decor items on the stage are derived from the rules and the jar's layers,
 * so an edit of an item has to find its way back to its source. Most cases guard the opposite
 * danger: that values which were merely shown, rounded or filled in by default are written back as
 * if someone had edited them.
 */
import { expect, test } from 'vitest';
import { type Fields, fieldsOf, listOf } from '../lib/read.ts';
import type { EventRule } from '../rules/rule.ts';
import { applyEdit, createStudioLayout } from './edit.ts';
import type { StudioLayout, StudioLayoutSaveRequest, SubItemPatch } from './layout.ts';
import { rebuildStudioSubItems } from './subItems.ts';

/**
 * The key glow is unknown to the stage and has to survive edits.
 */
const bow = { id: 'bow', type: 'image', assetUrl: '/a.png', x: 0.51234, y: 0.5, glow: 3 };
/**
 * The x is given twice, and the one in transform wins: the item gets relX 0.25, not 9. The y is
 * taken from the layer itself, as transform has none.
 */
const label = { id: 'label', type: 'text', text: 'Fan Lan', x: 9, transform: { x: 0.25 }, y: 0.1 };
const jarConfig: Fields = { decorLayers: [bow, label], decorLayersEnabled: false };
/**
 * The game's settings stand in an action of the first rule, but directly on the second. The last
 * two rules give no icon: one belongs to another widget, the other is disabled.
 */
const rules: readonly EventRule[] = [
  {
    id: 'rose',
    sourceWidget: 'time-game',
    conditions: [{ giftIdIn: ['5655'] }],
    actions: [
      { type: 'tts' },
      { type: 'time_game_delta', secondsPerDiamond: 60, giftDisplayName: 'Rose' },
    ],
  },
  { id: 'old', sourceWidget: '', giftName: 'Sư tử', actionType: 'time_game_end', iconX: 33.33 },
  { id: 'video', sourceWidget: 'vip-gift-video' },
  { id: 'off', enabled: false },
];
const stage: StudioLayout = rebuildStudioSubItems({
  ...createStudioLayout(),
  timeGameRules: rules,
  appConfigs: { 'gift-jar': jarConfig },
});

const jarOf = ({ appConfigs }: StudioLayout) => fieldsOf(appConfigs['gift-jar']);
const layersOf = (layout: StudioLayout) => listOf(jarOf(layout).decorLayers).map(fieldsOf);
const post = (items: readonly SubItemPatch[], more: StudioLayoutSaveRequest = {}) =>
  applyEdit(stage, { subItems: items, ...more });

test('icons and decor layers stand where the rules and the jar put them', () => {
  // The array has to match in length too, so four items are all there are. Places are rounded for
  // the stage: 33.33 shows as 33.3, and 0.51234 as 0.512.
  expect(stage.subItems).toMatchObject([
    {
      id: 'tg-icon-rose',
      name: 'Rose (+1 phút/xu)',
      iconUrl: '/shared/tiktok/gift-icons/5655.png',
      x: 50,
      y: 35,
      iconSize: 34,
      width: 56,
      height: 74,
    },
    { id: 'tg-icon-old', name: 'Sư tử (Kết thúc)', x: 33.3, iconUrl: '' },
    { id: 'gj-decor-bow', x: 82.8, y: 85.9, width: 90, height: 134, relX: 0.512, scale: 0.28 },
    { id: 'gj-decor-label', name: 'Chữ: Fan Lan', relX: 0.25, relY: 0.1, enabled: true },
  ]);
});

test('posted as they stand, items change nothing', () => {
  const posted = post(stage.subItems, { subItemsHasGjDecor: true });
  expect(posted.timeGameRules).toEqual(rules);
  // The very same object comes back, so neither the rounded places nor the switch, which is off,
  // were touched.
  expect(jarOf(posted)).toBe(jarConfig);

  // The jar takes its layers along, wherever the window thinks that they are.
  const widgets = [{ id: 'gift-jar', x: 30, width: 500 }];
  expect(jarOf(post(stage.subItems, { widgets, subItemsHasGjDecor: true }))).toBe(jarConfig);
});

test('a moved icon writes its place alone, into every action of the game', () => {
  const [rose, old] = stage.subItems;
  const { timeGameRules } = post([
    { ...rose, id: 'tg-icon-rose', subType: 'tg-icon', x: 120 },
    { ...old, id: 'tg-icon-old', subType: 'tg-icon', iconSize: 200, labelText: 'Hết' },
  ]);
  // The x of 120 is held to 100. The y and size were posted as well, but equal what was shown and
  // are not written.
  expect(timeGameRules[0]?.actions).toEqual([
    { type: 'tts' },
    { ...rules[0]?.actions?.[1], iconX: 100 },
  ]);
  // This rule has no actions, so the values go on the rule itself, with the size of 200 held to
  // 96.
  expect(timeGameRules[1]).toEqual({ ...rules[1], iconSize: 96, labelText: 'Hết' });
  expect(timeGameRules.slice(2)).toEqual(rules.slice(2));
});

test('icons follow a new common size that is posted beside them', () => {
  const appConfigs = { 'time-game': { legendIconSize: 60 } };
  const layout = post(stage.subItems, { appConfigs });
  // The posted icons still carry the old size of 34. Taken as an edit, it would pin them to it.
  expect(layout.timeGameRules).toEqual(rules);
  expect(layout.subItems[0]).toMatchObject({ iconSize: 60 });
});

test('a moved layer keeps its size, and what the stage knows nothing of', () => {
  const [bowItem, labelItem] = stage.subItems.slice(2);
  const layout = post([
    { ...bowItem, id: 'gj-decor-bow', subType: 'gj-decor', x: 50 },
    { ...labelItem, id: 'gj-decor-label', subType: 'gj-decor', relX: 0.4, _keepRel: true },
  ]);
  // Stage x 50 lies outside the jar, hence the negative share. The label's new place goes into
  // transform, where its x was read from, and the unused 9 stays.
  expect(layersOf(layout)).toEqual([
    { ...bow, x: -0.4 },
    { ...label, transform: { x: 0.4 } },
  ]);
  expect(jarOf(layout).decorLayersEnabled).toBe(true);
});

test('of a complete list, only layers that were shown can be missing', () => {
  const added = {
    id: 'gj-decor-new',
    subType: 'gj-decor',
    assetUrl: '/n.png',
    enabled: false,
  } as const;
  // The star comes with the posted settings but was never an item on the stage, so its absence
  // from the list deletes nothing. The bow was shown and is missing, so it goes.
  const star = { ...bow, id: 'star' };
  const layout = post([{ id: 'gj-decor-label', subType: 'gj-decor' }, added], {
    subItemsHasGjDecor: true,
    appConfigs: { 'gift-jar': { decorLayers: [bow, label, star] } },
  });
  expect(layersOf(layout)).toMatchObject([
    label,
    star,
    { id: 'new', type: 'image', assetUrl: '/n.png', parentId: 'gift-jar-root', visible: false },
  ]);

  // Without subItemsHasGjDecor the list is partial: the missing bow and label stay, and an entry
  // for an unknown layer adds none.
  expect(layersOf(post([{ id: 'gj-decor-gone', subType: 'gj-decor' }]))).toEqual([bow, label]);

  const written = { appConfigs: { 'gift-jar': { decorLayers: [star] } } };
  // With decorLayersAuthoritative the posted layers stand as they are: the star stays despite the
  // empty list.
  const designed = post([], {
    ...written,
    subItemsHasGjDecor: true,
    decorLayersAuthoritative: true,
  });
  expect(layersOf(designed)).toEqual([star]);
});

test('the popup and the board have one switch, on the stage and in their settings', () => {
  const off = applyEdit(stage, { donateEffects: { popup: { enabled: false, opacity: 50 } } });
  expect(off.widgets[0]).toMatchObject({ id: 'popup', enabled: false });
  expect(off.donateEffects.popup).toMatchObject({ enabled: false, opacity: 50, palette: 'pink' });

  // Starts from the switched-off layout, to show that the switch carries over in the other
  // direction too.
  const on = applyEdit(off, { widgets: [{ id: 'popup', enabled: true }] });
  expect(on.donateEffects.popup.enabled).toBe(true);
});

test('keys that every object inherits are settings like others', () => {
  // JSON.parse makes __proto__ an own key, whereas an object literal would set the prototype.
  const posted: StudioLayoutSaveRequest = JSON.parse(
    '{"appConfigs": {"__proto__": {"a": 1}, "constructor": {"b": 2}}}',
  );
  const { appConfigs } = applyEdit(stage, posted);
  expect(Object.keys(appConfigs)).toEqual(['gift-jar', '__proto__', 'constructor']);
  expect(Object.getPrototypeOf(appConfigs)).toBe(Object.prototype);
});
