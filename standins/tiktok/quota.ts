/** What the signer grants to one network address. */
export interface SigningQuota {
  /** Spends one signing; false when a window is used up. */
  take(): boolean;
  /** The answer of the rate-limit route. */
  read(): object;
  /** Leaves nothing for this minute. */
  exhaust(): void;
  refill(): void;
}

export function createSigningQuota(): SigningQuota {
  const minute = { max: 10, ms: 60_000, remaining: 0, resetAt: 0 };
  const hour = { max: 200, ms: 3_600_000, remaining: 0, resetAt: 0 };
  const day = { max: 1_000, ms: 86_400_000, remaining: 0, resetAt: 0 };
  const windows = [day, hour, minute];

  function renew(now = Date.now()): void {
    for (const window of windows.filter(({ resetAt }) => resetAt <= now)) {
      window.remaining = window.max;
      window.resetAt = now + window.ms;
    }
  }
  const answer = ({ max, remaining, resetAt }: typeof day) => ({
    max,
    remaining,
    reset_at: new Date(resetAt).toISOString(),
  });

  return {
    take() {
      renew();
      if (windows.some(({ remaining }) => remaining === 0)) return false;
      for (const window of windows) window.remaining -= 1;
      return true;
    },
    read() {
      renew();
      return { code: 200, day: answer(day), hour: answer(hour), minute: answer(minute) };
    },
    exhaust() {
      renew();
      minute.remaining = 0;
    },
    refill() {
      for (const window of windows) window.resetAt = 0;
    },
  };
}
