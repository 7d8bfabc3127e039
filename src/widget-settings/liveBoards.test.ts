/*
 * Checks that a kind survives the way through liveBoardsOf and back, and that fittingSize resizes
 * a widget of exactly 300 x 220. One pixel more and the very same object must come back, hence
 * toBe.
 */
import { expect, test } from 'vitest';
import { fittingSize, kindOfBoards, liveBoardsOf } from './liveBoards.ts';

test.each([
  ['donate', 'vertical', 300, 220],
  ['tiktok_like', 'vertical', 320, 540],
  ['tiktok_coins', 'horizontal', 320, 540],
  ['tiktok_dual', 'horizontal', 650, 540],
  ['tiktok_dual', 'vertical', 320, 1090],
])('%s, %s: an untouched widget becomes %i x %i', (kind, layout, width, height) => {
  expect(kindOfBoards(liveBoardsOf(kind))).toBe(kind);
  expect(fittingSize({ width: 300, height: 220 }, kind, layout)).toEqual({ width, height });
  const own = { width: 301, height: 220 };
  expect(fittingSize(own, kind, layout)).toBe(own);
});
