import type { AccountService } from '../../account/service.ts';
import type { SessionRecord } from '../../account/session.ts';
import { fieldsOf, textOf } from '../../lib/read.ts';
import { cleanUsername } from '../username.ts';
import { accepted } from './serviceReply.ts';

/** The account's TikTok channel as the service has it. */
export interface SavedChannel {
  readonly username: string;
  readonly enabled: boolean;
}

export async function readChannel(
  service: AccountService,
  session: SessionRecord,
): Promise<SavedChannel> {
  const { connection } = await accepted(service.tiktokCall(session, 'status'));
  const { tiktok_username, enabled } = fieldsOf(connection);
  return { username: cleanUsername(textOf(tiktok_username)), enabled: Boolean(enabled) };
}
