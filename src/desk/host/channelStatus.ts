import type { Account } from '../../account/account.ts';
import type { AccountService } from '../../account/service.ts';
import type { LiveConnector } from '../../live/connector.ts';
import { readChannel } from '../channel.ts';
import type { ChannelConnection } from '../state.ts';
import type { AccountNotice } from './accountNotice.ts';
import { askOnce } from './askOnce.ts';

export interface ChannelStatusOptions {
  readonly service: Pick<AccountService, 'tiktokCall'>;
  readonly connector: Pick<LiveConnector, 'snapshot' | 'setUsername' | 'clearUsername' | 'inTurn'>;
  readonly notice: AccountNotice;
}

export interface ChannelStatus {
  /** Asks the service for the channel's record. */
  read(account: Account): Promise<void>;
  /** The record as last read for this account; nothing when the service could not be asked. */
  known(account: Account): ChannelConnection | null;
  /** Runs a change of the record at the service in its turn: what is read until then may still be the old one. */
  change<T>(run: () => Promise<T>): Promise<T>;
}

export function createChannelStatus(options: ChannelStatusOptions): ChannelStatus {
  const { service, connector, notice } = options;
  let latest: { readonly account: Account; readonly record: ChannelConnection | null } | undefined;

  let changing = 0;
  let changes = 0;

  async function ask(account: Account): Promise<ChannelConnection | null> {
    const nameBefore = connector.snapshot().tiktokUsername;
    const changesBefore = changes;
    const answer = await service.tiktokCall(account.session, 'status').catch(() => null);
    if (!account.isCurrent()) return null;

    if (!answer?.success) {
      if (answer?.status === 401) notice.expire(account.session, answer.error);
      else notice.say(answer?.error ?? 'Chưa đọc được trạng thái TikTok');
      return null;
    }
    notice.clear();
    const record = readChannel(answer.reply.connection);
    // The user may have named another room while the answer was on its way: then the new name stands.
    const { tiktokUsername, running } = connector.snapshot();
    if (!record || changing > 0 || changes !== changesBefore || tiktokUsername !== nameBefore) {
      return record ?? {};
    }
    if (record.tiktok_username) connector.setUsername(record.tiktok_username);
    else if (!running) connector.clearUsername();
    return record;
  }

  return {
    read: askOnce(async (account) => {
      latest = { account, record: await ask(account) };
    }),
    async change(run) {
      changing += 1;
      try {
        return await connector.inTurn(run);
      } finally {
        changing -= 1;
        changes += 1;
      }
    },
    known: (account) => (latest?.account === account ? latest.record : null),
  };
}
