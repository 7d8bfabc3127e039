import { clampOr } from '../lib/numbers.ts';
import type { LiveEvent } from './event.ts';

export interface LeaderboardRow {
  readonly userId: string;
  readonly name: string;
  readonly avatar: string;
  readonly likes: number;
  readonly coins: number;
}

/** The ten viewers with the most likes and the ten with the most coins, best first. */
export interface LeaderboardSnapshot {
  readonly likes: readonly LeaderboardRow[];
  readonly coins: readonly LeaderboardRow[];
}

/** Counts each viewer's likes and coins of one channel. */
export interface MemoryLeaderboard {
  /** Tells whether a count changed. */
  record(events: readonly LiveEvent[]): boolean;
  snapshot(): LeaderboardSnapshot;
  reset(): void;
}

interface Viewer {
  readonly userId: string;
  /** How many viewers were there before this one: equal counts stand in this order. */
  readonly order: number;
  name: string;
  avatar: string;
  likes: number;
  coins: number;
}

type Metric = 'likes' | 'coins';

const LISTED = 10;

export function createMemoryLeaderboard(): MemoryLeaderboard {
  const viewers = new Map<string, Viewer>();
  const top: Record<Metric, Viewer[]> = { likes: [], coins: [] };

  function record(event: LiveEvent): boolean {
    const userId = event.user.id.trim();
    const amount = amountOf(event);
    if (amount === 0 || userId === '' || userId === '0' || userId.length > 128) return false;

    const viewer = viewers.get(userId) ?? newViewer(userId, viewers.size);
    viewers.set(userId, viewer);
    viewer.name = (event.user.name || event.user.uniqueId || viewer.name).slice(0, 200);
    viewer.avatar = event.user.avatar.slice(0, 2048) || viewer.avatar;

    const metric = event.type === 'like' ? 'likes' : 'coins';
    viewer[metric] = wholeNumber(viewer[metric] + amount);
    raise(top[metric], viewer, metric);
    return true;
  }

  return {
    record: (events) => events.map(record).includes(true),
    snapshot: () => ({ likes: top.likes.map(row), coins: top.coins.map(row) }),
    reset() {
      viewers.clear();
      top.likes = [];
      top.coins = [];
    },
  };
}

/** Counts only grow, so the old list and the viewer that changed are all that the new list can hold. */
function raise(list: Viewer[], viewer: Viewer, metric: Metric): void {
  if (!list.includes(viewer)) list.push(viewer);
  list.sort((a, b) => b[metric] - a[metric] || a.order - b.order);
  list.length = Math.min(list.length, LISTED);
}

function amountOf({ type, payload }: LiveEvent): number {
  if (type === 'like') return wholeNumber(payload.likeCount ?? 0);
  if (type !== 'gift') return 0;
  return wholeNumber(wholeNumber(payload.giftValue ?? 0) * wholeNumber(payload.giftCount ?? 1));
}

function wholeNumber(value: number): number {
  return Math.floor(clampOr(value, 0, Number.MAX_SAFE_INTEGER, 0));
}

function newViewer(userId: string, order: number): Viewer {
  return { userId, order, name: 'Ẩn danh', avatar: '', likes: 0, coins: 0 };
}

function row({ userId, name, avatar, likes, coins }: Viewer): LeaderboardRow {
  return { userId, name, avatar, likes, coins };
}
