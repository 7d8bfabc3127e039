import type { Account } from '../../account/account.ts';
import type { AccountService } from '../../account/service.ts';
import type { LiveConnector } from '../../live/connector.ts';
import { readChannel } from '../channel.ts';
import type { ChannelConnection } from '../state.ts';
import type { AccountNotice } from './accountNotice.ts';
import { askOnce } from './askOnce.ts';

export interface ChannelStatusOptions {
  readonly service: Pick<AccountService, 'tiktokCall'>;
  readonly connector: Pick<
    LiveConnector,
    'snapshot' | 'setUsername' | 'clearUsername' | 'channelVersion'
  >;
  readonly notice: AccountNotice;
}

export interface ChannelStatus {
  /** Asks the service for the channel's record. */
  read(account: Account): Promise<void>;
  /** The record as last read for this account; nothing when the service could not be asked. */
  known(account: Account): ChannelConnection | null;
}

export function createChannelStatus(options: ChannelStatusOptions): ChannelStatus {
  const { service, connector, notice } = options;
  let latest: { readonly account: Account; readonly record: ChannelConnection | null } | undefined;

  async function ask(account: Account): Promise<ChannelConnection | null> {
    const before = connector.snapshot();
    const version = connector.channelVersion();
    const answer = await service.tiktokCall(account.session, 'status').catch(() => null);
    if (!account.isCurrent()) return null;

    if (!answer?.success) {
      if (answer?.status === 401) notice.expire(account.session, answer.error);
      else notice.say(answer?.error ?? 'Chưa đọc được trạng thái TikTok');
      return null;
    }
    notice.clear();
    const record = readChannel(answer.reply.connection);
    if (!record) return {};

    const now = connector.snapshot();
    const isFresh = version !== undefined && version === connector.channelVersion();
    // The user may have named another room while the answer was on its way: then the new name stands.
    if (isFresh && now.tiktokUsername === before.tiktokUsername) {
      if (record.tiktok_username) connector.setUsername(record.tiktok_username);
      else if (!now.running) connector.clearUsername();
    }
    // Of a room that this machine holds, the service knows what it hears from here: that must not outlive a stop.
    return isFresh && !before.hasSession && !now.hasSession ? record : { ...record, status: '' };
  }

  return {
    read: askOnce(async (account) => {
      latest = { account, record: await ask(account) };
    }),
    known: (account) => (latest?.account === account ? latest.record : null),
  };
}
