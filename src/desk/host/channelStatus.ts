import type { AccountService } from '../../account/service.ts';
import { type SessionRecord, sameAccount } from '../../account/session.ts';
import type { LiveConnector } from '../../live/connector.ts';
import { readChannel } from '../channel.ts';
import type { ChannelConnection } from '../state.ts';
import type { AccountNotice } from './accountNotice.ts';
import { askOnce } from './askOnce.ts';

export interface ChannelStatusOptions {
  readonly service: Pick<AccountService, 'tiktokCall'>;
  readonly readSession: () => SessionRecord | null;
  readonly connector: Pick<LiveConnector, 'snapshot' | 'setUsername' | 'clearUsername'>;
  readonly notice: AccountNotice;
}

export interface ChannelStatus {
  /** Asks the service for the channel's record. */
  read(session: SessionRecord): Promise<void>;
  /** The record as last read for this session. */
  known(session: SessionRecord): ChannelConnection | null;
}

export function createChannelStatus(options: ChannelStatusOptions): ChannelStatus {
  const { service, readSession, connector, notice } = options;
  let latest:
    | { readonly session: SessionRecord; readonly record: ChannelConnection | null }
    | undefined;

  async function ask(session: SessionRecord): Promise<ChannelConnection | null> {
    const nameBefore = connector.snapshot().tiktokUsername;
    const answer = await service.tiktokCall(session, 'status').catch(() => null);
    if (!sameAccount(readSession(), session)) return null;

    if (!answer?.success) {
      if (answer?.status === 401) notice.expire(session, answer.error);
      else notice.say(answer?.error ?? 'Chưa đọc được trạng thái TikTok');
      return null;
    }
    notice.clear();
    const record = readChannel(answer.reply.connection);
    if (record) followName(record.tiktok_username ?? '', nameBefore);
    return record;
  }

  /** The user may have named another room while the answer was on its way: then the new name stands. */
  function followName(name: string, nameBefore: string): void {
    const { tiktokUsername, running } = connector.snapshot();
    if (tiktokUsername !== nameBefore) return;
    if (name) connector.setUsername(name);
    else if (!running) connector.clearUsername();
  }

  return {
    read: askOnce(async (session) => {
      latest = { session, record: await ask(session) };
    }),
    known: (session) => (latest && sameAccount(latest.session, session) ? latest.record : null),
  };
}
