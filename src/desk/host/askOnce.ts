import type { Account } from '../../account/account.ts';

/** Lets everybody who asks for the same account share one pending answer. */
export function askOnce<T>(ask: (account: Account) => Promise<T>) {
  const pending = new Map<Account, Promise<T>>();

  return (account: Account): Promise<T> => {
    const known = pending.get(account);
    if (known) return known;

    const answer = ask(account);
    const end = () => pending.delete(account);
    pending.set(account, answer);
    answer.then(end, end);
    return answer;
  };
}
