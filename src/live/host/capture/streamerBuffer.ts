import type { LiveEvent } from '../../event.ts';

/** How much of one gift has come: of a streak, or of a single present. */
export interface GiftCount {
  readonly gift: string;
  readonly total: number;
}

/** What became of a batch. "refused": the service said no or never got it. "unanswered": it may have counted it. */
export type Outcome = 'taken' | 'refused' | 'unanswered';

/** Events under way. Whoever takes them out tells what became of them, whether or not anybody still waits for it. */
export interface Batch {
  readonly events: readonly LiveEvent[];
  settle(outcome: Outcome): void;
}

/**
 * The events of a channel on their way to the service, oldest first. They wait, are under way, and then:
 * - taken: gone.
 * - refused: they wait again. A gift does so for ten minutes, whatever session of this machine sends it then;
 *   anything else for fifteen seconds.
 * - unanswered: they go again within fifteen seconds, gifts too, which then pass for taken: a service that
 *   only answers too late would count them again and again.
 */
export interface StreamerBuffer {
  readonly size: number;
  add(event: LiveEvent, count?: GiftCount): void;
  /** Gifts come first. Those that may have been counted go alone, so that no others share their fate. */
  next(most: number): Batch;
}

export interface StreamerBufferOptions {
  /** Gifts that must not be sent again. */
  readonly onTaken?: (gifts: readonly GiftCount[]) => void;
  readonly now?: () => number;
}

/** An overlay that reacts later than this would only confuse. */
const FRESH_MS = 15_000;
const GIFT_MS = 600_000;
const MOST_GIFTS = 50_000;
const MOST_OTHERS = 2_000;

interface Waiting {
  readonly event: LiveEvent;
  readonly count: GiftCount | undefined;
  readonly order: number;
  /** By the steady clock: the event's own time may be hours off once the machine's clock is set right. */
  readonly until: number;
  readonly unanswered: boolean;
}

export function createStreamerBuffer({
  onTaken = () => undefined,
  now = () => performance.now(),
}: StreamerBufferOptions = {}): StreamerBuffer {
  const gifts: Waiting[] = [];
  const others: Waiting[] = [];
  let added = 0;

  const queueOf = ({ event }: Waiting) => (event.type === 'gift' ? gifts : others);

  function forget(taken: readonly Waiting[]): void {
    const counts = taken.flatMap(({ count }) => count ?? []);
    if (counts.length > 0) onTaken(counts);
  }

  function takeOut(queue: Waiting[], most: number): readonly Waiting[] {
    const inTime = queue.findIndex(({ until }) => until > now());
    const late = queue.splice(0, inTime < 0 ? queue.length : inTime);
    forget(late.filter(({ unanswered }) => unanswered));

    const next = queue.slice(0, most);
    const alike = next.findIndex(({ unanswered }) => unanswered !== next[0]?.unanswered);
    return queue.splice(0, alike < 0 ? next.length : alike);
  }

  function putBack(batch: readonly Waiting[]): void {
    // One that the service can't digest must not hold up the rest.
    const [only] = batch;
    if (only && batch.length === 1 && !only.unanswered) queueOf(only).push(only);
    else for (const waiting of batch.toReversed()) queueOf(waiting).unshift(waiting);
  }

  return {
    get size() {
      return gifts.length + others.length;
    },
    add(event, count) {
      added += 1;
      const isGift = event.type === 'gift';
      const until = now() + (isGift ? GIFT_MS : FRESH_MS);
      const queue = isGift ? gifts : others;
      queue.push({ event, count, order: added, until, unanswered: false });
      if (queue.length > (isGift ? MOST_GIFTS : MOST_OTHERS)) queue.shift();
    },
    next(most) {
      const first = takeOut(gifts, most);
      const batch = [...first, ...takeOut(others, most - first.length)];
      batch.sort((a, b) => a.order - b.order);
      const sentAt = now();
      return {
        events: batch.map(({ event }) => event),
        settle(outcome) {
          if (outcome === 'taken') forget(batch);
          else
            putBack(outcome === 'refused' ? batch : batch.map((waiting) => doubt(waiting, sentAt)));
        },
      };
    },
  };
}

/** What isn't a gift waits no longer than this anyway. */
function doubt(waiting: Waiting, sentAt: number): Waiting {
  if (waiting.event.type !== 'gift' || waiting.unanswered) return waiting;
  return { ...waiting, unanswered: true, until: Math.min(waiting.until, sentAt + FRESH_MS) };
}
