import type { LiveEventType } from './event.ts';

/** Enough for what TikTok repeats; counted for each type, so that a shower of likes doesn't push out the gifts. */
const REMEMBERED = 2000;

/** What has come from a room, which repeats its latest messages at every connect. */
export interface SeenEvents {
  /** Remembers that so many have come under the key, and gives how many had come before. */
  raise(type: LiveEventType, key: string, total: number): number;
}

export function createSeenEvents(): SeenEvents {
  const totalsByType = new Map<LiveEventType, Map<string, number>>();

  return {
    raise(type, key, total) {
      const totals = totalsByType.get(type) ?? new Map<string, number>();
      totalsByType.set(type, totals);
      const before = totals.get(key) ?? 0;
      // The latest stand last.
      totals.delete(key);
      totals.set(key, Math.max(before, total));
      if (totals.size > REMEMBERED) totals.delete(totals.keys().next().value ?? '');
      return before;
    },
  };
}
