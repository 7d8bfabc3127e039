import { expect, test } from 'vitest';
import { createStudioLayout } from './edit.ts';
import type { GiftIconItem, JarDecorItem, StudioLayout } from './layout.ts';
import { takeAnswer, unsavedEdits } from './workingCopy.ts';

const place = {
  icon: '',
  name: '',
  iconUrl: '',
  x: 50,
  y: 50,
  width: 40,
  height: 40,
  enabled: true,
};

const rose: GiftIconItem = {
  ...place,
  id: 'tg-icon-rose',
  subType: 'tg-icon',
  parentId: 'time-game',
  ruleId: 'rose',
  giftName: 'Rose',
  giftId: '5655',
  labelText: '+1 phút',
  iconSize: 34,
};

const decor = (layerId: string): JarDecorItem => ({
  ...place,
  id: `gj-decor-${layerId}`,
  subType: 'gj-decor',
  parentId: 'gift-jar',
  layerId,
  layerType: 'image',
  text: '',
  assetUrl: '',
  relX: 0.5,
  relY: 0.5,
  scale: 0.28,
  rotate: 0,
  opacity: 1,
  zIndex: 3,
  locked: false,
});

const base: StudioLayout = {
  ...createStudioLayout(),
  subItems: [rose, decor('bow'), decor('star')],
  appConfigs: { rocket: { flame: 'red', levels: 3 } },
  syncRevision: 4,
};

const move = (layout: StudioLayout, id: string, x: number): StudioLayout => ({
  ...layout,
  widgets: layout.widgets.map((widget) => (widget.id === id ? { ...widget, x } : widget)),
  subItems: layout.subItems.map((item) => (item.id === id ? { ...item, x } : item)),
});

const xOf = (layout: StudioLayout, id: string) =>
  [...layout.widgets, ...layout.subItems].find((item) => item.id === id)?.x;

test('a save carries what was edited and nothing else', () => {
  expect(unsavedEdits(base, base)).toEqual({ ids: [], body: {} });

  const edited = {
    ...move(move(base, 'rocket', 12), rose.id, 7),
    appConfigs: { ...base.appConfigs, rocket: { flame: 'blue', levels: 3 } },
    donateEffects: {
      ...base.donateEffects,
      speechTemplate: 'Cảm ơn {name}',
      popup: { ...base.donateEffects.popup, opacity: 10 },
    },
  };
  const { ids, body } = unsavedEdits(edited, base);
  expect(ids).toEqual(['rocket', 'popup', 'voice-donate', rose.id]);
  expect(body).toEqual({
    widgets: [{ id: 'rocket', x: 12 }],
    appConfigs: { rocket: { flame: 'blue' } },
    donateEffects: { speechTemplate: 'Cảm ơn {name}', popup: { opacity: 10 } },
    subItems: [{ id: rose.id, subType: 'tg-icon', x: 7 }],
  });
});

test('a removed decor layer names the ones that stay', () => {
  const { ids, body } = unsavedEdits({ ...base, subItems: [rose, decor('star')] }, base);
  expect(ids).toEqual(['gj-decor-bow']);
  expect(body).toMatchObject({ subItems: [{ id: 'gj-decor-star' }], subItemsHasGjDecor: true });
});

test('an answer brings what is new on the other side and leaves the edits made meanwhile', () => {
  const sent = move(base, 'rocket', 12);
  const now = {
    ...move(move(sent, 'rocket', 30), 'gj-decor-bow', 9),
    subItems: [rose, { ...decor('bow'), x: 9 }],
    appConfigs: { rocket: { flame: 'blue', levels: 3 }, pet: { name: 'Mun' } },
  };
  const answer = {
    ...move(move(sent, 'pet', 80), rose.id, 66),
    appConfigs: { rocket: { flame: 'red', levels: 5 }, poll: {} },
    syncRevision: 5,
  };

  const next = takeAnswer(now, answer, sent);
  expect(next.syncRevision).toBe(5);
  expect(['rocket', 'pet', rose.id, 'gj-decor-bow'].map((id) => xOf(next, id))).toEqual([
    30, 80, 66, 9,
  ]);
  expect(next.subItems.map((item) => item.id)).toEqual([rose.id, 'gj-decor-bow']);
  expect(next.appConfigs).toEqual({
    rocket: { flame: 'blue', levels: 5 },
    pet: { name: 'Mun' },
    poll: {},
  });
  expect(unsavedEdits(next, answer).ids).toEqual([
    'rocket',
    'pet',
    'gj-decor-bow',
    'gj-decor-star',
  ]);
});
