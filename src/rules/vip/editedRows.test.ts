/*
 * Checks how edited gift rows are compared with the stored rules, written back, and carried over
 * onto a newer state of the account. Each case starts from readRows on the same four rules and
 * changes the result with edit and without, which return new lists and leave the first reading as
 * it was. The texts from shown join key, address and volume, so they tell which side each value
 * came from.
 */
import { expect, test } from 'vitest';
import type { EventRule } from '../rule.ts';
import { vgvCreateRow } from './createRow.ts';
import { type EditedRows, readRows, rowsOnto, unsavedRows, writeRows } from './editedRows.ts';
import type { VipRuleRow } from './row.ts';

const GIFT = 'vip-gift-video';

const gift = (id: string, url: string, more: object = {}): EventRule => ({
  id,
  sourceWidget: GIFT,
  trigger: { type: 'gift' },
  conditions: [{ giftNameIn: [id] }],
  actions: [{ type: 'play_video', url, volume: 80 }],
  ...more,
});
const clock = { id: 'tg', sourceWidget: 'time-game' };
const rules = [gift('a', '/a.webm'), clock, gift('b', '/b.webm'), gift('c', '/c.webm')];

/**
 * An edited row is a new object, while the others keep their identity; withItsRule remembers rules
 * by row object and would give back the old rule for a row changed in place.
 */
const edit = (list: EditedRows, key: string, changes: Partial<VipRuleRow>): EditedRows => ({
  ...list,
  rows: list.rows.map(([own, row]) => [own, own === key ? { ...row, ...changes } : row]),
});
const without = (list: EditedRows, key: string): EditedRows => ({
  ...list,
  rows: list.rows.filter(([own]) => own !== key),
});
const shown = (list: EditedRows) =>
  list.rows.map(([key, { mediaUrl, volume }]) => `${key} ${mediaUrl} ${volume}`);

test('rows that nobody touched are saved, and an edit, a removal or another order is not', () => {
  const read = readRows(GIFT, rules);
  expect(unsavedRows(GIFT, read)).toEqual({ any: false, keys: new Set() });
  expect(unsavedRows(GIFT, edit(read, 'b', { volume: 10 }))).toEqual({
    any: true,
    keys: new Set(['b']),
  });
  // No single row differs here, so keys stays empty and only the comparison of the whole lists
  // reports a change.
  for (const rows of [read.rows.slice(1), read.rows.toReversed()]) {
    expect(unsavedRows(GIFT, { ...read, rows })).toEqual({ any: true, keys: new Set() });
  }
  expect(writeRows(GIFT, { ...read, rows: read.rows.toReversed() }).map(({ id }) => id)).toEqual([
    'c',
    'b',
    'a',
    'tg',
  ]);
});

test('after a reading, both sides have what they changed', () => {
  const added = vgvCreateRow(GIFT, { id: 'new', mediaUrl: '/new.webm' });
  const mine = without(edit(readRows(GIFT, rules), 'a', { volume: 10 }), 'b');
  const web = [gift('c', '/c2.webm'), gift('w', '/w.webm'), gift('b', '/b.webm'), gift('a', '/a2')];
  // b was removed here and is the same on the web, so it stays away; a takes its address from the
  // web and keeps the volume 10 set here.
  const merged = rowsOnto(GIFT, { ...mine, rows: [...mine.rows, ['new', added]] }, web);
  expect(shown(merged)).toEqual(['c /c2.webm 80', 'w /w.webm 80', 'a /a2 10', 'new /new.webm 100']);
  expect(unsavedRows(GIFT, merged)).toEqual({ any: true, keys: new Set(['a', 'new']) });

  // Removed here and changed there, or the other way round: it is still there to decide on.
  const back = rowsOnto(GIFT, mine, [gift('b', '/b2.webm')]);
  expect(shown(back)).toEqual(['b /b2.webm 80', 'a /a.webm 10']);
});

test('what is typed during a save is an edit of what was saved', () => {
  const sent = edit(readRows(GIFT, rules), 'a', { volume: 10, mediaUrl: '/new.webm' });
  // Volume 80 equals the value first read, yet it counts as an edit because it is measured against
  // the 10 that was sent.
  const now = without(edit(sent, 'a', { volume: 80 }), 'b');
  const saved = writeRows(GIFT, sent);
  const left = rowsOnto(GIFT, now, saved, sent.rows);
  expect(shown(left)).toEqual(['a /new.webm 80', 'c /c.webm 80']);
  expect(unsavedRows(GIFT, left).keys).toEqual(new Set(['a']));
  expect(rowsOnto(GIFT, sent, saved, sent.rows)).toEqual(readRows(GIFT, saved));
});
