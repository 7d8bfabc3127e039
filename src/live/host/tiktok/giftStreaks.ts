import { numberOf } from '../../../lib/read.ts';
import { isInStreak, type RoomMessage, streakOf } from '../../normalize.ts';

/**
 * Holds the gifts of a streak back until its end has come. An end that fell into a gap never comes: then the
 * last message that did come stands for it.
 */
export interface GiftStreaks {
  receive(message: RoomMessage): void;
  /** Whether the room is here. Only then does silence say that an end was missed. */
  setPresent(isPresent: boolean): void;
  /** No more will come of any streak. */
  finish(): void;
}

const SILENCE_MS = 10_000;

interface Held {
  readonly message: RoomMessage;
  /** By the steady clock. */
  since: number;
}

/** `tell` gets the message that ends a streak, and the streak's name; no name for a gift outside of one. */
export function createGiftStreaks(
  tell: (message: RoomMessage, streak: string) => void,
): GiftStreaks {
  /** The one that has been silent for longest comes first. */
  const open = new Map<string, Held>();
  let isHere = false;
  let timer: NodeJS.Timeout | undefined;

  function passOn(isDue: (held: Held) => boolean): void {
    for (const [streak, held] of open) {
      if (!isDue(held)) return;
      open.delete(streak);
      tell({ ...held.message, repeatEnd: 1 }, streak);
    }
  }

  function watch(): void {
    const [oldest] = open.values();
    if (!isHere || timer || !oldest) return;
    timer = setTimeout(
      () => {
        timer = undefined;
        passOn(({ since }) => performance.now() - since >= SILENCE_MS);
        watch();
      },
      oldest.since + SILENCE_MS - performance.now(),
    );
  }

  function stopWatching(): void {
    clearTimeout(timer);
    timer = undefined;
  }

  return {
    receive(message) {
      const streak = streakOf(message);
      const held = open.get(streak);
      open.delete(streak);
      if (!streak || !isInStreak(message)) return tell(message, streak);

      // After a gap, TikTok repeats earlier messages.
      const isFurther =
        !held || numberOf(message.repeatCount) >= numberOf(held.message.repeatCount);
      open.set(streak, { message: isFurther ? message : held.message, since: performance.now() });
      watch();
    },
    setPresent(isPresent) {
      if (isPresent === isHere) return;
      isHere = isPresent;
      stopWatching();
      for (const held of open.values()) held.since = performance.now();
      watch();
    },
    finish() {
      stopWatching();
      passOn(() => true);
    },
  };
}
