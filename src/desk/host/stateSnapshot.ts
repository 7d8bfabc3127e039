import type { Account, Accounts } from '../../account/account.ts';
import { controlUrl } from '../../account/controlPages.ts';
import { tenantScopeKey } from '../../account/session.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import type { LiveConnector } from '../../live/connector.ts';
import { channelSeenFromHere } from '../channel.ts';
import type { AlwaysThere, LocalStateSnapshot } from '../state.ts';
import type { AccountNotice } from './accountNotice.ts';
import type { ChannelStatus } from './channelStatus.ts';
import type { OverlayLink } from './overlayLink.ts';

export interface StateSnapshotOptions {
  readonly accounts: Accounts;
  readonly connector: Pick<LiveConnector, 'snapshot'>;
  readonly channel: ChannelStatus;
  readonly overlayLink: OverlayLink;
  readonly notice: AccountNotice;
  /** What is wrong on this machine, whoever is signed in; empty when nothing is. */
  readonly trouble: () => string;
  /** What is shown to everybody, as it stands now. */
  readonly always: (tenantSlug: string) => AlwaysThere;
  readonly patienceMs?: number;
}

/** For how long the answer waits for the service. */
export const PATIENCE_MS = 3_000;

/** Without a link, the next question of the interface asks again: the service may be back. */
const LINK_AGE = { linkMs: 30_000, noLinkMs: 4_000 };

/**
 * The answer that the interface mirrors. It waits a moment for the service and then tells what is
 * known: the interface drops an answer that a newer question has overtaken, so a slow one is none.
 */
export function createStateSnapshot(options: StateSnapshotOptions) {
  const { accounts, connector, channel, overlayLink, notice, trouble, always } = options;
  const { patienceMs = PATIENCE_MS } = options;
  /** Since when the service owes an answer. Whoever asks meanwhile has no new patience with it. */
  let askedAt: number | undefined;

  const complaint = () => notice.text() || trouble();

  function signedOut(): LocalStateSnapshot {
    return {
      loggedIn: false,
      ...always('default'),
      liveConnector: connector.snapshot(),
      ...(complaint() && { error: complaint() }),
    };
  }

  function signedIn(account: Account): LocalStateSnapshot {
    const { session } = account;
    const page = (target: string) => controlUrl(session.baseUrl, session.tenantSlug, target);
    const overlay = overlayLink.known(account);
    const noLink = overlay === '' ? 'Chưa lấy được link Overlay an toàn. Thử lại sau.' : '';
    const liveConnector = connector.snapshot();
    return {
      loggedIn: true,
      ...always(session.tenantSlug),
      username: session.username,
      tenantSlug: session.tenantSlug,
      tenantScope: tenantScopeKey(session),
      warning: session.warning,
      error: complaint() || noLink,
      connection: channelSeenFromHere(channel.known(account), liveConnector),
      links: {
        admin: page('admin'),
        overlay: overlay ?? '',
        donate: page('donate'),
        comments: page('comments'),
        tiktok: page('tiktok'),
        huqua: page('huqua'),
        timegame: page('timegame'),
        eventTest: page('event-test'),
      },
      liveConnector,
    };
  }

  return async function state(): Promise<LocalStateSnapshot> {
    const asked = accounts.current();
    if (!asked) return signedOut();

    askedAt ??= performance.now();
    const patience = Math.max(0, askedAt + patienceMs - performance.now());
    const answers = Promise.all([channel.read(asked), overlayLink.read(asked, LINK_AGE)]);
    const end = () => {
      askedAt = undefined;
    };
    answers.then(end, end);
    await waitAtMost(answers, patience);

    const account = accounts.current();
    if (!account) return signedOut();
    return account === asked ? signedIn(account) : { loggedIn: false };
  };
}
