import { clampOr } from '../../lib/numbers.ts';
import { type Fields, fieldsOf, isFields, listOf, textOf } from '../../lib/read.ts';

interface Donor {
  readonly id: string;
  readonly name: string;
  readonly avatar: string;
  readonly gifts: number;
  readonly coins: number;
}

/** What the jar holds and whose it is. */
export interface LedgerSnapshot {
  /** Gifts that have fallen since the jar was emptied. */
  readonly balls: number;
  readonly gifts: number;
  readonly coins: number;
  /** The most generous first. */
  readonly donors: readonly Donor[];
  /** The events that are counted already, oldest first. */
  readonly events: readonly string[];
}

export interface LedgerEntry {
  /** False for an event that was there before, and for one without a gift. */
  readonly counted: boolean;
  readonly donor: Donor | null;
}

/** "balls" empties the jar alone, "all" forgets the donors, too. */
export type LedgerScope = 'all' | 'balls';

/** After a reconnect the room tells the latest events once more. */
const EVENTS_KEPT = 2_000;

const whole = (value: unknown, otherwise: number) =>
  Math.floor(clampOr(value, 0, Number.MAX_SAFE_INTEGER, otherwise));

/** Sums the gifts of a live: an event counts once, however often it comes. */
export class GiftJarSessionLedger {
  #balls = 0;
  #donors = new Map<string, Donor>();
  #events = new Set<string>();

  recordGift(event: unknown): LedgerEntry {
    const { payload, user } = fieldsOf(event);
    // Pages may post the gift's own fields without the event around them.
    const gift = isFields(payload) ? payload : fieldsOf(event);
    const count = whole(gift.giftCount ?? 1, 0);
    const eventId = textOf(gift.eventId);
    if (count === 0 || this.#events.has(eventId)) return { counted: false, donor: null };

    this.#remember(eventId);
    this.#balls += count;
    const donor = this.#add(fieldsOf(user), count, count * whole(gift.giftValue, 0));
    return { counted: true, donor };
  }

  exportSnapshot(): LedgerSnapshot {
    const donors = [...this.#donors.values()].sort(
      (a, b) => b.coins - a.coins || b.gifts - a.gifts,
    );
    const sum = (what: 'gifts' | 'coins') => donors.reduce((total, one) => total + one[what], 0);
    return {
      balls: this.#balls,
      gifts: sum('gifts'),
      coins: sum('coins'),
      donors,
      events: [...this.#events],
    };
  }

  restoreSnapshot(snapshot: unknown): LedgerSnapshot {
    const { balls, donors, events } = fieldsOf(snapshot);
    this.#balls = whole(balls, 0);
    this.#donors.clear();
    for (const donor of listOf(donors).map(fieldsOf)) {
      this.#add(donor, whole(donor.gifts, 0), whole(donor.coins, 0));
    }
    this.#events.clear();
    for (const eventId of listOf(events)) this.#remember(textOf(eventId));
    return this.exportSnapshot();
  }

  clear({ scope = 'all' }: { readonly scope?: string } = {}): LedgerSnapshot {
    this.#balls = 0;
    // The events stay: a gift that comes again must not fall into the new jar.
    if (scope !== 'balls') this.#donors.clear();
    return this.exportSnapshot();
  }

  #add({ id, name, uniqueId, avatar }: Fields, gifts: number, coins: number): Donor {
    const key = textOf(id) || textOf(uniqueId) || textOf(name);
    const known = this.#donors.get(key);
    const donor = {
      id: key,
      name: textOf(name) || textOf(uniqueId) || known?.name || 'Ẩn danh',
      avatar: textOf(avatar) || known?.avatar || '',
      gifts: (known?.gifts ?? 0) + gifts,
      coins: (known?.coins ?? 0) + coins,
    };
    this.#donors.set(key, donor);
    return donor;
  }

  #remember(eventId: string): void {
    if (!eventId) return;
    this.#events.add(eventId);
    for (const oldest of this.#events) {
      if (this.#events.size <= EVENTS_KEPT) return;
      this.#events.delete(oldest);
    }
  }
}
