import { Refusal } from '../../../lib/refusal.ts';
import type { LiveEvent } from '../../event.ts';

const BATCH = 100;
const WAITING = 2000;
/** An overlay that reacts later than this would only confuse. */
const FRESH_MS = 15_000;

/** The events on their way to the service, oldest first. */
export interface StreamerBuffer {
  readonly size: number;
  add(event: LiveEvent): void;
  /**
   * Sends the oldest events, or none when none wait; one batch at a time. They go out again when that
   * fails, unless the service refused the machine's session.
   */
  flush(): Promise<void>;
}

interface Waiting {
  readonly event: LiveEvent;
  /** By the steady clock: the event's own time may be hours off once the machine's clock is set right. */
  readonly since: number;
}

export function createStreamerBuffer(
  send: (events: readonly LiveEvent[]) => Promise<void>,
  now = () => performance.now(),
): StreamerBuffer {
  let pending: Waiting[] = [];

  const fresh = (waiting: readonly Waiting[]) =>
    waiting.filter(({ since }) => now() - since < FRESH_MS);

  return {
    get size() {
      return pending.length;
    },
    add(event) {
      pending = fresh([...pending, { event, since: now() }]).slice(-WAITING);
    },
    async flush() {
      const batch = fresh(pending.splice(0, BATCH));
      try {
        await send(batch.map(({ event }) => event));
      } catch (failure) {
        if (!isSessionRefused(failure)) pending = fresh([...batch, ...pending]).slice(-WAITING);
        throw failure;
      }
    },
  };
}

/** The service has ended this machine's session, or given the room to another source. */
export function isSessionRefused(failure: unknown): failure is Refusal {
  return failure instanceof Refusal && (failure.status === 401 || failure.status === 409);
}
