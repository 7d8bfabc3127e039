import './runtimeEnvironment.ts';
import { nonNegativeInteger } from '../../message.ts';

/**
 * The next attempt after a failure: at once when the connection had stood for a while, then sooner at first,
 * later once a minute, and much later when the signer asks for patience.
 */
export interface Reconnect {
  /** A pending attempt stays, unless only this one has to wait for the signer. */
  schedule(rateLimited?: boolean): void;
  /** Counts as no failure, and takes the place of whatever is pending. */
  after(waitMs: number): void;
  cancel(): void;
  /** The next failure begins at the shortest wait again. */
  succeeded(): void;
}

/** TikTok repeats only its latest messages to the next connection: what came before them is lost. */
const AT_ONCE_MS = 250;
/** A room that drops every connection soon would use up the signing quota. */
const STEADY_MS = 60_000;
const STEP_MS = 5_000;
const LONGEST_MS = 60_000;
const LONGEST_TIMER_MS = 2 ** 31 - 1;
const RATE_LIMIT_MS =
  nonNegativeInteger(process.env.RECONNECT_RATE_LIMIT_BACKOFF_MS, LONGEST_TIMER_MS) || 300_000;

export function createReconnect(connect: () => void, log: (text: string) => void): Reconnect {
  let attempts = 0;
  /** Since when the connection stands that fails next; by the steady clock. */
  let connectedAt = Number.POSITIVE_INFINITY;
  let pending: { readonly timer: NodeJS.Timeout; readonly rateLimited: boolean } | undefined;

  function cancel(): void {
    clearTimeout(pending?.timer);
    pending = undefined;
  }

  function start(waitMs: number, rateLimited: boolean): void {
    const timer = setTimeout(() => {
      pending = undefined;
      connect();
    }, waitMs);
    pending = { timer, rateLimited };
  }

  return {
    schedule(rateLimited = false) {
      if (pending && (pending.rateLimited || !rateLimited)) return;
      cancel();

      const wasSteady = performance.now() - connectedAt >= STEADY_MS;
      connectedAt = Number.POSITIVE_INFINITY;
      if (wasSteady && !rateLimited) {
        log('Mất kết nối — thử lại ngay');
        start(AT_ONCE_MS, false);
        return;
      }

      attempts += 1;
      const delay = rateLimited ? RATE_LIMIT_MS : Math.min(STEP_MS * attempts, LONGEST_MS);
      const reason = rateLimited ? ', rate-limit SignAPI' : '';
      log(`Mất kết nối — thử lại sau ${Math.round(delay / 1000)}s (lần ${attempts}${reason})`);
      start(delay, rateLimited);
    },
    after(waitMs) {
      cancel();
      start(waitMs, false);
    },
    cancel,
    succeeded() {
      attempts = 0;
      connectedAt = performance.now();
    },
  };
}
