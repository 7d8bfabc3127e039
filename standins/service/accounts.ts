import { writeFileAtomicSync } from '../../src/lib/host/atomicFile.ts';
import { readJsonFile } from '../../src/lib/host/jsonFile.ts';
import { fieldsOf, parseJson, textOf } from '../../src/lib/read.ts';

export interface StandinAccount {
  readonly slug: string;
  readonly username: string;
  readonly password: string;
  /** What each room keeps for the account: see `accountData`. */
  readonly data: Map<string, object>;
  /** The same from an earlier run, as JSON texts, until it is asked for. */
  readonly earlier: Map<string, string>;
}

export interface StandinSession {
  readonly token: string;
  readonly slug: string;
  /** Empty after a sign-in by the web route. */
  readonly deviceId: string;
}

/** Two accounts, so that a switch can be tried. */
export const STANDIN_ACCOUNTS = [
  { slug: 'lan-live', username: 'lan', password: 'lan-2025' },
  { slug: 'minh-live', username: 'minh', password: 'minh-2025' },
] as const;

/**
 * What a room keeps for each account: a record that its routes change in place. Kept in the file when
 * there is one, so it must be plain JSON.
 */
export function accountData<T extends object>(
  name: string,
  initial: (account: StandinAccount) => T,
): (account: StandinAccount) => T {
  const known = new WeakMap<StandinAccount, T>();
  return (account) => {
    const present = known.get(account);
    if (present) return present;

    const data: T = Object.assign(
      initial(account),
      parseJson(account.earlier.get(name) ?? '{}') ?? {},
    );
    account.data.set(name, data);
    known.set(account, data);
    return data;
  };
}

export interface StandinStore {
  readonly accounts: readonly StandinAccount[];
  readonly sessions: Map<string, StandinSession>;
  save(): void;
}

/** The stand-in's whole memory; with a file, also that of its next run. */
export function openStore(file?: string): StandinStore {
  const stored = file ? readJsonFile(file) : {};
  const accounts = STANDIN_ACCOUNTS.map((account) => ({
    ...account,
    data: new Map<string, object>(),
    earlier: new Map(
      Object.entries(fieldsOf(fieldsOf(stored.accounts)[account.slug])).map(
        ([name, data]): [string, string] => [name, JSON.stringify(data)],
      ),
    ),
  }));
  const sessions = new Map(
    Object.entries(fieldsOf(stored.sessions)).map(([token, session]): [string, StandinSession] => {
      const { slug, deviceId } = fieldsOf(session);
      return [token, { token, slug: textOf(slug), deviceId: textOf(deviceId) }];
    }),
  );

  const dataOf = (account: StandinAccount) => ({
    ...Object.fromEntries([...account.earlier].map(([name, text]) => [name, parseJson(text)])),
    ...Object.fromEntries(account.data),
  });
  return {
    accounts,
    sessions,
    save: () => {
      if (!file) return;
      const whole = {
        sessions: Object.fromEntries(sessions),
        accounts: Object.fromEntries(accounts.map((account) => [account.slug, dataOf(account)])),
      };
      writeFileAtomicSync(file, JSON.stringify(whole, null, 2));
    },
  };
}
