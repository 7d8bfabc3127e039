import type { AccountService, ServiceResult } from '../../account/service.ts';
import type { LiveMode, SessionRecord } from '../../account/session.ts';
import { fieldsOf, textOf } from '../../lib/read.ts';
import { cleanUsername } from '../username.ts';
import { accepted } from './serviceReply.ts';

/** The account's TikTok channel as the service has it. */
export interface SavedChannel {
  readonly username: string;
  readonly enabled: boolean;
}

export async function readSavedChannel(
  service: Pick<AccountService, 'tiktokCall'>,
  session: SessionRecord,
): Promise<SavedChannel> {
  const { connection } = await accepted(service.tiktokCall(session, 'status'));
  const { tiktok_username, enabled } = fieldsOf(connection);
  return { username: cleanUsername(textOf(tiktok_username)), enabled: Boolean(enabled) };
}

/** Tells the service whose room this machine captures, and whether the relay may take it by itself. */
export function saveChannel(
  service: Pick<AccountService, 'tiktokCall'>,
  session: SessionRecord,
  { username, mode }: { readonly username: string; readonly mode: LiveMode },
): Promise<ServiceResult> {
  return service.tiktokCall(session, 'connect', {
    tiktokUsername: username,
    localOnly: true,
    preferLocal: true,
    disableVpsAutoConnect: mode === 'app_direct',
  });
}
