import type { Account } from '../../account/account.ts';
import { controlUrl } from '../../account/controlPages.ts';
import type { AccountService, ServiceResult } from '../../account/service.ts';
import type { SessionRecord } from '../../account/session.ts';
import { textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import type { ActionsOf } from '../../server/call.ts';
import type { Route } from '../../server/host/room.ts';
import { type ActionHandlers, serveActions } from '../../server/host/serve.ts';
import { CHANNEL } from '../calls.ts';
import type { LiveConnector } from '../connector.ts';
import { cleanUsername } from '../username.ts';
import { saveChannel } from './savedChannel.ts';
import { accepted } from './serviceReply.ts';

export interface ChannelRouteOptions {
  readonly connector: LiveConnector;
  readonly service: Pick<AccountService, 'tiktokCall'>;
  /** The overlay's link with its key; empty when the service gives none. */
  readonly overlayLink: (account: Account) => Promise<string>;
  /** Opens a page of the service in a window of the desk. */
  readonly openWindow: (url: string) => void;
  /** The next look at the state asks for the overlay link again. */
  readonly refreshOverlayLink: () => void;
  /** The service has refused a call of the account: perhaps only that one, perhaps the sign-in. */
  readonly doubt: (account: Account) => void;
  /** The service has done what was asked: an earlier complaint no longer stands. */
  readonly clearNotice: () => void;
}

const USERNAME = /^[\w.]{1,64}$/;

/** For how long a stop waits for the service, which hears of it in any case. */
export const STOP_PATIENCE_MS = 3_000;

/** What the streamer does with the account's channel. */
export function createChannelRoute(options: ChannelRouteOptions): Route {
  const { connector, service, overlayLink, openWindow, refreshOverlayLink } = options;
  const { doubt, clearNotice } = options;

  async function change(
    account: Account,
    command: (session: SessionRecord) => Promise<ServiceResult>,
  ): Promise<void> {
    try {
      await connector.inTurn(() => accepted(command(account.session)));
      clearNotice();
    } catch (refusal) {
      if (!(refusal instanceof Refusal) || refusal.status === 502) throw refusal;
      if (refusal.status === 401) doubt(account);
      throw new Refusal(400, refusal.message);
    }
  }

  const actions: ActionHandlers<ActionsOf<typeof CHANNEL>> = {
    async open({ target }, { requireAccount }) {
      openWindow(await pageOf(requireAccount(), textOf(target)));
      return {};
    },

    refresh(_, { requireAccount }) {
      requireAccount();
      refreshOverlayLink();
      return {};
    },

    async connect({ tiktokUsername }, { requireAccount }) {
      const account = requireAccount();
      const username = cleanUsername(textOf(tiktokUsername));
      if (!USERNAME.test(username)) {
        throw new Refusal(400, 'Tên người dùng TikTok không hợp lệ');
      }
      connector.setUsername(username);
      const { mode } = connector.snapshot();
      await change(account, (session) => saveChannel(service, session, { username, mode }));
      return {};
    },

    async 'start-live'(asked, { requireAccount }) {
      const { requireCurrent } = requireAccount();
      const result = await connector.start({ tiktokUsername: textOf(asked.tiktokUsername) });
      requireCurrent();
      const { success, error, fallbackToVps = false } = result;
      if (!success) throw new Refusal(400, error || 'Không kết nối trực tiếp được TikTok Live');

      clearNotice();
      return { directMode: !fallbackToVps, fallbackToVps, connector: connector.snapshot() };
    },

    async disconnect(_, { requireAccount }) {
      const account = requireAccount();
      connector.stop('manual_disconnect');
      const told = change(account, (session) => service.tiktokCall(session, 'disconnect'));
      await waitAtMost(told, STOP_PATIENCE_MS);
      return {};
    },

    async 'delete-channel'(_, { requireAccount }) {
      const account = requireAccount();
      connector.stop('manual_disconnect');
      connector.clearUsername();
      await change(account, (session) =>
        service.tiktokCall(session, 'disconnect', { clearChannel: true }),
      );
      account.requireCurrent();
      return { deleted: true, connector: connector.snapshot() };
    },
  };

  async function pageOf(account: Account, target: string): Promise<string> {
    const { baseUrl, tenantSlug } = account.session;
    const page =
      target === 'overlay' ? await overlayLink(account) : controlUrl(baseUrl, tenantSlug, target);
    if (!page) throw new Refusal(400, 'Link không hợp lệ');
    return page;
  }

  return serveActions(CHANNEL, actions, 'Thao tác không hợp lệ');
}
