import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { Account, Accounts } from '../../account/account.ts';
import { tenantScopeKey } from '../../account/session.ts';
import { close, listen } from '../../lib/host/listen.ts';
import { pause } from '../../lib/pause.ts';
import { createQueue } from '../../lib/queue.ts';
import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import {
  hasLaunchCookie,
  isReadOnly,
  LAUNCH_COOKIE,
  refuseWindow,
  requireLocalHost,
  requireLocalOrigin,
} from './admission.ts';
import { sendFailure, sendReply } from './answer.ts';
import { type Body, createBody } from './body.ts';
import { type RequestPath, readRequestPath } from './requestPath.ts';
import type { Exchange, Route } from './room.ts';

export interface LocalServerOptions {
  readonly launchSecret: string;
  readonly version: string;
  readonly accounts: Accounts;
  /** Settles when everything has followed the last change of the account. Never fails. */
  readonly followAccount: () => Promise<void>;
  /** Tried in this order. */
  readonly routes: readonly Route[];
  /** Hears of every failure that is no refusal. */
  readonly reportFailure?: (failure: unknown) => void;
}

export interface LocalServer {
  /** Listens on 127.0.0.1, on any free port for 0, and gives the port. */
  start(port: number): Promise<number>;
  /** Ends the commands that were asked, for a few seconds at most, then refuses everything and closes every connection. */
  stop(): Promise<void>;
}

interface Incoming extends RequestPath {
  readonly request: IncomingMessage;
  readonly response: ServerResponse;
  readonly body: Body;
}

/** For how long a command waits for what is under way in the line that it comes after, and the end for all of them. */
const PATIENCE_MS = 3_000;
const LAST_WORDS_MS = 50;

const NO_WINDOW = 'Hãy mở ứng dụng từ biểu tượng Quorvela';

export function createLocalServer(options: LocalServerOptions): LocalServer {
  const { launchSecret, version, accounts, followAccount, routes, reportFailure } = options;
  const queues = new Map<string, ReturnType<typeof createQueue>>();
  let stopping = false;

  const server = createServer((request, response) => {
    receive(request, response).catch((failure: unknown) => {
      if (!(failure instanceof Refusal)) reportFailure?.(failure);
      sendFailure(response, failure);
    });
  });

  async function receive(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const asked = readRequestPath(request.url);
    const incoming = { ...asked, request, response, body: createBody(request) };
    const { queue, after } = routes.find((route) => matches(route, incoming)) ?? {};
    if (!queue) return serve(incoming);

    const before =
      after &&
      waitAtMost(
        inTurn(after, async () => undefined),
        PATIENCE_MS,
      );
    return inTurn(queue, async () => {
      await before;
      await serve(incoming);
    });
  }

  function inTurn(name: string, task: () => Promise<void>): Promise<void> {
    const queue = queues.get(name) ?? createQueue();
    queues.set(name, queue);
    return queue(task);
  }

  async function serve(incoming: Incoming): Promise<void> {
    const account = await admit(incoming);
    if (answerAtTheDoor(incoming)) return;

    const exchange = exchangeOf(incoming, account);
    for (const route of routes) {
      if (!matches(route, incoming)) continue;
      requireOpen(route, exchange);
      const answer = await route.handle(exchange);
      if (answer === 'next') continue;
      if (answer !== 'sent') sendReply(incoming.response, answer);
      return;
    }
    if (!exchange.fromDesk) throw refuseWindow(NO_WINDOW);
    throw isReadOnly(incoming.request)
      ? new Refusal(404, 'Không tìm thấy')
      : new Refusal(405, 'Không hỗ trợ');
  }

  /** The checks that every request passes first; gives the account that it acts for. */
  async function admit({ request }: Incoming): Promise<Account | null> {
    requireRunning();
    await followAccount();
    requireRunning();

    const account = accounts.current();
    const scope = request.headers['x-quorvela-tenant'];
    if (scope !== undefined && scope !== tenantScopeKey(account?.session)) {
      throw new Refusal(409, 'Tài khoản đã thay đổi. Hãy mở lại mục cài đặt.');
    }
    requireLocalHost(request);
    return account;
  }

  function requireRunning(): void {
    if (stopping) throw new Refusal(503, 'Ứng dụng đang đóng');
  }

  /** What needs no cookie: the sign of life, and the address that gives a window its cookie. */
  function answerAtTheDoor({ request, response, path, search }: Incoming): boolean {
    if (request.method !== 'GET') return false;
    if (path === '/health') {
      sendReply(response, { status: 200, body: { app: 'quorvela-desktop', version, ok: true } });
      return true;
    }
    const launch = new URLSearchParams(search).get('launch');
    if (path !== '/' || launch !== launchSecret) return false;
    response.writeHead(302, {
      Location: '/',
      'Set-Cookie': `${LAUNCH_COOKIE}=${launchSecret}; HttpOnly; SameSite=Strict; Path=/`,
      'Cache-Control': 'no-store',
    });
    response.end();
    return true;
  }

  function exchangeOf(incoming: Incoming, account: Account | null): Exchange {
    const { request, response, path, search, body } = incoming;
    return {
      request,
      response,
      path,
      search,
      account,
      fromDesk: hasLaunchCookie(request, launchSecret),
      readJson: body.json,
      readBytes: body.bytes,
      requireAccount() {
        if (!account) throw new Refusal(401, 'Chưa đăng nhập');
        return account;
      },
      requireSameAccount() {
        if (accounts.current() !== account) throw new Refusal(409, 'Tài khoản đã thay đổi');
      },
    };
  }

  return {
    start: (port) => listen(server, port),
    async stop() {
      // A window that closes still sends what it has not saved.
      await pause(LAST_WORDS_MS);
      const asked = [...queues.keys()].map((name) => inTurn(name, async () => undefined));
      await waitAtMost(Promise.all(asked), PATIENCE_MS);
      stopping = true;
      await close(server);
    },
  };
}

/** Lets a window of the desk use the route, and others read what is open of it. */
function requireOpen({ open = false }: Route, { request, path, fromDesk }: Exchange): void {
  const isOpen = typeof open === 'boolean' ? open : open.test(path);
  if (!fromDesk && !(isOpen && isReadOnly(request))) {
    throw refuseWindow(NO_WINDOW);
  }
  requireLocalOrigin(request);
}

function matches({ methods, path }: Route, incoming: Incoming): boolean {
  if (methods && !methods.includes(incoming.request.method ?? '')) return false;
  return typeof path === 'string' ? path === incoming.path : path.test(incoming.path);
}
