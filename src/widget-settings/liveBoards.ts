/** The leaderboard shows donors, or one or two boards of the room: who likes most and who gets most coins. */
import type { LeaderboardMetric } from './leaderboardFrames.ts';

export type LiveBoards = Readonly<Record<LeaderboardMetric, boolean>>;

const KINDS: Readonly<Record<string, LiveBoards>> = {
  tiktok_dual: { likes: true, coins: true },
  tiktok_like: { likes: true, coins: false },
  tiktok_coins: { likes: false, coins: true },
};
const NONE: LiveBoards = { likes: false, coins: false };

export const liveBoardsOf = (kind: string): LiveBoards => KINDS[kind] ?? NONE;

export function kindOfBoards({ likes, coins }: LiveBoards): string {
  if (likes && coins) return 'tiktok_dual';
  if (likes) return 'tiktok_like';
  return coins ? 'tiktok_coins' : 'donate';
}

export interface BoardSize {
  readonly width: number;
  readonly height: number;
}

/** What the boards need, in pixels of the stage. */
export function sizeOfBoards(kind: string, layout: string): BoardSize {
  if (kind !== 'tiktok_dual') return { width: 320, height: 540 };
  return layout === 'vertical' ? { width: 320, height: 1090 } : { width: 650, height: 540 };
}

/** A widget that still has its first size takes the one that suits its boards. */
export function fittingSize(now: BoardSize, kind: string, layout: string): BoardSize {
  const isUntouched = now.width === 300 && now.height === 220;
  return isUntouched && kind !== 'donate' ? sizeOfBoards(kind, layout) : now;
}
