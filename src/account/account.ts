import type { SessionRecord } from './session.ts';

/** One sign-in at the desk: from its beginning until somebody signs out or another one takes its place. */
export interface Account {
  /** As it stands now: what the streamer has chosen since the sign-in is in it. */
  readonly session: SessionRecord;
  /** Ends with the sign-in: for requests and work that only make sense for it. */
  readonly signal: AbortSignal;
  isCurrent(): boolean;
  /** To be asked after every wait, before anything is changed or told: refuses with 409 when the sign-in has ended. */
  requireCurrent(): void;
}

export interface Accounts {
  /** Who is signed in: the very same object for as long as that is the same sign-in. */
  current(): Account | null;
}
