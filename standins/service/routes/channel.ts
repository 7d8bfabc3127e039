/*
 * Keeps each account's TikTok name and connection state, and serves the routes that change them.
 * Connecting stores the name and enables the channel without touching the status, which
 * `start-live` and `disconnect` set. Test events and jar commands are only checked and
 * acknowledged here; jar commands reach open overlays through `tell` in overlayEvents.ts.
 */
import { parseJson, textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { accountData } from '../accounts.ts';
import type { StandinRoute } from '../route.ts';

/** What the service knows of the channel's TikTok room. */
export interface StandinChannel {
  tiktok_username: string;
  enabled: boolean;
  status: string;
  last_error: string;
}

export const channelOf = accountData<StandinChannel>('channel', () => ({
  tiktok_username: '',
  enabled: false,
  status: 'disconnected',
  last_error: '',
}));

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /:slug/api/tiktok/status',
    auth: 'device',
    handle: (_, account) => ({ success: true, connection: channelOf(account) }),
  },
  {
    route: 'POST /:slug/api/tiktok/connect',
    auth: 'device',
    handle({ body }, account) {
      const name = textOf(body.tiktokUsername).replace(/^@/, '');
      if (!name) throw new Refusal(400, 'Thiếu tên tài khoản TikTok');
      Object.assign(channelOf(account), { tiktok_username: name, enabled: true });
      return { success: true };
    },
  },
  {
    route: 'POST /:slug/api/tiktok/start-live',
    auth: 'device',
    handle({ body }, account) {
      const channel = channelOf(account);
      // A request without a name reuses the stored one, so only a channel that has neither is
      // refused.
      channel.tiktok_username = textOf(body.tiktokUsername) || channel.tiktok_username;
      if (!channel.tiktok_username) throw new Refusal(400, 'Chưa kết nối tài khoản TikTok');
      channel.enabled = true;
      // Only a handover makes the service capture the room itself.
      channel.status = body.localOnly === true ? channel.status : 'connected';
      // Only an exact `true` keeps the capture local; a missing value or the text "true" counts as
      // a handover.
      return { success: true, mode: body.localOnly === true ? 'local_direct' : 'vps' };
    },
  },
  {
    route: 'POST /:slug/api/tiktok/disconnect',
    auth: 'device',
    handle({ body }, account) {
      Object.assign(channelOf(account), { enabled: false, status: 'disconnected' });
      // The name otherwise survives, so a later `start-live` may leave it out.
      if (body.clearChannel === true) channelOf(account).tiktok_username = '';
      return { success: true };
    },
  },
  {
    route: 'POST /:slug/api/tiktok/test-event',
    auth: 'device',
    handle({ bytes }) {
      // Reads the raw bytes because `body` is empty both for an empty record and for no record at
      // all.
      if (parseJson(bytes.toString()) === null) throw new Refusal(400, 'Thiếu sự kiện');
      return { success: true };
    },
  },
  {
    route: 'POST /:slug/api/tiktok/gift-jar-command',
    auth: 'device',
    handle({ body }) {
      if (!textOf(body.action)) throw new Refusal(400, 'Thiếu lệnh');
      return { success: true };
    },
  },
  {
    route: 'GET /:slug/api/overlay/link',
    auth: 'device',
    handle: (_, account) => ({ success: true, token: `overlay+${account.slug}/key` }),
  },
];
