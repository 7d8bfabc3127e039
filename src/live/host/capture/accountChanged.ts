import { tenantScopeKey } from '../../../account/session.ts';
import type { LiveConnector } from '../../connector.ts';
import type { ConnectorCore } from './connectorCore.ts';

/**
 * Takes up whoever has signed in. When it is another account, the one before leaves as if it had signed out. Else the
 * channel is the same, and with it all that was chosen for it.
 */
export function createAccountChanged(
  { state, choice }: ConnectorCore,
  stop: LiveConnector['stop'],
): LiveConnector['accountChanged'] {
  return (account) => {
    if (!account) return;
    const isOther = tenantScopeKey(account.session) !== tenantScopeKey(state.account?.session);
    if (isOther && state.account) stop('logout');
    state.account = account;
    if (isOther) choice.restore();
    choice.save();
  };
}
