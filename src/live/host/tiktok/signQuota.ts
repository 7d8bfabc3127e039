/*
 * Keeps the last reading of the signing quota and decides when a new one is worth a request. A
 * reading goes from refresh through read to ask; read then stores the windows or an error text and
 * tells the listener. The state lives in the closure of createIpSignQuota, and snapshot works out
 * staleness from it at the moment of the call. invalidate sends nothing itself: it leaves a mark
 * that the next refresh, or the reading under way, acts on.
 */
import { BUILD } from '../../../desk/buildSettings.ts';
import type { IpSignQuotaSnapshot } from '../../connector.ts';
import { normalizeIpSignQuota, type SignQuotaWindows } from '../../signQuotaWindows.ts';

export interface IpSignQuotaOptions {
  readonly signingBase?: string;
  readonly fetchImpl?: typeof fetch;
  readonly now?: () => number;
  /** Called when a reading begins and when it ends. */
  readonly onChange?: (snapshot: IpSignQuotaSnapshot) => void;
  readonly cacheMs?: number;
  readonly timeoutMs?: number;
  readonly cooldownMs?: number;
}

/** How much anonymous signing this machine's address has left. Never signs to find out. */
export interface IpSignQuota {
  snapshot(): IpSignQuotaSnapshot;
  /** Never fails: a failure is in the snapshot. */
  refresh(options?: { readonly force?: boolean }): Promise<IpSignQuotaSnapshot>;
  /** A connection has just spent some. */
  invalidate(): void;
}

export function createIpSignQuota({
  signingBase = BUILD.signingBase,
  fetchImpl = fetch,
  now = Date.now,
  onChange = () => undefined,
  cacheMs = 30_000,
  timeoutMs = 8_000,
  cooldownMs = 5_000,
}: IpSignQuotaOptions = {}): IpSignQuota {
  let reading: { readonly windows: SignQuotaWindows; readonly at: number } | undefined;
  let inFlight: Promise<IpSignQuotaSnapshot> | undefined;
  // Infinitely long ago, so the cooldown can't hold back the first reading.
  let attemptedAt = Number.NEGATIVE_INFINITY;
  let error = '';
  /** Quota was spent after the last reading began: it no longer holds, and the next may come at once. */
  let spent = false;

  /** Whichever way the clock was set meanwhile. */
  const timeFrom = (moment: number) => Math.abs(now() - moment);

  function isStale(): boolean {
    if (!reading || spent || error || timeFrom(reading.at) >= cacheMs) return true;
    // A window past its reset has been refilled, so its old count is too low, unless it was full
    // already.
    return Object.values(reading.windows).some(
      ({ max, remaining, resetAt }) =>
        resetAt !== null && Date.parse(resetAt) <= now() && remaining < max,
    );
  }

  function snapshot(): IpSignQuotaSnapshot {
    const windows = reading?.windows ?? null;
    const stale = isStale();
    return {
      scope: 'ip',
      loading: inFlight !== undefined,
      checkedAt: reading ? new Date(reading.at).toISOString() : null,
      error,
      stale,
      availableNow:
        windows && !stale ? Math.min(...Object.values(windows).map((one) => one.remaining)) : null,
      windows,
    };
  }

  async function ask(): Promise<SignQuotaWindows> {
    const response = await fetchImpl(`${signingBase}/accounts/me/rate_limits?type=WEBCAST`, {
      headers: { accept: 'application/json' },
      credentials: 'omit',
      redirect: 'error',
      signal: AbortSignal.timeout(timeoutMs),
    });
    if (!response.ok) throw new Error('Quota chưa sẵn sàng');
    return normalizeIpSignQuota(await response.json());
  }

  async function read(): Promise<IpSignQuotaSnapshot> {
    try {
      reading = { windows: await ask(), at: now() };
    } catch {
      // The earlier reading stays, but the error makes it stale, so availableNow becomes null.
      error = 'Chưa lấy được hạn mức IP. Bấm Cập nhật để thử lại.';
    }
    // Cleared before tell and refresh: otherwise the listener would still see loading, and refresh
    // would hand back this same promise.
    inFlight = undefined;
    tell();
    // invalidate was called during the request, so the numbers may predate the spending.
    if (spent) void refresh();
    return snapshot();
  }

  function tell(): void {
    try {
      onChange(snapshot());
    } catch (failure) {
      console.error('[Hạn mức ký]', failure);
    }
  }

  async function refresh({ force = false } = {}): Promise<IpSignQuotaSnapshot> {
    if (inFlight) return inFlight;
    // The cooldown binds forced calls too: with the defaults, one made 3 seconds after the last
    // attempt gets the snapshot, one after 6 seconds a new reading. Spending lifts it.
    if (!spent && (timeFrom(attemptedAt) < cooldownMs || (!force && !isStale()))) return snapshot();

    attemptedAt = now();
    spent = false;
    error = '';
    // read waits at its first await before it can clear inFlight, so this assignment comes first.
    inFlight = read();
    tell();
    return inFlight;
  }

  return {
    snapshot,
    refresh,
    invalidate() {
      spent = true;
    },
  };
}
