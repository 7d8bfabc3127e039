import { type SessionRecord, sameAccount } from '../../account/session.ts';

/** Lets everybody who asks for the same session share one pending answer. */
export function askOnce<T>(ask: (session: SessionRecord) => Promise<T>) {
  let pending: { readonly session: SessionRecord; readonly answer: Promise<T> } | undefined;

  return (session: SessionRecord): Promise<T> => {
    if (pending && sameAccount(pending.session, session)) return pending.answer;

    const asked = { session, answer: ask(session) };
    pending = asked;
    const end = () => {
      if (pending === asked) pending = undefined;
    };
    asked.answer.then(end, end);
    return asked.answer;
  };
}
