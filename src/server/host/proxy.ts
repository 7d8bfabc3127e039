import type { IncomingMessage } from 'node:http';
import { pipeline } from 'node:stream/promises';
import type { Account } from '../../account/account.ts';
import { normalizeBaseUrl } from '../../account/address.ts';
import { authHeaders } from '../../account/host/serviceRequest.ts';
import type { SessionRecord } from '../../account/session.ts';
import type { Fields } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { whileWanted } from './answer.ts';
import { receive } from './body.ts';
import { forward } from './forward.ts';
import { isUpload, limitsOf, servicePath } from './proxyTarget.ts';
import { addressOf, sandboxOf } from './requestPath.ts';
import { type Exchange, ok, type Reply, type Route } from './room.ts';
import { createUploadFormReader, type UploadForm } from './uploadForm.ts';

/** Uploads whose background is removed on this machine before the service gets them. */
export interface MediaUploads {
  /** The answer for an upload that it takes over, before the work begins. Nothing when the form asks for none. */
  accept(form: UploadForm, session: SessionRecord): Promise<Fields | undefined>;
  /** The state of a job; `success` is false when the session has no such job. */
  status(jobId: string, session: SessionRecord): Fields;
}

export interface ProxyOptions {
  /** The service while nobody is signed in. */
  readonly baseUrl: string;
  readonly media: MediaUploads;
  /** The service has refused a call of the account: perhaps only that one, perhaps the sign-in. */
  readonly doubt: (account: Account) => void;
}

const PASSED_TO_SERVICE = [
  'accept',
  'accept-encoding',
  'content-type',
  'x-overlay-id',
  'x-overlay-token',
  'x-temple-session',
  'x-world-session',
];
const PASSED_TO_PAGE = [
  'content-disposition',
  'content-encoding',
  'content-length',
  'content-type',
  'location',
  'x-tts-provider',
];

const UPLOAD = /^\/([a-z0-9_-]+\/)?api\/upload$/i;
const GAMES = 'temple|cultivation|fishing|football|tutien|cauca|dabong';
const GAME_READS = 'config|state|access|audio|players|player';
/** What the games' browser sources read. */
const OPEN = new RegExp(`^/([a-z0-9-]+/)?api/tiktok/(${GAMES})-(${GAME_READS})$`, 'i');

/**
 * The way of the interface and of the service's framed pages to the service's API. They never hold the
 * account's token: whatever credentials a page sends are dropped, and the real ones are added here.
 */
export function createProxy({ baseUrl, media, doubt }: ProxyOptions): readonly Route[] {
  async function handle(exchange: Exchange): Promise<Reply | 'sent'> {
    const { request, account } = exchange;
    const session = account?.session ?? null;
    const base = normalizeBaseUrl(session?.baseUrl ?? baseUrl);
    if (!base) throw new Refusal(502, 'Máy chủ đích không hợp lệ');

    const path = servicePath(exchange.path, session);
    const answer = answerForPage(exchange) ?? answerForJob(exchange, path);
    if (answer) return answer;

    const { body, form } = await receiveBody(request, path);
    const pending = form && (await media.accept(form, ownerOf(exchange, path, 'upload')));
    if (pending) return { status: 200, body: pending };
    return passOn(exchange, base, path, body);
  }

  function answerForJob(exchange: Exchange, path: string): Reply | undefined {
    const [, jobId] = /\/api\/video-processing\/(desktop-[0-9a-f-]+)$/.exec(path) ?? [];
    if (exchange.request.method !== 'GET' || !jobId) return;
    const body = media.status(jobId, ownerOf(exchange, path, `video-processing/${jobId}`));
    return { status: body.success === true ? 200 : 404, body };
  }

  async function passOn(
    { request, response, path: asked, search, account, fromDesk }: Exchange,
    base: string,
    path: string,
    body: readonly Buffer[],
  ): Promise<'sent'> {
    const session = account?.session;
    // Any web page can make the browser read a game's state. It may do so for the desk's own channel,
    // and never signs the desk out.
    const isOwn = path.startsWith(`/${session?.tenantSlug}/`);
    const trusted = fromDesk || isOwn;
    const answer = await forward(base + addressOf({ path, search }), {
      method: request.method,
      headers: {
        ...pick(request.headers, PASSED_TO_SERVICE),
        ...(session && trusted && authHeaders(session)),
      },
      body,
      timeoutMs: limitsOf(request.method, path).timeoutMs,
      signal: whileWanted(response),
    }).catch(() => {
      throw new Refusal(502, 'Không kết nối được máy chủ Quorvela');
    });

    const { statusCode = 502, headers } = answer;
    const isLogin = /\/login$/i.test(asked);
    // A window that still shows an earlier account is refused its channel. That says nothing about this session.
    if (statusCode === 401 && account && fromDesk && isOwn && !isLogin) doubt(account);

    response.writeHead(statusCode, {
      ...pick(headers, PASSED_TO_PAGE),
      'cache-control': 'no-store',
      ...sandboxOf(path),
    });
    // Whoever breaks off, the other side learns it from the closed connection.
    await pipeline(answer, response).catch(() => response.destroy());
    return 'sent';
  }

  return [
    { path: UPLOAD, ofAccount: true, handle },
    { path: /^\/(api|exec|r2)(\/|$)/i, open: OPEN, handle },
    { path: /^\/[a-z0-9-]+\/(api|exec|r2)(\/|$)/i, open: OPEN, handle },
  ];
}

/** What a framed page asks about its own session, so that its sign-out never ends the desk's. */
function answerForPage({ request, path, requireAccount }: Exchange): Reply | undefined {
  if (path.endsWith('/api/auth/logout')) return ok({ desktop: true });
  if (request.method !== 'GET' || !path.endsWith('/api/auth/session')) return;
  const { username, tenantSlug } = requireAccount().session;
  return ok({ isImpersonating: false, username, tenantSlug });
}

async function receiveBody(request: IncomingMessage, path: string) {
  const { maxBytes, tooLarge } = limitsOf(request.method, path);
  const contentType = request.headers['content-type'] ?? '';
  const isForm = isUpload(request.method, path) && /multipart\/form-data/i.test(contentType);
  const reader = isForm ? createUploadFormReader(contentType) : undefined;
  const body = await receive(request, maxBytes, reader?.add).catch((failure: unknown) => {
    throw failure instanceof Refusal
      ? new Refusal(failure.status, tooLarge)
      : new Refusal(400, 'Không đọc được dữ liệu tải lên');
  });
  return { body, form: reader?.end() };
}

/** The session, when the path names its own channel: an older page may still name the one before. */
function ownerOf(exchange: Exchange, path: string, route: string): SessionRecord {
  const { session } = exchange.requireAccount();
  if (path !== `/${session.tenantSlug}/api/${route}`)
    throw new Refusal(409, 'Tài khoản đã thay đổi');
  return session;
}

function pick(
  headers: Readonly<Record<string, string | readonly string[] | undefined>>,
  names: readonly string[],
): Record<string, string> {
  const found: Record<string, string> = {};
  for (const name of names) {
    const value = headers[name];
    if (typeof value === 'string') found[name] = value;
  }
  return found;
}
