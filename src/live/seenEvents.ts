import type { LiveEvent, LiveEventType } from './event.ts';

/** Enough for what TikTok repeats; counted for each type, so that a shower of likes doesn't push out the gifts. */
const REMEMBERED = 2000;

export interface SeenEvents {
  /** Remembers the event. False when it came before: a room repeats its latest messages at every connect. */
  add(event: LiveEvent): boolean;
}

export function createSeenEvents(): SeenEvents {
  const keysByType = new Map<LiveEventType, Set<string>>();

  return {
    add({ type, user, payload }) {
      if (payload.eventId === '') return true;

      const keys = keysByType.get(type) ?? new Set();
      keysByType.set(type, keys);
      const key = `${user.id}:${payload.eventId.slice(0, 160)}`;
      if (keys.has(key)) return false;

      keys.add(key);
      if (keys.size > REMEMBERED) keys.delete(keys.values().next().value ?? '');
      return true;
    },
  };
}
