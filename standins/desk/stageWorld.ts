/** The desk's server with the routes of the stage, and the web service with two accounts, which answers when the test lets it. */
import { createAccounts } from '../../src/account/host/accounts.ts';
import type { ServiceCall, ServiceClient, ServiceReply } from '../../src/account/service.ts';
import { type SessionRecord, tenantScopeKey } from '../../src/account/session.ts';
import { createAccountNotice } from '../../src/desk/host/accountNotice.ts';
import { createAccountRoutes } from '../../src/desk/host/accountRoutes.ts';
import { createAccountSwitch } from '../../src/desk/host/accountSwitch.ts';
import { createDiagnosticLog } from '../../src/desk/host/diagnosticLog.ts';
import { createLayoutRoom } from '../../src/layout/host/layoutRoom.ts';
import { createQueue } from '../../src/lib/queue.ts';
import { fieldsOf, parseJson } from '../../src/lib/read.ts';
import { createLocalServer } from '../../src/server/host/localServer.ts';
import { ok, type Room } from '../../src/server/host/room.ts';
import { sampleSession } from '../samples/sampleSession.ts';
import { openStore } from '../service/accounts.ts';
import { routes } from '../service/routes/layout.ts';
import { requestInProcess } from './inProcessServer.ts';
import { prepareSampleAccount } from './stageFields.ts';

/**
 * What becomes of a call held in `waiting`. 'refuse' gives a 503 and 'stay silent' a time-out,
 * both without touching the store. 'lose the answer' lets the route handle the call first and then
 * times out, so the caller sees a failure although the change was kept.
 */
export type Outcome = 'answer' | 'refuse' | 'stay silent' | 'lose the answer';

/**
 * The trip through JSON text cuts every tie to the store's own objects and drops undefined
 * members, as a real reply would. Null or undefined becomes an empty object.
 */
const asJson = (value: unknown) => fieldsOf(parseJson(JSON.stringify(value ?? {})));
const LAUNCH_SECRET = 'launch-secret-of-a-test';

export async function createStageWorld() {
  const store = openStore();
  const [lan, minh] = store.accounts;
  if (!lan || !minh) throw new Error('Two accounts, please');
  for (const account of store.accounts) prepareSampleAccount(account);

  // Each held call is one function here, run by the test with an outcome. Once a call has been
  // handled, a second function joins the end of the list and delivers the reply, so that a test
  // can act between the two. That second one ignores its argument and goes by the first outcome.
  const waiting: ((outcome: Outcome) => void)[] = [];
  const tokens = new Set<string>();
  // Counts the requests other than GET that are inside the room's routes. While it is zero, reads
  // of the service leave `isWriting` alone.
  let savesUnderWay = 0;
  let isWriting = false;

  function answer(
    { tenantSlug, token }: SessionRecord,
    { path, method = 'GET', body }: ServiceCall,
  ): ServiceReply {
    const account = store.accounts.find(({ slug }) => slug === tenantSlug);
    const route = routes.find((one) => one.route === `${method} /:slug${path}`);
    if (!account || !route || route.auth === 'none') throw new Error(path);
    // The token is looked up when the call is let through, not when it was made. A call that
    // waited through a logout therefore gets a 401.
    if (!tokens.has(token)) return { status: 401, ok: false, body: {} };

    // A save reads first and writes after. Its answered GET raises the flag and the next call with
    // another method lowers it, so the flag marks just the gap between them.
    if (savesUnderWay > 0) isWriting = method === 'GET';
    const call = {
      method,
      url: new URL('http://standin'),
      params: {},
      headers: new Headers(),
      bytes: Buffer.alloc(0),
      body: asJson(body),
      store,
    };
    return { status: 200, ok: true, body: asJson(route.handle(call, account)) };
  }

  const service: ServiceClient = {
    call: (caller, call) =>
      new Promise((resolve, reject) => {
        // Previews are answered at once and never enter `waiting`, so tests that count or release
        // held calls don't meet them.
        if (call.path.endsWith('-preview')) return resolve({ status: 200, ok: true, body: {} });
        // Giving up rejects the caller's promise but leaves the entry in `waiting`. Released later
        // with 'answer', the call is still handled in the store, and only its reply goes nowhere.
        call.signal?.addEventListener('abort', () => reject(new Error('given up')));
        waiting.push((outcome) => {
          if (outcome === 'stay silent') return reject(new Error('time-out'));
          if (outcome === 'refuse') return resolve({ status: 503, ok: false, body: {} });

          const reply = answer(caller, call);
          waiting.push(() =>
            outcome === 'answer' ? resolve(reply) : reject(new Error('time-out')),
          );
        });
      }),
  };

  let session: SessionRecord | null = null;
  const sessionStore = {
    read: () => session,
    write(record: SessionRecord) {
      session = record;
    },
    clear() {
      session = null;
    },
    stop: () => undefined,
  };
  const accounts = createAccounts(sessionStore);
  const layoutRoom = createLayoutRoom({
    service,
    ratio: () => '9:16',
    keepRatio: () => undefined,
  });
  const room: Room = {
    ...layoutRoom,
    routes: layoutRoom.routes.map((route) => ({
      ...route,
      // Wraps every route of the room to count saves. The `finally` also runs when a save fails;
      // without it the count would stay up, and later plain reads would raise `isWriting`.
      async handle(exchange) {
        if (exchange.request.method === 'GET') return route.handle(exchange);
        savesUnderWay += 1;
        try {
          return await route.handle(exchange);
        } finally {
          savesUnderWay -= 1;
          isWriting = false;
        }
      },
    })),
  };
  const accountSwitch = createAccountSwitch({
    accounts,
    rooms: [room],
    reportFailure: (failure) => console.error(failure),
  });
  const server = createLocalServer({
    launchSecret: LAUNCH_SECRET,
    version: '',
    accounts,
    followAccount: accountSwitch.follow,
    reportFailure: (failure) => console.error(failure),
    routes: [
      {
        methods: ['GET'],
        path: '/local/state',
        handle: () =>
          ok({
            loggedIn: session !== null,
            tenantSlug: session?.tenantSlug,
            tenantScope: tenantScopeKey(session),
            onboarding: {},
          }),
      },
      ...createAccountRoutes({
        sessionStore,
        service: {
          // Any password will do. The first sign-in of `lan` gives the token `lan-0` and the slug
          // `lan-live`; `answer` looks up the account by that slug and lets only tokens in
          // `tokens` through.
          async loginAccount(_, { username }) {
            const token = `${username}-${tokens.size}`;
            tokens.add(token);
            return sampleSession({ token, tenantSlug: `${username}-live`, username });
          },
          async logoutAccount(left) {
            if (left) tokens.delete(left.token);
          },
        },
        baseUrl: '',
        deviceId: '',
        connector: { stop: () => undefined, inTurn: createQueue() },
        notice: createAccountNotice(sessionStore),
        log: createDiagnosticLog(),
        state: async () => ({ loggedIn: false }),
        followAccount: accountSwitch.follow,
        onSignedIn: () => undefined,
      }),
      ...accountSwitch.routesOf(room),
    ],
  });
  await server.start(0);

  const request = (path: string, init: RequestInit = {}) =>
    requestInProcess(path, init, LAUNCH_SECRET);
  const command = async (path: string, body: unknown = {}) =>
    fieldsOf(await (await request(path, { method: 'POST', body: JSON.stringify(body) })).json());

  /** Lets the service answer until the task is done. */
  async function finish<Result>(task: Promise<Result>): Promise<Result> {
    // The flag is needed because a promise can't be asked whether it has settled.
    let isDone = false;
    const done = () => {
      isDone = true;
    };
    // Both handlers end the loop, so a failed task doesn't keep it turning. The failure itself
    // reaches the caller through the returned task.
    task.then(done, done);
    while (!isDone) {
      // One entry a turn, oldest first. A call takes two turns, one to be handled and one to
      // deliver its reply, and calls that the task makes meanwhile are served as well.
      waiting.shift()?.('answer');
      // Waiting on `setImmediate` lets promises and input go on between turns; a loop without it
      // would block the very task it waits for.
      await new Promise(setImmediate);
    }
    return task;
  }

  return {
    waiting,
    finish,
    request,
    command,
    /** Who is signed in; nobody for a moment during a change. */
    session: sessionStore.read,
    accounts: { lan, minh },
    /** Between a save's read and its write nobody could keep an edit of the web. */
    isWriting: () => isWriting,
  };
}

export type StageWorld = Awaited<ReturnType<typeof createStageWorld>>;
