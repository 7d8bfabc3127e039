import type { Account } from '../../account/account.ts';
import type { SessionRecord, SessionStore } from '../../account/session.ts';

const EXPIRED = 'Phiên đăng nhập đã hết hạn. Vui lòng đăng nhập lại.';

/** The one sentence that tells the user what is wrong between the account and the service. */
export interface AccountNotice {
  text(): string;
  say(text: string): void;
  clear(): void;
  /**
   * The service refused the session: signs the desk out and leaves the reason for the login screen.
   * Does nothing when another session stands in the store by now.
   */
  expire(session: SessionRecord, reason?: string): void;
  /** A session whose time has run out leaves a reason, too. */
  accountChanged(account: Account | null): void;
}

export function createAccountNotice(store: Pick<SessionStore, 'read' | 'clear'>): AccountNotice {
  let text = '';
  let before: Account | null = null;
  return {
    text: () => text,
    say(sentence) {
      text = sentence;
    },
    clear() {
      text = '';
    },
    expire(session, reason = EXPIRED) {
      if (store.read()?.token !== session.token) return;
      store.clear();
      text = reason;
    },
    accountChanged(account) {
      if (!account && before && Date.parse(before.session.expire) <= Date.now()) text = EXPIRED;
      before = account;
    },
  };
}
