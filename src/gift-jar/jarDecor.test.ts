/*
 * Checks that stored decor layers survive loading, an edit and writing back, and that a layer
 * without an id gets one.
 */
import { expect, test } from 'vitest';
import { decorOf, decorPatch, draggedTo, nameOf, withLayer } from './jarDecor.ts';

test('what the stage has stored comes through an edit with its name and its place', () => {
  const stored = [
    { id: 'a', name: 'Mèo', type: 'image', assetUrl: '/cat.gif', transform: { x: 0.3 }, y: 0.7 },
    { type: 'text', text: 'Lan' },
  ];
  const layers = decorOf({ decorLayers: stored });
  expect(layers.map(nameOf)).toEqual(['Mèo', 'Lan']);
  // draggedTo holds 7 back to 1.2, its upper bound.
  const { decorLayers } = decorPatch(withLayer(layers, 1, { x: draggedTo(7) }));
  expect(decorLayers).toMatchObject([
    { id: 'a', name: 'Mèo', x: 0.3, y: 0.7 },
    { id: 'decor-1', text: 'Lan', x: 1.2 },
  ]);
});
