/*
 * Checks the undo history on a sample stage by making edits as steps, taking them back and
 * comparing the resulting layouts. The edits are functions from layout to layout, and a helper
 * threads history and layout through a row of them. Changes applied outside that helper stand for
 * those of others, which an undo must leave alone. The cases cover independent steps, jar decor,
 * joined key presses and the limit on kept steps.
 */
import { expect, test } from 'vitest';
import { sampleStage } from '../../standins/samples/sampleStage.ts';
import { configOf } from './configs.ts';
import { type Change, type History, NO_HISTORY, redone, undone, withStep } from './history.ts';
import type { StudioLayout } from './layout.ts';
import { withPlaces } from './places.ts';
import { withDecorInPlace } from './workingCopy.ts';

const stage = sampleStage();
const move =
  (id: string, x: number): Change =>
  (layout) =>
    withDecorInPlace({ ...layout, ...withPlaces(layout, new Map([[id, { x }]])) });
/**
 * Reads the present x on every call, so repeated nudges add up instead of setting the same place
 * again.
 */
const nudge: Change = (layout) => move('pet', (xOf(layout, 'pet') ?? 0) + 1)(layout);
const withDecor =
  (...decorLayers: readonly object[]): Change =>
  (layout) => {
    const jar = { ...configOf(layout, 'gift-jar'), decorLayers };
    return withDecorInPlace({ ...layout, appConfigs: { ...layout.appConfigs, 'gift-jar': jar } });
  };
const xOf = ({ widgets, subItems }: StudioLayout, id: string) =>
  [...widgets, ...subItems].find((item) => item.id === id)?.x;

/** Makes the edits one after the other, each as a step. */
function edited(layout: StudioLayout, ...steps: readonly (readonly [Change, string?])[]) {
  // withStep gets the layout from before the change, because it applies the change itself to build
  // the step.
  return steps.reduce(
    (now, [change, kind]) => ({
      history: withStep(now.history, now.layout, change, kind),
      layout: change(now.layout),
    }),
    { history: NO_HISTORY, layout },
  );
}
const undo = (history: History, layout: StudioLayout) => undone(history, layout)?.layout ?? layout;

test('a step puts back what its own edit changed, and that alone', () => {
  const { history, layout } = edited(stage, [move('pet', 10)], [move('tg-icon-rose', 70)]);
  // Neither the goal's move nor the revision is in the history, so both have to outlast each undo
  // below.
  const onTheWeb = { ...move('goal', 33)(layout), syncRevision: 7 };

  const once = undone(history, onTheWeb);
  expect(once && ['pet', 'tg-icon-rose', 'goal'].map((id) => xOf(once.layout, id))).toEqual([
    10, 40, 33,
  ]);
  const twice = once && undone(once.history, once.layout);
  expect(twice?.layout).toEqual({ ...move('goal', 33)(stage), syncRevision: 7 });
  // Two undos leave the pet's step last in the future list, so the first redo brings back x 10 and
  // not the icon's 70.
  const again = twice && redone(twice.history, twice.layout);
  expect(again && xOf(again.layout, 'pet')).toBe(10);
  expect(again && undone(again.history, again.layout)?.layout).toEqual(twice?.layout);
});

test('decor comes and goes by itself, the first piece too', () => {
  const [bow, star] = [
    { id: 'bow', x: 0.5 },
    { id: 'star', x: 0.1 },
  ];
  // Starts without any settings for the jar: the step must record an empty list as its before, or
  // the bow could not be taken out again. The star is added without a step and stays.
  const empty = { ...stage, appConfigs: {}, subItems: [] };
  const { history, layout } = edited(empty, [withDecor(bow)]);
  const designed = withDecor(bow, star)(layout);
  expect(undo(history, designed).subItems).toMatchObject([{ id: 'gj-decor-star' }]);

  const removal = edited(designed, [withDecor(star)]);
  expect(undo(removal.history, removal.layout).subItems).toHaveLength(2);
});

test('what a held key does is one step, what comes after it another', () => {
  const { history, layout } = edited(stage, [nudge, 'keys'], [nudge, 'keys'], [nudge, 'keys']);
  // The joined step keeps the first before and the latest after, so one undo takes back all three
  // nudges.
  expect(history.past).toHaveLength(1);
  expect(undo(history, move('goal', 33)(layout))).toEqual(move('goal', 33)(stage));
  // The nudge without a kind breaks the run, so the last one cannot join the first.
  expect(edited(stage, [nudge, 'keys'], [nudge], [nudge, 'keys']).history.past).toHaveLength(3);
});

test('35 steps are kept, and a new one ends what could be done again', () => {
  // 36 separate nudges are one more than the limit, and the oldest step is dropped.
  const { history, layout } = edited(stage, ...Array.from({ length: 36 }, () => [nudge] as const));
  expect(history.past).toHaveLength(35);
  const back = undone(history, layout);
  expect(back?.history.future).toHaveLength(1);
  expect(back && withStep(back.history, back.layout, nudge).future).toEqual([]);
});
