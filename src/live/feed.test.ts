/*
 * Checks the text that liveEventText gives for one event at a time. Each case lays a few fields
 * over a shared blank row, so whatever it leaves out falls through to the defaults.
 */
import { expect, test } from 'vitest';
import type { RecentEventRow } from './connector.ts';
import { liveEventText } from './feed.ts';

const row: RecentEventRow = {
  id: '1',
  type: 'gift',
  user: 'an',
  nickname: 'An',
  uniqueId: 'an',
  giftName: '',
  repeatCount: 0,
  coins: 0,
  comment: '',
  summary: '',
  timestamp: 0,
  timeText: '',
};

// The first case has no gift name and a count of 0, which read as "Quà" and ×1.
test.each<[Partial<RecentEventRow>, string]>([
  [{}, 'tặng Quà ×1'],
  [{ giftName: 'Rose', repeatCount: 12 }, 'tặng Rose ×12'],
  [{ type: 'comment', summary: '💬 An: xin chào' }, 'xin chào'],
  [{ type: 'comment', comment: 'hay quá', summary: '💬 An: hay' }, 'hay quá'],
  [{ type: 'like', summary: '💬 An thả 15 tim' }, 'thả 15 tim'],
  [{ type: 'follow' }, 'vừa theo dõi kênh'],
  [{ type: 'team_level_up', summary: '⚡ An (team_level_up)' }, 'vừa lên cấp Đội'],
])('%j reads "%s"', (fields, text) => {
  expect(liveEventText({ ...row, ...fields }, 'An', '💬')).toBe(text);
});
