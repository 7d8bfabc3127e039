/*
 * Checks how a list of selected ids, latest first, turns into what is worked on and how clicks and
 * presses change it. The ids in the lists are bare letters, since these functions compare ids and
 * look nothing up; only the focus needs a stage.
 */
import { expect, test } from 'vitest';
import { sampleStage } from '../../standins/samples/sampleStage.ts';
import { focusOf, pressed, toggled } from './selection.ts';

test.each([
  ['gift-jar', 'gift-jar', 'gift-jar'],
  ['tg-icon-rose', 'time-game', 'tg-icon-rose'],
  // It covers the whole stage: nothing of it can be moved.
  ['sakura', 'sakura', undefined],
])('with %s selected, the settings are those of %s and the place that of %s', (id, layer, item) => {
  // The second id must have no effect: the focus follows the first one alone.
  const focus = focusOf(sampleStage(), [id, 'pet']);
  expect([focus.activeLayerId, focus.item?.id]).toEqual([layer, item]);
});

// The last case keeps its entry, because a selection may not become empty.
test.each([
  ['one more', ['a'], 'b', ['b', 'a']],
  ['one less', ['c', 'b', 'a'], 'c', ['b', 'a']],
  ['not the last one', ['a'], 'a', ['a']],
])('Ctrl and a click in a list: %s', (_, ids, id, result) => {
  expect(toggled(ids, id)).toEqual(result);
});

const plain = { adds: false, onHandle: false };
const adding = { adds: true, onHandle: false };

// The last two columns are the selection at the press and the one after a release without a drag.
// They differ for a group: pressing a member keeps the group together for a drag, and only a click
// narrows it to that member or, with Ctrl, takes the member out.
test.each([
  ['on something else', ['b', 'a'], 'c', plain, ['c'], ['c']],
  ['on one of a group, which moves as a whole', ['b', 'a'], 'a', plain, ['a', 'b'], ['a']],
  ['with Ctrl', ['a'], 'b', adding, ['b', 'a'], ['b', 'a']],
  ['with Ctrl on one of a group', ['c', 'b', 'a'], 'a', adding, ['a', 'c', 'b'], ['c', 'b']],
  ['with Ctrl on the only one', ['a'], 'a', adding, ['a'], ['a']],
  ['on a handle, which resizes one', ['b', 'a'], 'a', { ...plain, onHandle: true }, ['a'], ['a']],
])('a press %s', (_, ids, id, how, now, ifClick) => {
  expect(pressed(ids, { id, ...how })).toEqual({ now, ifClick });
});
