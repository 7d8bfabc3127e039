/*
 * Serves three calls of the interface: reading the desk's state, signing in and signing out. Both
 * changes of account touch the session store first, then clear the notice, and await followAccount
 * before they answer, so the caller hears back once the rooms have been told. A sign-in ends with
 * onSignedIn; a sign-out also stops the live.
 */
import type { AccountService } from '../../account/service.ts';
import type { SessionStore } from '../../account/session.ts';
import { textOf } from '../../lib/read.ts';
import type { LiveConnector } from '../../live/connector.ts';
import type { Route } from '../../server/host/room.ts';
import { serve } from '../../server/host/serve.ts';
import { LOGIN, LOGOUT, READ_STATE } from '../calls.ts';
import type { LocalStateSnapshot } from '../state.ts';
import type { AccountNotice } from './accountNotice.ts';
import type { DiagnosticLog } from './diagnosticLog.ts';

export interface AccountRoutesOptions {
  readonly sessionStore: SessionStore;
  readonly service: Pick<AccountService, 'loginAccount' | 'logoutAccount'>;
  readonly baseUrl: string;
  readonly deviceId: string;
  readonly connector: Pick<LiveConnector, 'stop' | 'inTurn'>;
  readonly notice: AccountNotice;
  readonly log: DiagnosticLog;
  readonly state: () => Promise<LocalStateSnapshot>;
  readonly followAccount: () => Promise<void>;
  /** Somebody has signed in, and every room serves that account. */
  readonly onSignedIn: () => void;
}

/** Signing in and out, and the state that tells who is signed in. */
export function createAccountRoutes(options: AccountRoutesOptions): readonly Route[] {
  const { sessionStore, service, baseUrl, deviceId, connector, notice, log } = options;
  const { state, followAccount, onSignedIn } = options;

  return [
    serve(READ_STATE, state),
    serve(LOGIN, async ({ username, password, allowWebLogin }) => {
      // A refused sign-in throws here, before anything is stored, so the earlier session and the
      // notice stay as they were.
      const session = await service.loginAccount(baseUrl, {
        username: textOf(username),
        password: textOf(password),
        deviceId,
        allowWebLogin: allowWebLogin === true,
      });
      // Must come before followAccount, which compares the account signed in now with the one the
      // rooms were last told of.
      sessionStore.write(session);
      notice.clear();
      await followAccount();
      log.add('login_success', `user=${session.username} slug=${session.tenantSlug}`);
      onSignedIn();
      return { warning: sessionStore.read()?.warning ?? session.warning };
    }),
    serve(LOGOUT, async (_, { account }) => {
      // Cleared before any waiting, so the sign-out counts however slow the service is; its own
      // logout call is not awaited. That call can still name the old session, because `account`
      // came with the request.
      sessionStore.clear();
      connector.stop('logout');
      notice.clear();
      log.add('logout');
      // What the service still has to hear of the live, it hears with the account's rights.
      void connector.inTurn(() => service.logoutAccount(account?.session ?? null));
      await followAccount();
      return {};
    }),
  ];
}
