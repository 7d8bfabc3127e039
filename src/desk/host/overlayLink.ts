import { type SessionRecord, sameAccount } from '../../account/session.ts';
import { askOnce } from './askOnce.ts';

/** For how long an answer of the service serves. */
export interface LinkAge {
  readonly linkMs: number;
  readonly noLinkMs: number;
}

export interface OverlayLink {
  /** The link, empty when the service gives none. */
  read(session: SessionRecord, age: LinkAge): Promise<string>;
  /** The latest answer for this session; undefined before there is one. */
  known(session: SessionRecord): string | undefined;
  /** The next read asks the service again. */
  refresh(): void;
}

/** The account's overlay link with its key, as the service last gave it. */
export function createOverlayLink(
  readLink: (session: SessionRecord) => Promise<string>,
  now = () => performance.now(),
): OverlayLink {
  let answer: { readonly session: SessionRecord; readonly url: string; readAt: number } | undefined;

  const answerFor = (session: SessionRecord) =>
    answer && sameAccount(answer.session, session) ? answer : undefined;

  const ask = askOnce(async (session) => {
    const url = await readLink(session).catch(() => '');
    answer = { session, url, readAt: now() };
    return url;
  });

  return {
    async read(session, { linkMs, noLinkMs }) {
      const known = answerFor(session);
      const fresh = known && now() - known.readAt <= (known.url ? linkMs : noLinkMs);
      return fresh ? known.url : ask(session);
    },
    known: (session) => answerFor(session)?.url,
    refresh() {
      if (answer) answer.readAt = Number.NEGATIVE_INFINITY;
    },
  };
}
