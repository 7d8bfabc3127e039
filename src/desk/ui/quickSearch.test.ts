/*
 * Checks searchEntries against the real entries: what is found, in which order, and what an empty
 * query suggests.
 */
import { expect, test } from 'vitest';
import { searchEntries } from './quickSearch.ts';

const found = (query: string) => searchEntries(query).map((entry) => entry.id);

test('marks, case and the order of words make no difference', () => {
  expect(found('GIỌNG ĐỌC')).toEqual(found('giong doc'));
  expect(found('qr ngân hàng')).toEqual(expect.arrayContaining(found('ngan hang qr')));
  expect(found('Đếm giờ')).toContain('widget-time-game');
});

test('what is called by the query comes first', () => {
  expect(found('hũ quà')[0]).toBe('widget-gift-jar');
  // The layout section isn't called by these words; it is found through its other text.
  expect(found('hũ quà')).toContain('nav-layout');
  expect(found('không có gì như thế')).toEqual([]);
});

test('an empty query suggests the sections and the first tools', () => {
  // Spans the border between the two groups: the seventh section, then the first tool.
  expect(found('  ').slice(6, 8)).toEqual(['nav-settings', 'tool-tiktok-ai']);
  expect(found('')).toHaveLength(18);
});
