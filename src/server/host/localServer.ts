import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { type SessionRecord, sameAccount, tenantScopeKey } from '../../account/session.ts';
import { close, listen } from '../../lib/host/listen.ts';
import { createQueue } from '../../lib/queue.ts';
import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import {
  hasLaunchCookie,
  isReadOnly,
  LAUNCH_COOKIE,
  requireLocalHost,
  requireLocalOrigin,
  requireWindow,
} from './admission.ts';
import { sendFailure, sendReply } from './answer.ts';
import { type Body, createBody } from './body.ts';
import type { Exchange, Route } from './room.ts';

export interface LocalServerOptions {
  readonly launchSecret: string;
  readonly version: string;
  readonly readSession: () => SessionRecord | null;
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
  /** Refuses everything from now on and closes every connection. */
  stop(): Promise<void>;
}

interface Incoming {
  readonly request: IncomingMessage;
  readonly response: ServerResponse;
  readonly url: URL;
  readonly body: Body;
}

/** Installs that take minutes: they wait for one another, not the rest of the desk for them. */
const LONG_COMMANDS = ['/local/tts/action', '/local/jar-assets/prepare'];
/** The stage is saved on the web service, which may hang. */
const SAVES = ['/local/studio-layout'];
/** They let the saves from before end first, for a while: these are the last edits of the account that leaves. */
const ACCOUNT_CHANGES = ['/local/login', '/local/logout'];
const SAVES_MS = 3_000;

export function createLocalServer(options: LocalServerOptions): LocalServer {
  const { launchSecret, version, readSession, followAccount, routes, reportFailure } = options;
  const runCommand = createQueue();
  const runLongCommand = createQueue();
  const runSave = createQueue();
  let stopping = false;

  const server = createServer((request, response) => {
    receive(request, response).catch((failure: unknown) => {
      report(failure);
      sendFailure(response, failure);
    });
  });

  function report(failure: unknown): void {
    if (!(failure instanceof Refusal)) reportFailure?.(failure);
  }

  async function receive(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = URL.parse(request.url ?? '', 'http://127.0.0.1');
    if (!url) throw new Refusal(400, 'Yêu cầu không hợp lệ');
    const incoming = { request, response, url, body: createBody(request) };
    if (!isCommand(incoming)) return serve(incoming);

    const announced = announce(incoming);
    const saved = ACCOUNT_CHANGES.includes(url.pathname) && endOfSaves();
    return queueOf(url.pathname)(async () => {
      await Promise.all([announced, saved]);
      await serve(incoming);
    });
  }

  function endOfSaves(): Promise<void> {
    const last = runSave(async () => undefined);
    return waitAtMost(last, SAVES_MS);
  }

  function queueOf(path: string) {
    if (SAVES.includes(path)) return runSave;
    return LONG_COMMANDS.includes(path) ? runLongCommand : runCommand;
  }

  /** Begins what can't wait for the command's turn. A refusal shows again when the turn comes. */
  async function announce(incoming: Incoming): Promise<void> {
    const urgent = routes.filter((route) => route.arrive && matches(route, incoming));
    if (urgent.length === 0) return;
    try {
      const exchange = exchangeOf(incoming, await admit(incoming));
      for (const route of urgent) await route.arrive?.(exchange);
    } catch (failure) {
      report(failure);
    }
  }

  async function serve(incoming: Incoming): Promise<void> {
    const session = await admit(incoming);
    if (answerAtTheDoor(incoming)) return;

    const exchange = exchangeOf(incoming, session);
    for (const route of routes) {
      if (!matches(route, incoming)) continue;
      const answer = await route.handle(exchange);
      if (answer === 'next') continue;
      if (answer !== 'sent') sendReply(incoming.response, answer);
      return;
    }
    throw isReadOnly(incoming.request)
      ? new Refusal(404, 'Không tìm thấy')
      : new Refusal(405, 'Không hỗ trợ');
  }

  /** The checks that every request passes first; gives the session that it acts for. */
  async function admit({ request }: Incoming): Promise<SessionRecord | null> {
    requireRunning();
    await followAccount();
    requireRunning();

    const session = readSession();
    const scope = request.headers['x-quorvela-tenant'];
    if (scope !== undefined && scope !== tenantScopeKey(session)) {
      throw new Refusal(409, 'Tài khoản đã thay đổi. Hãy mở lại mục cài đặt.');
    }
    requireLocalHost(request);
    return session;
  }

  function requireRunning(): void {
    if (stopping) throw new Refusal(503, 'Ứng dụng đang đóng');
  }

  /** What needs no cookie: the sign of life, and the address that gives a window its cookie. */
  function answerAtTheDoor({ request, response, url }: Incoming): boolean {
    if (request.method !== 'GET') return false;
    if (url.pathname === '/health') {
      sendReply(response, { status: 200, body: { app: 'quorvela-desktop', version, ok: true } });
      return true;
    }
    if (url.pathname !== '/' || url.searchParams.get('launch') !== launchSecret) return false;
    response.writeHead(302, {
      Location: '/',
      'Set-Cookie': `${LAUNCH_COOKIE}=${launchSecret}; HttpOnly; SameSite=Strict; Path=/`,
      'Cache-Control': 'no-store',
    });
    response.end();
    return true;
  }

  function exchangeOf(incoming: Incoming, session: SessionRecord | null): Exchange {
    const { request, response, url, body } = incoming;
    const fromDesk = hasLaunchCookie(request, launchSecret);
    requireWindow(request, url.pathname, fromDesk);
    requireLocalOrigin(request);
    return {
      request,
      response,
      url,
      session,
      fromDesk,
      readJson: body.json,
      readBytes: body.bytes,
      requireSession() {
        if (!session) throw new Refusal(401, 'Chưa đăng nhập');
        return session;
      },
      requireSameAccount() {
        if (!sameAccount(readSession(), session)) throw new Refusal(409, 'Tài khoản đã thay đổi');
      },
    };
  }

  return {
    start: (port) => listen(server, port),
    stop() {
      stopping = true;
      return close(server);
    },
  };
}

function isCommand({ request, url }: Incoming): boolean {
  return (
    request.method === 'POST' &&
    url.pathname.startsWith('/local/') &&
    !url.pathname.startsWith('/local/effect-studio/')
  );
}

function matches({ methods, path }: Route, { request, url }: Incoming): boolean {
  if (methods && !methods.includes(request.method ?? '')) return false;
  return typeof path === 'string' ? path === url.pathname : path.test(url.pathname);
}
