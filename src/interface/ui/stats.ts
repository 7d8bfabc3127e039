/*
 * Fetches the channel's donation figures each time an account has signed in and keeps them in a
 * slice, which a change of account sets back to zeros and not loaded.
 */
import { finiteOr } from '../../lib/numbers.ts';
import type { Fields } from '../../lib/read.ts';
import { desk, tenantPathPrefix } from './desk.ts';
import { serviceApi } from './request.ts';
import { createSlice, forAccount, whenSignedIn } from './store.ts';

/** What the channel got today. */
export const statsToday = createSlice({ totalAmount: 0, donationCount: 0, loaded: false });

/**
 * The order of the keys is the order of preference: with `totalAmount` 5 and `today` 3 the amount
 * is 5. Only undefined is passed over, so a key that holds null still wins.
 */
function firstOf(answer: Fields, keys: readonly string[]): number {
  return finiteOr(answer[keys.find((key) => answer[key] !== undefined) ?? ''], 0);
}

export async function loadTodayStats(): Promise<void> {
  if (!desk.get().loggedIn) return;
  // Without an answer the page says that it has no figures yet.
  const path = `${tenantPathPrefix()}/api/stats`;
  const answer = await forAccount(serviceApi(path)).catch(() => undefined);
  if (!answer?.success) return;
  statsToday.set({
    totalAmount: firstOf(answer, ['todayAmount', 'totalAmount', 'total_amount', 'today']),
    donationCount: firstOf(answer, ['todayCount', 'totalCount', 'count']),
    loaded: true,
  });
}

whenSignedIn(loadTodayStats);
