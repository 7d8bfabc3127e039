import type { Account } from '../../account/account.ts';
import type { SessionRecord } from '../../account/session.ts';
import { askOnce } from './askOnce.ts';

/** For how long an answer of the service serves. */
export interface LinkAge {
  readonly linkMs: number;
  readonly noLinkMs: number;
}

export interface OverlayLink {
  /** The link, empty when the service gives none. */
  read(account: Account, age: LinkAge): Promise<string>;
  /** The latest answer for this account; undefined before there is one. */
  known(account: Account): string | undefined;
  /** The next read asks the service again. */
  refresh(): void;
}

/** The account's overlay link with its key, as the service last gave it. */
export function createOverlayLink(
  readLink: (session: SessionRecord) => Promise<string>,
  now = () => performance.now(),
): OverlayLink {
  let answer: { readonly account: Account; readonly url: string; readAt: number } | undefined;

  const answerFor = (account: Account) => (answer?.account === account ? answer : undefined);

  const ask = askOnce(async (account) => {
    const url = await readLink(account.session).catch(() => '');
    answer = { account, url, readAt: now() };
    return url;
  });

  return {
    async read(account, { linkMs, noLinkMs }) {
      const known = answerFor(account);
      const fresh = known && now() - known.readAt <= (known.url ? linkMs : noLinkMs);
      return fresh ? known.url : ask(account);
    },
    known: (account) => answerFor(account)?.url,
    refresh() {
      if (answer) answer.readAt = Number.NEGATIVE_INFINITY;
    },
  };
}
