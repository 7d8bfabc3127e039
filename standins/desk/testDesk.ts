import { createAccounts } from '../../src/account/host/accounts.ts';
import type { SessionRecord } from '../../src/account/session.ts';
import { BUILD } from '../../src/desk/buildSettings.ts';
import { createLocalServer } from '../../src/server/host/localServer.ts';
import type { Route } from '../../src/server/host/room.ts';

export interface TestDesk {
  readonly origin: string;
  readonly cookie: string;
  /** Who is signed in; a test may change it at any time. */
  session: SessionRecord | null;
  /** Asks as a window of the desk does. Redirects come back as they are. */
  ask(path: string, init?: RequestInit): Promise<Response>;
  stop(): Promise<void>;
}

/** Serves some routes behind the local server's real guards. For tests only. */
export async function startTestDesk(
  routes: (desk: TestDesk) => readonly Route[],
  account: { session: SessionRecord | null } = { session: null },
): Promise<TestDesk> {
  const launchSecret = 'launch-secret-of-a-test';
  const desk: TestDesk = {
    origin: '',
    cookie: `qvl_desktop=${launchSecret}`,
    get session() {
      return account.session;
    },
    set session(session) {
      account.session = session;
    },
    ask(path, init = {}) {
      const headers = new Headers(init.headers);
      headers.set('cookie', desk.cookie);
      headers.set('origin', desk.origin);
      return fetch(desk.origin + path, { redirect: 'manual', ...init, headers });
    },
    stop: () => server.stop(),
  };
  const server = createLocalServer({
    launchSecret,
    version: BUILD.version,
    accounts: createAccounts({ read: () => account.session }),
    followAccount: async () => undefined,
    routes: routes(desk),
    reportFailure: (failure) => console.error(failure),
  });
  const port = await server.start(0);
  return Object.assign(desk, { origin: `http://127.0.0.1:${port}` });
}
