import { expect, test } from 'vitest';
import { sampleStage } from '../../standins/samples/sampleStage.ts';
import { listedChildren, listedWidgets, raised } from './layerList.ts';

const stage = sampleStage();
const { widgets } = stage;
const ids = (list: readonly { readonly id: string }[]) => list.map(({ id }) => id);

test.each([
  ['all', 'HU qua', ['gift-jar']],
  ['all', ' top-donate ', []],
  ['enabled', '  ', ['topDonate', 'gift-jar', 'time-game']],
  ['tiktok', 'donate', ['topDonate', 'donate-goal', 'lucky-wheel']],
  ['engage', 'gift-jar', []],
] as const)('in the group %s, "%s" finds %j', (filter, query, found) => {
  expect(ids(listedWidgets(widgets, filter, query))).toEqual(found);
});

test('a widget that is off lists its pieces only while it or one of them is selected', () => {
  const off = {
    ...stage,
    widgets: widgets.map((widget) => ({ ...widget, enabled: false })),
  };
  const bow = 'gj-decor-bow';
  const count = (layout: typeof stage, selected: string) =>
    listedChildren(layout, 'gift-jar', [selected]).length;
  expect([count(stage, 'pet'), count(off, 'pet')]).toEqual([2, 0]);
  expect([count(off, 'gift-jar'), count(off, bow)]).toEqual([2, 2]);
});

test('a layer changes places with the one above it, and the topmost stays', () => {
  const [first, second, ...others] = ids(widgets);
  expect(ids(raised(widgets, first ?? ''))).toEqual([second, first, ...others]);
  expect(raised(widgets, widgets.at(-1)?.id ?? '')).toBe(widgets);
  expect(raised(widgets, 'sakura')).toBe(widgets);
});
