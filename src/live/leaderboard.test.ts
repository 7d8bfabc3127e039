import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { LiveEvent, LivePayload } from './event.ts';
import { createMemoryLeaderboard } from './leaderboard.ts';

function event(type: LiveEvent['type'], userId: string, payload: Partial<LivePayload>): LiveEvent {
  return {
    type,
    platform: 'tiktok',
    tenant: 'lan',
    user: {
      id: userId,
      name: `Viewer ${userId}`,
      uniqueId: '',
      avatar: '',
      topGifterRank: 0,
      gifterLevel: 0,
      teamMemberLevel: 0,
      followRole: 0,
      isModerator: false,
      isGuardian: false,
    },
    payload: { eventId: '', ...payload },
    timestamp: 0,
  };
}

test('the lists are those of a full count, whatever the order of events', () => {
  const likes = fc.array(fc.tuple(fc.integer({ min: 1, max: 30 }), fc.integer({ min: 0, max: 9 })));
  fc.assert(
    fc.property(likes, (given) => {
      const board = createMemoryLeaderboard();
      const totals = new Map<string, number>();
      for (const [viewer, likeCount] of given) {
        board.record([event('like', String(viewer), { likeCount })]);
        if (likeCount) totals.set(String(viewer), (totals.get(String(viewer)) ?? 0) + likeCount);
      }

      // A stable sort leaves equal counts in the order in which the viewers appeared.
      const expected = [...totals].sort((a, b) => b[1] - a[1]).slice(0, 10);
      expect(board.snapshot().likes.map((row) => [row.userId, row.likes])).toEqual(expected);
    }),
  );
});

test.each<[string, LiveEvent, number]>([
  ['three gifts of five', event('gift', '7', { giftValue: 5, giftCount: 3 }), 15],
  ['a gift without a count', event('gift', '7', { giftValue: 5 }), 5],
  ['a gift without a value', event('gift', '7', { giftValue: 0, giftCount: 3 }), 0],
  ['a comment', event('comment', '7', { text: 'Xin chào' }), 0],
  ['a gift of nobody', event('gift', '0', { giftValue: 5 }), 0],
])('%s counts its coins', (_, given, coins) => {
  const board = createMemoryLeaderboard();
  expect(board.record([given])).toBe(coins > 0);
  expect(board.snapshot().coins.map((row) => row.coins)).toEqual(coins > 0 ? [coins] : []);
  expect(board.snapshot().likes).toEqual([]);
});

test('a viewer shows the latest name and keeps the picture', () => {
  const board = createMemoryLeaderboard();
  const like = event('like', '7', { likeCount: 1 });
  board.record([
    { ...like, user: { ...like.user, avatar: 'https://cdn.example/lan.webp' } },
    { ...like, user: { ...like.user, name: 'Lan' } },
  ]);
  const lan = {
    userId: '7',
    name: 'Lan',
    avatar: 'https://cdn.example/lan.webp',
    likes: 2,
    coins: 0,
  };
  expect(board.snapshot().likes).toEqual([lan]);
});
