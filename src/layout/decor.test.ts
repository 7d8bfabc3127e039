/*
 * Adds, changes and removes pieces of the gift jar's decor and looks at the items that result on
 * the stage. The edits return only the changed part of a layout, so each one is merged and passed
 * through withDecorInPlace before its items are read.
 */
import { expect, test } from 'vitest';
import { sampleStage } from '../../standins/samples/sampleStage.ts';
import { decorItemId, withDecorSet, withNewDecor, withoutDecor } from './decor.ts';
import { createStudioLayout } from './edit.ts';
import type { StudioLayout } from './layout.ts';
import { withPlaces } from './places.ts';
import { withDecorInPlace } from './workingCopy.ts';

const BOW = 'gj-decor-bow';
const after = (layout: StudioLayout, changes: Partial<StudioLayout>) =>
  withDecorInPlace({ ...layout, ...changes });
const decorOf = ({ subItems }: StudioLayout) =>
  subItems.filter(({ subType }) => subType === 'gj-decor');

const label = { type: 'text', name: 'Chữ trên hũ', text: 'VIP', relX: 0.5, relY: 0.55 } as const;

test('a new piece hangs where it was offered, also in a jar without any, and comes off again', () => {
  const empty = createStudioLayout();
  const jar = withPlaces(empty, new Map([['gift-jar', { x: 50, y: 55 }]]));
  const stage = after(empty, jar);
  const decorated = after(stage, withNewDecor(stage, 'a', { ...label, scale: 0.35 }));
  // The width comes from the scale: 112 is 0.35 of a jar 320 wide.
  expect(decorOf(decorated)).toMatchObject([
    { id: decorItemId('a'), name: 'Chữ trên hũ', x: 50, y: 56.3, width: 112, height: 168 },
  ]);
  expect(decorated.appConfigs['gift-jar']).toMatchObject({ decorLayersEnabled: true });
  expect(decorOf(after(decorated, withoutDecor(decorated, decorItemId('a'))))).toEqual([]);
});

test('a piece that is set keeps its place in the jar', () => {
  const stage = sampleStage();
  const [bow, other] = decorOf(stage);
  const wider = after(stage, withDecorSet(stage, BOW, { scale: 0.08 }));
  // Comparing whole items proves that x and y stay. withDecorSet hands the stored relX and relY
  // back with _keepRel, so a new scale changes only the size.
  expect(decorOf(wider)).toEqual([{ ...bow, scale: 0.08, width: 26, height: 38 }, other]);
  const named = after(stage, withDecorSet(stage, BOW, { text: 'Tài', name: 'Chữ: Tài' }));
  expect(decorOf(named)).toEqual([{ ...bow, text: 'Tài', name: 'Chữ: Tài' }, other]);
});
