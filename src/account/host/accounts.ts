/*
 * Turns the stored session into one lasting account object per sign-in. Each call of `current`
 * reads the store again: while token and tenant scope stay the same, callers keep getting the same
 * object with the newest record behind it. Once either changes or the session is gone, the old
 * account's signal aborts, and a session that took its place begins a new stay.
 */
import { Refusal } from '../../lib/refusal.ts';
import type { Account, Accounts } from '../account.ts';
import { type SessionRecord, type SessionStore, tenantScopeKey } from '../session.ts';

interface Stay {
  readonly account: Account;
  readonly ends: AbortController;
  session: SessionRecord;
}

/** Tells who is signed in, from the stored session. The one place where two sessions are compared. */
export function createAccounts(store: Pick<SessionStore, 'read'>): Accounts {
  let stay: Stay | null = null;

  function current(): Account | null {
    const session = store.read();
    if (stay && !isSameSignIn(stay.session, session)) {
      const { ends } = stay;
      // Cleared before the abort, because abort listeners run synchronously: one that calls
      // `current()` must not find the old stay and end it again.
      stay = null;
      ends.abort();
    }
    if (session) {
      stay ??= begin(session);
      stay.session = session;
    }
    return stay?.account ?? null;
  }

  function begin(first: SessionRecord): Stay {
    const ends = new AbortController();
    // Asking reads the store, so the question itself can end this stay.
    const isCurrent = () => current() === begun.account;
    const begun: Stay = {
      session: first,
      ends,
      account: {
        get session() {
          return begun.session;
        },
        signal: ends.signal,
        isCurrent,
        requireCurrent() {
          if (!isCurrent()) throw new Refusal(409, 'Tài khoản đã thay đổi');
        },
      },
    };
    return begun;
  }

  return { current };
}

function isSameSignIn(a: SessionRecord, b: SessionRecord | null): boolean {
  return a.token === b?.token && tenantScopeKey(a) === tenantScopeKey(b);
}
