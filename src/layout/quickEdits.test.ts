/*
 * Pins down what the inspector's edits make of values out of range, with the shared sample stage
 * as input. The edits return only what changes, so each expectation names just those parts.
 */
import { expect, test } from 'vitest';
import { sampleStage } from '../../standins/samples/sampleStage.ts';
import { createStudioLayout } from './edit.ts';
import { findLayoutItem } from './places.ts';
import { withCommonIconSize, withIconLabel } from './quickEdits.ts';
import { typedPlace } from './typedPlace.ts';

const stage = sampleStage();

// Places end at 100 and sizes start at 24, so 150 becomes 100 and 10 becomes 24. The bow is a
// sub-item: its typed height of 120 comes back as a width of 80, in proportion to its box.
test.each([
  ['gift-jar', 'x', 150, { x: 100 }],
  ['gift-jar', 'height', 10, { height: 24 }],
  ['gift-jar', 'width', 400.4, { width: 400 }],
  // It keeps its shape.
  ['gj-decor-bow', 'height', 120, { width: 80 }],
] as const)('typed for %s, %s %d', (id, side, value, place) => {
  const item = findLayoutItem(stage, id);
  expect(item && typedPlace(item, side, value)).toEqual(place);
});

test('the common size reaches icons with a size of their own, and is remembered', () => {
  // The empty objects match whatever the other two items hold, but they fix the length of the list
  // at three.
  expect(withCommonIconSize(stage, 60)).toMatchObject({
    subItems: [{ id: 'tg-icon-rose', iconSize: 60, width: 99 }, {}, {}],
    appConfigs: { 'time-game': { legendIconSize: 60 } },
  });
  // The setting is clamped as well: 5 is raised to the smallest size, 16.
  expect(withCommonIconSize(createStudioLayout(), 5)).toMatchObject({
    appConfigs: { 'time-game': { legendIconSize: 16 } },
  });
});

test('an icon is named after its gift and its label', () => {
  const [rose] = withIconLabel(stage, 'tg-icon-rose', '+5 phút').subItems ?? [];
  expect(rose).toMatchObject({ labelText: '+5 phút', name: 'Rose (+5 phút)' });
});
