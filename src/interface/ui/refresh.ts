import { READ_STATE } from '../../desk/calls.ts';
import type { LocalStateSnapshot } from '../../desk/state.ts';
import { desk, takeUpdater } from './desk.ts';
import { settle, showHostTexts } from './notices.ts';
import { localApi } from './request.ts';
import { changeAccount, welcomeAccount } from './store.ts';
import { followHostTheme } from './theme.ts';

function takeState(state: LocalStateSnapshot): void {
  const { loggedIn, tenantScope } = desk.get();
  const moved = state.loggedIn ? state.tenantScope !== tenantScope : loggedIn;
  if (moved) changeAccount();

  const { version, preferences, onboarding, updater, liveConnector } = state;
  desk.set({
    loading: false,
    unreachable: false,
    ...(version && { version }),
    ...(preferences && { preferences }),
    ...(onboarding && { onboarding }),
    ...(liveConnector && { liveConnector }),
  });
  takeUpdater(updater);
  if (preferences) followHostTheme(preferences.theme);

  if (!state.loggedIn) {
    showHostTexts(undefined, state.error);
    return;
  }
  const { username, tenantSlug, connection, links } = state;
  const account = { username, tenantSlug, tenantScope: state.tenantScope };
  desk.set({ loggedIn: true, ...account, connection, links });
  showHostTexts(state.warning, state.error);
  if (desk.get().liveConnector?.status === 'connected') settle('capture');
  if (moved) welcomeAccount();
}

/** The host waits 3 s for the service at most. After this long it hangs, and what shows may no longer be true. */
const OVERDUE_MS = 12_000;

let newest: AbortController | undefined;

/** Reads the host's state anew. Only the newest call counts: an older one under way is given up. */
export async function refreshAppState(): Promise<void> {
  newest?.abort();
  const mine = new AbortController();
  newest = mine;
  const signal = AbortSignal.any([mine.signal, AbortSignal.timeout(OVERDUE_MS)]);
  try {
    const state = await localApi(READ_STATE, {}, signal);
    if (newest !== mine) return;
    newest = undefined;
    if (state.success) takeState(state);
    else desk.set({ unreachable: true });
  } catch {
    if (newest !== mine) return;
    newest = undefined;
    desk.set({ unreachable: true });
  }
}

const POLL_MS = 5_000;

/** Follows the host's state. A slow answer is waited for: asking again would only lose it. */
export function pollState(): () => void {
  const timer = setInterval(() => {
    if (!newest) refreshAppState();
  }, POLL_MS);
  refreshAppState();
  return () => clearInterval(timer);
}
