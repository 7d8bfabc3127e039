import type { LiveEvent } from '../../event.ts';
import { createMemoryLeaderboard, type MemoryLeaderboard } from '../../leaderboard.ts';
import { createSeenEvents, type SeenEvents } from '../../seenEvents.ts';
import { createStreamerBuffer, type StreamerBuffer } from './streamerBuffer.ts';
import type { TakenGifts } from './takenGifts.ts';

/** What is kept of a TikTok channel for the life of the process, through all its captures. */
export interface ChannelMemory {
  readonly leaderboard: MemoryLeaderboard;
  /** What the service has yet to get. */
  readonly buffer: StreamerBuffer;
  /**
   * Puts what is new of an event on its way to the service, and gives it; nothing when all of it came
   * before. Of a gift in a streak, which counts from the streak's beginning, that may be a part.
   */
  receive(event: LiveEvent, streak?: string): LiveEvent | undefined;
}

export function createChannelMemory(channel: string, takenGifts: TakenGifts): ChannelMemory {
  const leaderboard = createMemoryLeaderboard();
  const buffer = createStreamerBuffer({ onTaken: (gifts) => takenGifts.add(channel, gifts) });
  let seen: SeenEvents | undefined;

  /** The gifts of an earlier run are read with the first event: most looks at a channel don't need them. */
  function remember(): SeenEvents {
    seen = createSeenEvents();
    for (const { gift, total } of takenGifts.of(channel)) seen.raise('gift', gift, total);
    return seen;
  }

  return {
    leaderboard,
    buffer,
    receive(event, streak = '') {
      const { type, user, payload } = event;
      const isGift = type === 'gift';
      const total = isGift ? (payload.giftCount ?? 1) : 1;
      const key = streak || (payload.eventId && `${user.id}:${payload.eventId.slice(0, 160)}`);
      const before = key ? (seen ?? remember()).raise(type, key, total) : 0;
      if (before >= total) return;

      const fresh = before
        ? { ...event, payload: { ...payload, giftCount: total - before } }
        : event;
      buffer.add(fresh, isGift && key ? { gift: key, total } : undefined);
      return fresh;
    },
  };
}
