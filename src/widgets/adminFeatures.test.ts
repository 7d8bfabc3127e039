import { expect, test } from 'vitest';
import { ADMIN_FEATURE_GROUPS } from './adminFeatures.ts';
import { byId } from './catalogue.ts';

test('backgrounds and world games are gone from the admin page, their neighbours are not', () => {
  const group = ADMIN_FEATURE_GROUPS.find(({ id }) => id === 'overlay-3d');
  expect(group?.items.map(({ title }) => title)).toEqual([
    '📡 Kết nối TikTok Live',
    '📖 Đọc bình luận',
  ]);
});

test('every widget that a settings card names is on the stage', () => {
  const named = ADMIN_FEATURE_GROUPS.flatMap(({ items }) => items.flatMap((i) => i.widgetId ?? []));
  expect(named.filter((id) => !byId(id))).toEqual([]);
});
