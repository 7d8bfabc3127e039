import { request as httpRequest } from 'node:http';
import { afterEach, expect, test, vi } from 'vitest';
import { sampleSession } from '../../../standins/samples/sampleSession.ts';
import { createAccounts } from '../../account/host/accounts.ts';
import type { SessionRecord } from '../../account/session.ts';
import { Refusal } from '../../lib/refusal.ts';
import { createLocalServer, type LocalServer } from './localServer.ts';
import { ok, type Route } from './room.ts';

const SECRET = 'a'.repeat(48);
const lan = sampleSession();

let server: LocalServer | undefined;
afterEach(async () => {
  // Real timers come back first: stopping waits with time limits, and on a faked clock nobody
  // would move these on.
  vi.useRealTimers();
  await server?.stop();
});

interface Ask {
  readonly method?: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: string | Buffer;
}

/**
 * The session comes in a holder that the server reads through a function, so a test can change the
 * account while the server runs.
 */
async function serve(routes: readonly Route[], session: { current: SessionRecord | null }) {
  server = createLocalServer({
    launchSecret: SECRET,
    version: '2.5.7',
    accounts: createAccounts({ read: () => session.current }),
    followAccount: async () => undefined,
    routes,
  });
  // Port 0 takes any free port. The number that comes back must stand in Host and Origin, which
  // the server compares in full.
  const port = await server.start(0);
  const fromWindow = {
    cookie: `other=1; qvl_desktop=${SECRET}`,
    origin: `http://127.0.0.1:${port}`,
  };

  /** Sends exactly what is said: browsers and `fetch` would set some of these headers themselves. */
  function ask(path: string, { method = 'GET', headers = fromWindow, body }: Ask = {}) {
    return new Promise<{ status: number; text: string; headers: Record<string, unknown> }>(
      (resolve, reject) => {
        const request = httpRequest({ port, host: '127.0.0.1', path, method, headers });
        request.on('error', reject);
        request.on('response', async (response) => {
          let text = '';
          for await (const chunk of response) text += chunk;
          resolve({ status: response.statusCode ?? 0, text, headers: response.headers });
        });
        request.end(body);
      },
    );
  }
  const command = (path: string, body: unknown = {}) =>
    ask(path, { method: 'POST', headers: fromWindow, body: JSON.stringify(body) });
  return { port, fromWindow, ask, command };
}

/**
 * Takes every method and path, and answers with the path as the server understood it.
 */
const everything: Route = { path: /./, handle: ({ path }) => ok({ path }) };

/** A promise and the function that settles it. */
function gate() {
  return Promise.withResolvers<void>();
}

test('without the launch cookie, only what a route leaves open can be read', async () => {
  const { ask } = await serve(
    [{ path: /^\/shared\//, open: /^\/shared\/[a-z]+$/, handle: () => ok() }, everything],
    { current: null },
  );
  const asked = async (method: string, path: string) =>
    (await ask(path, { method, headers: {} })).status;
  expect(await asked('GET', '/shared/fonts')).toBe(200);
  // What is open is open for reading only: without the cookie, a POST to the same address is
  // refused.
  expect(await asked('POST', '/shared/fonts')).toBe(403);
  // The route takes this path, but its `open` pattern allows one name of small letters. The
  // refusal ends the search, so the next route is never tried.
  expect(await asked('GET', '/shared/a/b')).toBe(403);
  // The dots are resolved before routes are matched, so this is /local/state, which is not open.
  expect(await asked('GET', '/shared/../local/state')).toBe(403);
});

// %72%32 reads as "r2" and %70 as "p", and double slashes shrink to one. An encoded slash (%2f) or
// backslash (%5c) and a broken escape end in 400 before any route is looked up.
test.each([
  ['/abc//x/%72%32/to%70', 200, '/abc/x/r2/top'],
  ['//other.host/x', 200, '/other.host/x'],
  ['/assets/..%2fadmin/', 400, ''],
  ['/assets/..%5cadmin', 400, ''],
  ['/.%2fr2/upload.html', 400, ''],
  ['/%zz', 400, ''],
])('%s is judged in its plain form', async (path, status, plain) => {
  const { ask } = await serve([everything], { current: null });
  const answer = await ask(path);
  expect([answer.status, JSON.parse(answer.text).path ?? '']).toEqual([status, plain]);
});

test('the launch address gives a window its cookie, once it carries the secret', async () => {
  const { ask } = await serve([everything], { current: null });
  // A wrong secret gives no special answer: the request goes on to the routes like any other and
  // fails there for want of the cookie.
  expect(await ask('/?launch=wrong', { headers: {} })).toMatchObject({ status: 403 });

  const launched = await ask(`/?launch=${SECRET}`, { headers: {} });
  expect(launched).toMatchObject({ status: 302, headers: { location: '/' } });
  expect(launched.headers['set-cookie']).toEqual([
    `qvl_desktop=${SECRET}; HttpOnly; SameSite=Strict; Path=/`,
  ]);
});

test('only the local address counts, as host and as origin', async () => {
  const { port, fromWindow, ask } = await serve([everything], { current: null });
  const { cookie } = fromWindow;
  const host = `localhost:${port}`;
  const post = { method: 'POST', body: '{}' };

  // Even the sign of life, which needs no cookie, comes after the check of the host.
  expect((await ask('/health', { headers: { host } })).text).toContain('Máy chủ nội bộ');
  // The cookie is sent because it is checked before the origin. A command without any origin is
  // refused just like one with a wrong origin.
  expect((await ask('/local/x', { ...post, headers: { cookie } })).text).toContain('Nguồn không');
  expect(
    (await ask('/api/x', { ...post, headers: { cookie, origin: `http://${host}` } })).text,
  ).toContain('Nguồn không');
  expect(await ask('/local/x', { ...post, headers: fromWindow })).toMatchObject({ status: 200 });
});

test('a window of another account is refused', async () => {
  const session = { current: lan as SessionRecord | null };
  const { fromWindow, ask } = await serve([everything], session);
  const as = (scope: string) =>
    ask('/local/state', { headers: { ...fromWindow, 'x-quorvela-tenant': scope } });

  expect(await as('https://app.quorvela.example/lan-live')).toMatchObject({ status: 200 });
  // An empty header is not a missing one: it says that the window knows of no account, which is
  // wrong while somebody is signed in.
  expect(await as('')).toMatchObject({ status: 409 });
  session.current = null;
  expect(await as('')).toMatchObject({ status: 200 });
});

test('a route that waited learns that the account has changed', async () => {
  const session = { current: lan as SessionRecord | null };
  const { ask } = await serve(
    [
      {
        path: '/local/state',
        handle(exchange) {
          // The request was admitted with the old session and sends no account header, so the 409
          // can come only from the route's own second look.
          session.current = { ...lan, token: 'qvd_2' };
          exchange.requireSameAccount();
          return ok();
        },
      },
    ],
    session,
  );
  expect(await ask('/local/state')).toMatchObject({ status: 409 });
});

test('what waits in one line runs one at a time, whatever became of the one before', async () => {
  const first = gate();
  const ended: string[] = [];
  const note = (path: string, queue?: string): Route => ({
    path,
    queue,
    handle() {
      ended.push(path);
      return ok();
    },
  });
  const { ask, command } = await serve(
    [
      {
        path: '/local/slow',
        queue: 'desk',
        async handle() {
          await first.promise;
          ended.push('slow');
          throw new Error('broken');
        },
      },
      note('/local/next', 'desk'),
      note('/local/other', 'other'),
      note('/local/state'),
    ],
    { current: null },
  );

  const slow = command('/local/slow');
  await ask('/local/state');
  // The line is chosen by the plain path, so this detour still waits behind the slow command.
  const next = command('/shared/../local/next');
  await command('/local/other');
  expect(ended).toEqual(['/local/state', '/local/other']);

  first.resolve();
  // An error that is no refusal becomes the general 400; its own text, "broken", is not sent.
  expect(await slow).toMatchObject({ status: 400, text: expect.stringContaining('không hợp lệ') });
  expect(await next).toMatchObject({ status: 200 });
  expect(ended.slice(-2)).toEqual(['slow', '/local/next']);
});

test('a hanging save holds up only other saves; whoever signs out waits for it a while', async () => {
  // Only these two are faked; the network must go on in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const save = gate();
  const ended: string[] = [];
  const handle: Route['handle'] = async ({ path }) => {
    if (path === '/local/save') await save.promise;
    ended.push(path);
    return ok();
  };
  const { command } = await serve(
    [
      { path: '/local/save', queue: 'saves', handle },
      { path: '/local/start', queue: 'desk', handle },
      { path: /log(in|out)$/, queue: 'desk', after: 'saves', handle },
    ],
    { current: lan },
  );
  // The first save hangs at the gate and the second waits behind it in the same line.
  const saves = [command('/local/save'), command('/local/save')];
  await command('/local/start');

  const patient = command('/local/logout');
  // The one timer is the limit on waiting for the saves. Moving the clock before it exists would
  // not count towards it.
  await vi.waitFor(() => expect(vi.getTimerCount()).toBe(1));
  await vi.advanceTimersByTimeAsync(2_900);
  expect(ended).toEqual(['/local/start']);
  // 2,900 ms and 100 ms make up the 3,000 ms of patience, after which the logout runs although
  // both saves still hang.
  await vi.advanceTimersByTimeAsync(100);
  await patient;

  const quick = command('/local/login');
  // The clock stands still from here, so the login gets its turn because the saves end, not
  // because time runs out.
  save.resolve();
  await Promise.all([...saves, quick]);
  expect(ended.slice(1)).toEqual(['/local/logout', '/local/save', '/local/save', '/local/login']);
});

test('a window that closes before its command was read holds up nobody', async () => {
  const begun = gate();
  const { port, fromWindow, command } = await serve(
    [
      {
        path: '/local/late',
        queue: 'desk',
        async handle({ request, readJson }) {
          begun.resolve();
          // The body is first asked for when the connection is gone. No end would ever come then,
          // so reading has to fail at once, or the line would stay taken.
          await new Promise((gone) => request.on('close', gone));
          return ok({ read: await readJson() });
        },
      },
      everything,
    ],
    { current: null },
  );
  const path = `http://127.0.0.1:${port}/local/late`;
  const request = httpRequest(path, { method: 'POST', headers: fromWindow });
  request.on('error', () => undefined).end('{}');
  await begun.promise;
  request.destroy();
  expect(await command('/local/next')).toMatchObject({ status: 200 });
});

test.each([
  ['JSON', 'POST', '/local/json', 4096, 400],
  ['bytes', 'PUT', '/api/bytes', 25 * 1024 * 1024, 413],
])(
  'a body of %s may fill its limit; over it, the client still gets the refusal',
  async (...row) => {
    const [, method, path, limit, refused] = row;
    const { fromWindow, ask } = await serve(
      [
        { path: '/local/json', handle: async ({ readJson }) => ok({ read: await readJson() }) },
        {
          path: '/api/bytes',
          handle: async ({ readBytes }) => ok({ size: (await readBytes()).length }),
        },
      ],
      { current: null },
    );
    // Two bytes of "{}" and then spaces: still valid JSON at exactly the limit, 4,096 bytes in the
    // first row. One more space goes over it.
    const full = Buffer.alloc(limit, ' ').fill('{}', 0, 2);
    const over = Buffer.concat([full, Buffer.from(' ')]);

    expect(await ask(path, { method, headers: fromWindow, body: full })).toMatchObject({
      status: 200,
    });
    // Reading as JSON turns every failure to receive into 400, while reading bytes keeps the 413.
    expect(await ask(path, { method, headers: fromWindow, body: over })).toMatchObject({
      status: refused,
    });
  },
);

test('a refusal carries its code and fields; a method that nobody takes gets 405', async () => {
  const { ask, command } = await serve(
    [
      {
        methods: ['GET'],
        path: '/local/x',
        handle() {
          throw new Refusal(409, 'Đang bận', { code: 'BUSY', fields: { retry: true } });
        },
      },
    ],
    { current: null },
  );
  expect(JSON.parse((await ask('/local/x')).text)).toEqual({
    success: false,
    error: 'Đang bận',
    code: 'BUSY',
    retry: true,
  });
  // The route takes only GET, so none matches. A window with the cookie then gets 405 for a
  // command; for a read it would be 404.
  expect(await command('/local/x')).toMatchObject({ status: 405 });
});

test('a stop ends open requests, and commands that still wait never run', async () => {
  const begun = gate();
  const first = gate();
  const late = vi.fn(() => ok());
  const { command } = await serve(
    [
      {
        path: '/local/slow',
        queue: 'desk',
        async handle() {
          begun.resolve();
          await first.promise;
          return ok();
        },
      },
      { path: '/local/late', queue: 'desk', handle: late },
    ],
    { current: null },
  );
  // Settled results are gathered from the start, so that the closed connections do not show up as
  // unhandled rejections.
  const open = Promise.allSettled([command('/local/slow'), command('/local/late')]);
  await begun.promise;
  // The slow command never ends by itself, so this takes the full patience of about three seconds
  // before the connections are closed.
  await server?.stop();
  // Only now does the line move on. The late command gets its turn, but is refused as the server
  // is stopping, before its handler is called.
  first.resolve();
  expect((await open).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  // Gives the freed line a turn of the event loop; checked at once, the handler could not have
  // been called yet in any case.
  await new Promise(setImmediate);
  expect(late).not.toHaveBeenCalled();
});
