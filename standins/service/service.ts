import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { buffer } from 'node:stream/consumers';
import { messageOf } from '../../src/lib/failure.ts';
import { close, listen } from '../../src/lib/host/listen.ts';
import { fieldsOf, parseJson } from '../../src/lib/read.ts';
import { Refusal } from '../../src/lib/refusal.ts';
import { openStore, type StandinAccount, type StandinStore } from './accounts.ts';
import { answerControl } from './control.ts';
import { createOverlayEvents } from './overlayEvents.ts';
import type { StandinCall, StandinRoute } from './route.ts';
import { findRoutes } from './routes.ts';
import type { RecordedRequest, ServiceStandin } from './standin.ts';
import { createTroubles } from './trouble.ts';

export interface ServiceStandinOptions {
  /** Any free one unless named. */
  readonly port?: number;
  /** Keeps accounts' data and sign-ins for the next run. */
  readonly file?: string;
}

/**
 * Beyond this number the oldest record falls out, so a long run does not fill the memory.
 */
const REQUESTS_KEPT = 5_000;

/** A small copy of the web service on a loopback port, for development and tests. */
export async function startServiceStandin({
  port = 0,
  file,
}: ServiceStandinOptions = {}): Promise<ServiceStandin> {
  const routes = await findRoutes();
  const store = openStore(file);
  const troubles = createTroubles();
  // The caller gets this same array as `requests`, which is why it is shortened and emptied in
  // place and not replaced.
  const requests: RecordedRequest[] = [];

  function record(call: StandinCall) {
    requests.push({
      method: call.method,
      path: call.url.pathname,
      query: call.url.search,
      headers: Object.fromEntries(call.headers),
      body: call.body,
      bytes: call.bytes.length,
    });
    if (requests.length > REQUESTS_KEPT) requests.shift();
  }

  async function answer(request: IncomingMessage): Promise<Response | 'drop'> {
    const call = await readCall(request, store);
    // Control calls stop here, so they are neither recorded nor held up by a trouble that matches
    // their path.
    if (call.url.pathname.startsWith('/control/')) return answerControl(call, standin);

    // Recorded before any trouble or route, so requests that are held, refused or dropped can be
    // seen as well.
    record(call);
    // The usual answer is wrapped in a function so that `troubles` can decide when it runs, or
    // whether it runs at all. When `meet` resolves to nothing, it runs plainly below.
    const work = async () => {
      const response = await dispatch(routes, call);
      // GET requests save nothing. A refusal thrown by `dispatch` skips this line and the next.
      if (call.method !== 'GET') store.save();
      // Overlays hear of a call after its route has done its work, and not when the answer is an
      // error.
      if (response.ok) overlays.tell(call);
      return response;
    };
    return (await troubles.meet(call.method, call.url.pathname, work)) ?? work();
  }

  const server = createServer(async (request, response) => {
    // Catches here because a rejection that left this listener would have nobody to handle it.
    const result = await answer(request).catch(refuse);
    // A dropped request gets no status at all; its client sees the connection break.
    if (result === 'drop') request.socket.destroy();
    else await write(response, result).catch(() => response.destroy());
  });
  const overlays = createOverlayEvents(server);
  // Port 0 lets the system choose a free one, so the address is not known until the server
  // listens.
  const address = `http://127.0.0.1:${await listen(server, port)}`;

  const standin: ServiceStandin = {
    url: address,
    requests,
    sessions: store.sessions,
    // Empties the shared array in place, so tests that hold it see it empty too.
    forget: () => requests.splice(0),
    account(slug) {
      const account = store.accounts.find((one) => one.slug === slug);
      if (!account) throw new Refusal(404, `Không có kênh ${slug}`);
      return account;
    },
    trouble: troubles.make,
    calm: troubles.calm,
    // The order counts. Closing begins before the calm, and is awaited after it: a request still
    // held keeps its connection busy, and the calm lets it end. Waiting for the close first could
    // wait without end.
    async stop() {
      store.save();
      overlays.close();
      const closed = close(server);
      troubles.calm();
      await closed;
    },
  };
  return standin;
}

async function readCall(request: IncomingMessage, store: StandinStore): Promise<StandinCall> {
  const bytes = await buffer(request);
  const headers = new Headers();
  // `headersDistinct` gives a list of values per name. They are appended, since setting them would
  // keep just the last one.
  for (const [name, value] of Object.entries(request.headersDistinct)) {
    for (const one of value ?? []) headers.append(name, one);
  }
  // The body is parsed when the content type mentions JSON in any case of letters. Uploads and the
  // like reach their route through `bytes`, with `body` made from undefined.
  const json = /json/i.test(headers.get('content-type') ?? '');
  return {
    method: request.method ?? 'GET',
    url: new URL(request.url ?? '/', 'http://standin'),
    params: {},
    headers,
    bytes,
    body: fieldsOf(json ? parseJson(bytes.toString()) : undefined),
    store,
  };
}

async function dispatch(routes: readonly StandinRoute[], call: StandinCall): Promise<Response> {
  // The first match answers and the rest are not tried, so the order from `findRoutes` decides
  // between patterns that overlap.
  for (const route of routes) {
    const params = match(route.route, call);
    if (!params) continue;

    // `authorize` finds the channel by `params.slug`, so the params must be in the call before it
    // is used.
    const matched = { ...call, params };
    const answer =
      route.auth === 'none'
        ? await route.handle(matched)
        : await route.handle(matched, authorize(route.auth, matched));
    // Routes may return plain data, which becomes JSON with status 200; a Response of their own
    // passes unchanged.
    return answer instanceof Response ? answer : Response.json(answer);
  }
  throw new Refusal(404, 'Không tìm thấy API');
}

/**
 * Compiled patterns by path alone, so the GET and the POST route of one address share an entry.
 */
const patterns = new Map<string, URLPattern>();

function match(route: string, { method, url }: StandinCall) {
  // A route reads as a method, one space and a path: `GET /api/landing`. A space inside the path
  // would cut it short.
  const [wanted = '', pathname = ''] = route.split(' ');
  // A browser's HEAD is answered as GET; the server leaves the body out.
  if (wanted !== 'ANY' && wanted !== method.replace('HEAD', 'GET')) return;
  const pattern = patterns.get(pathname) ?? new URLPattern({ pathname });
  patterns.set(pathname, pattern);
  // A match without named parts still gives an object, which counts as true in `dispatch`;
  // undefined means that the path did not fit.
  return pattern.exec({ pathname: url.pathname })?.pathname.groups;
}

/** The channel of the path, when the credentials are its own. */
function authorize(
  needs: 'device' | 'bearer' | 'channel',
  { headers, params, store }: StandinCall,
): StandinAccount {
  const account = store.accounts.find((one) => one.slug === params.slug);
  if (!account) throw new Refusal(404, 'Không tìm thấy API');
  // These routes need a channel that exists and no sign-in.
  if (needs === 'channel') return account;

  const token = headers.get('authorization')?.replace(/^Bearer /, '') ?? '';
  const session = store.sessions.get(token);
  // The device is compared for `device` routes whose session has one. A `bearer` route skips the
  // comparison, and so does a session without a device.
  const deviceKnown =
    needs === 'bearer' ||
    !session?.deviceId ||
    session.deviceId === (headers.get('x-quorvela-device') ?? '');
  // An unknown token has no session, so its slug is undefined and cannot equal the account's. A
  // token of `lan-live` used on `minh-live` fails here as well.
  if (session?.slug !== account.slug || !deviceKnown) throw new Refusal(401, 'Phiên không hợp lệ');
  return account;
}

function refuse(error: unknown): Response {
  // A Refusal is an answer that a route chose, with its own status. Other errors are unexpected:
  // they are logged and become a 500.
  if (!(error instanceof Refusal)) console.error('[Stand-in]', error);
  const status = error instanceof Refusal ? error.status : 500;
  return Response.json({ success: false, error: messageOf(error) }, { status });
}

async function write(response: ServerResponse, answer: Response): Promise<void> {
  // Once the head is written the status can no longer change. If reading the body fails after
  // that, the caller destroys the response instead of sending an error.
  response.writeHead(answer.status, Object.fromEntries(answer.headers));
  response.end(Buffer.from(await answer.arrayBuffer()));
}
