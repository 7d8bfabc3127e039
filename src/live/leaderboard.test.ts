/*
 * Checks the in-memory leaderboard against a plain full count, then its rules for coins, names and
 * nobody, and last its speed. The board keeps no sorted list of all viewers, so the comparison
 * with random events is what shows that its short lists lose nobody.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { sampleEvent } from '../../standins/samples/sampleEvent.ts';
import type { LiveEvent } from './event.ts';
import { createMemoryLeaderboard } from './leaderboard.ts';

test('the lists are those of a full count, whatever the order of events', () => {
  // Thirty possible viewers for ten places make some drop out of the list and climb back. A count
  // of 0 must not bring a viewer onto the board.
  const likes = fc.array(fc.tuple(fc.integer({ min: 1, max: 30 }), fc.integer({ min: 0, max: 9 })));
  fc.assert(
    fc.property(likes, (given) => {
      const board = createMemoryLeaderboard();
      const totals = new Map<string, number>();
      for (const [viewer, likeCount] of given) {
        const id = String(viewer);
        board.record([sampleEvent('like', { likeCount }, { id })]);
        if (likeCount) totals.set(id, (totals.get(id) ?? 0) + likeCount);
      }

      // A stable sort leaves equal counts in the order in which the viewers appeared.
      const expected = [...totals].sort((a, b) => b[1] - a[1]).slice(0, 10);
      expect(board.snapshot().likes.map((row) => [row.userId, row.likes])).toEqual(expected);
    }),
  );
});

// Coins are value times count: 5 × 3 = 15, and an absent count is taken as 1. The id '0' stands
// for no viewer.
test.each<[string, LiveEvent, number]>([
  ['three gifts of five', sampleEvent('gift', { giftValue: 5, giftCount: 3 }), 15],
  ['a gift without a count', sampleEvent('gift', { giftValue: 5 }), 5],
  ['a gift without a value', sampleEvent('gift', { giftValue: 0, giftCount: 3 }), 0],
  ['a comment', sampleEvent('comment', { text: 'Xin chào' }), 0],
  ['a gift of nobody', sampleEvent('gift', { giftValue: 5 }, { id: '0' }), 0],
])('%s counts its coins', (_, given, coins) => {
  const board = createMemoryLeaderboard();
  // record reports a change exactly when coins were added, so a worthless gift yields false and no
  // row.
  expect(board.record([given])).toBe(coins > 0);
  expect(board.snapshot().coins.map((row) => row.coins)).toEqual(coins > 0 ? [coins] : []);
  expect(board.snapshot().likes).toEqual([]);
});

test('a viewer shows the latest name and keeps the picture', () => {
  const board = createMemoryLeaderboard();
  const avatar = 'https://cdn.example/lan.webp';
  // The picture comes with the first event and the name with the second; the row has to combine
  // them and add up both likes.
  board.record([
    sampleEvent('like', { likeCount: 1 }, { avatar }),
    sampleEvent('like', { likeCount: 1 }, { name: 'Lan' }),
  ]);
  expect(board.snapshot().likes).toEqual([
    { userId: '7001', name: 'Lan', avatar, likes: 2, coins: 0 },
  ]);
});

test('a like costs no more when fifty thousand viewers have been there', () => {
  const board = createMemoryLeaderboard();
  // The ids start at 1, since a viewer with the id '0' would not be counted.
  const likes = Array.from({ length: 50_000 }, (_, viewer) =>
    sampleEvent('like', { likeCount: 1 }, { id: String(viewer + 1) }),
  );
  board.record(likes);
  // The clock starts after the big batch, so the limit covers just the 1,000 rounds of one like
  // and one snapshot on a full board.
  const began = performance.now();
  for (const like of likes.slice(0, 1_000)) {
    board.record([like]);
    board.snapshot();
  }
  // Sorting every viewer each time would take some twenty seconds.
  expect(performance.now() - began).toBeLessThan(2_000);
});
