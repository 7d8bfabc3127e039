/*
 * Checks the two halves of working on a layout while the server answers: unsavedEdits reduces a
 * layout to what differs from a base, and takeAnswer merges an answer into a layout that was
 * edited further. Both tests build their variants from one shared base with small helpers that
 * copy instead of changing it, so the tests cannot disturb each other.
 */
import { expect, test } from 'vitest';
import { createStudioLayout } from './edit.ts';
import type { GiftIconItem, StudioLayout } from './layout.ts';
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

const bow = { id: 'bow', x: 0.5 };
const star = { id: 'star', x: 0.5 };

const base: StudioLayout = {
  ...createStudioLayout(),
  subItems: [rose],
  appConfigs: {
    rocket: { flame: 'red', levels: 3 },
    'gift-jar': { decorLayers: [bow, star] },
  },
  syncRevision: 4,
};

/**
 * Copies both lists even where no id matches, so unchanged items sit in new arrays. The expected
 * results therefore hold only if layouts are compared by content and not by reference.
 */
const move = (layout: StudioLayout, id: string, x: number): StudioLayout => ({
  ...layout,
  widgets: layout.widgets.map((widget) => (widget.id === id ? { ...widget, x } : widget)),
  subItems: layout.subItems.map((item) => (item.id === id ? { ...item, x } : item)),
});

const xOf = (layout: StudioLayout, id: string) =>
  [...layout.widgets, ...layout.subItems].find((item) => item.id === id)?.x;

test('a save carries what was edited and nothing else', () => {
  expect(unsavedEdits(base, base)).toEqual({ ids: [], body: {} });

  // Changes four places: the position of a widget and of a sub-item, one of two fields in an app
  // config, and two donation settings at different depths.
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
  // The changed popup opacity is reported as 'popup' and the speech template as 'voice-donate';
  // the order counts, as toEqual compares arrays by position.
  expect(ids).toEqual(['rocket', 'popup', 'voice-donate', rose.id]);
  // Just the changed fields travel: flame is sent, while levels, still 3, is not. Items also carry
  // their id, and the sub-item its subType.
  expect(body).toEqual({
    widgets: [{ id: 'rocket', x: 12 }],
    appConfigs: { rocket: { flame: 'blue' } },
    donateEffects: { speechTemplate: 'Cảm ơn {name}', popup: { opacity: 10 } },
    subItems: [{ id: rose.id, subType: 'tg-icon', x: 7 }],
  });
});

test('an answer brings what is new on the other side and leaves the edits made meanwhile', () => {
  // Three states take part: sent has the rocket at 12, now has it at 30 after a further edit, and
  // the answer still carries 12. In now, the bow has also moved to 0.9 and the star has been
  // removed.
  const sent = move(base, 'rocket', 12);
  const now = {
    ...move(sent, 'rocket', 30),
    appConfigs: {
      rocket: { flame: 'blue', levels: 3 },
      pet: { name: 'Mun' },
      'gift-jar': { decorLayers: [{ ...bow, x: 0.9 }] },
    },
  };
  const heart = { id: 'heart', x: 0.1 };
  const answer = {
    ...move(move(sent, 'pet', 80), rose.id, 66),
    appConfigs: {
      rocket: { flame: 'red', levels: 5 },
      poll: {},
      'gift-jar': { decorLayers: [bow, star, heart] },
    },
    syncRevision: 5,
  };

  const next = takeAnswer(now, answer, sent);
  expect(next.syncRevision).toBe(5);
  // The rocket keeps the later 30, while the pet and the rose, untouched here, take 80 and 66 from
  // the answer.
  expect(['rocket', 'pet', rose.id].map((id) => xOf(next, id))).toEqual([30, 80, 66]);
  // The star stays away although the answer still lists it, and the new heart comes in.
  // toMatchObject checks the length of an array, so a returning star would fail here.
  expect(next.subItems).toMatchObject([
    { id: rose.id },
    { id: 'gj-decor-bow', relX: 0.9 },
    { id: 'gj-decor-heart' },
  ]);
  // Merged field by field: flame keeps the local 'blue' while levels takes 5 from the answer.
  expect(next.appConfigs).toMatchObject({
    rocket: { flame: 'blue', levels: 5 },
    pet: { name: 'Mun' },
    poll: {},
  });
  // Measured against the answer, the local edits are still unsaved. The pet is listed for its name
  // alone, since its position now equals that of the answer.
  expect(unsavedEdits(next, answer).ids).toEqual(['rocket', 'gift-jar', 'pet']);
});
