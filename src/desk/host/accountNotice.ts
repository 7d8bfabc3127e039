import type { SessionRecord, SessionStore } from '../../account/session.ts';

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
}

export function createAccountNotice(store: Pick<SessionStore, 'read' | 'clear'>): AccountNotice {
  let text = '';
  return {
    text: () => text,
    say(sentence) {
      text = sentence;
    },
    clear() {
      text = '';
    },
    expire(session, reason = 'Phiên đăng nhập đã hết hạn. Vui lòng đăng nhập lại.') {
      if (store.read()?.token !== session.token) return;
      store.clear();
      text = reason;
    },
  };
}
