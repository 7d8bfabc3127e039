import { createHash } from 'node:crypto';
import { type SessionRecord, tenantScopeKey } from '../session.ts';

/** Names the account in folders and addresses on this machine: 64 hex digits that tell nobody who it is. */
export function accountKey(session: SessionRecord): string {
  return createHash('sha256').update(tenantScopeKey(session)).digest('hex');
}
