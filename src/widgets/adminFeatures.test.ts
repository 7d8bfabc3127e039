/*
 * Checks the list of admin cards against the visibility rules and the widget catalogue, and the
 * search over it.
 */
import { expect, test } from 'vitest';
import { ADMIN_FEATURE_GROUPS, findFeatures } from './adminFeatures.ts';
import { byId } from './catalogue.ts';

test('backgrounds and world games are gone from the admin page, their neighbours are not', () => {
  const group = ADMIN_FEATURE_GROUPS.find(({ id }) => id === 'overlay-3d');
  expect(group?.items.map(({ title }) => title)).toEqual([
    '📡 Kết nối TikTok Live',
    '📖 Đọc bình luận',
  ]);
});

test('every widget that a settings card names is on the stage', () => {
  // Cards without a widget add nothing, so the check covers just the ids that are named.
  const named = ADMIN_FEATURE_GROUPS.flatMap(({ items }) => items.flatMap((i) => i.widgetId ?? []));
  expect(named.filter((id) => !byId(id))).toEqual([]);
});

test.each([
  ['cards by their title', ' HŨ quà ', ['gift-effects', 1]],
  ['a whole group by its own', 'tổng quan', ['overview', 3]],
])('the search finds %s', (_, query, found) => {
  // Each group found gives its id and its number of cards. The first query also proves that outer
  // spaces and capitals do not matter.
  const groups = findFeatures(ADMIN_FEATURE_GROUPS, query);
  expect(groups.flatMap(({ id, items }) => [id, items.length])).toEqual(found);
});
