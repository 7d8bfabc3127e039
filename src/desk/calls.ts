import { SAVES } from '../layout/calls.ts';
import { actionCall, commandCall, readCall } from '../server/call.ts';
import type { UpdaterSnapshot } from '../updates/updater.ts';
import type { LocalStateSnapshot } from './state.ts';

export const READ_STATE = readCall<LocalStateSnapshot>('/local/state');

interface Credentials {
  readonly username: string;
  readonly password: string;
  /** The user agreed that the sign-in may end the session in the browser. */
  readonly allowWebLogin?: boolean;
}

interface SignedIn {
  readonly warning: string;
  /** Comes with a refusal: the service only knows its web login, and the user has not agreed. */
  readonly requiresWebLoginConfirmation?: boolean;
}

/** The service may take long over a sign-in. The saves under way are the last ones of the account that leaves. */
const ACCOUNTS = { queue: 'accounts', after: SAVES };

export const LOGIN = commandCall<Credentials, SignedIn>('/local/login', ACCOUNTS);
export const LOGOUT = commandCall('/local/logout', ACCOUNTS);

interface ExternalLink {
  /** A page that the desk knows by name, in place of an address. */
  readonly target?: 'register';
  readonly url?: string;
}

export const OPEN_EXTERNAL = commandCall<ExternalLink, { readonly url: string }>(
  '/local/open-external',
);

interface UpdaterAnswer {
  readonly updater: UpdaterSnapshot;
}

export const READ_UPDATER = readCall<UpdaterAnswer>('/local/updater');
export const UPDATER = actionCall<{
  check: [object, UpdaterAnswer];
  install: [object, UpdaterAnswer];
  dismiss: [object, UpdaterAnswer];
}>('/local/updater');

export const APP_CONTROL = actionCall<{ hide: [object, object]; quit: [object, object] }>(
  '/local/app-control',
);
