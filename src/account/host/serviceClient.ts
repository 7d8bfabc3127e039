/*
 * Turns calls for an account into HTTP requests to the session's own service. Addresses are built
 * from the session's base URL and channel, and a session that gives no address is turned away
 * before anything is sent. Commands return what the service said as a result with `success`,
 * `call` hands on the plain reply, and `readOverlayUrl` throws when it gets no key. A request that
 * fails outright rejects, except in `logoutAccount`.
 */
import { textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { channelUrl, normalizeBaseUrl } from '../address.ts';
import { controlUrl } from '../controlPages.ts';
import type { AccountService, ServiceCall, ServiceReply, ServiceResult } from '../service.ts';
import type { SessionRecord } from '../session.ts';
import { authHeaders, requestService } from './serviceRequest.ts';
import { signIn } from './signIn.ts';

const INVALID_SESSION = 'Phiên không hợp lệ';

export interface ServiceClientOptions {
  readonly fetch?: typeof fetch;
}

export function createServiceClient(options: ServiceClientOptions = {}): AccountService {
  const client = options.fetch ?? fetch;

  /** A command to the room of the session's channel. "status" reads, everything else acts. */
  async function command(
    session: SessionRecord,
    path: string,
    { body, timeoutMs, failure }: { body: unknown; timeoutMs: number; failure: string },
  ): Promise<ServiceResult> {
    const channel = channelUrl(session.baseUrl, session.tenantSlug);
    if (!channel || !session.token) return { success: false, error: INVALID_SESSION };

    // A path ending in "status", `local-connector/status` included, goes out as GET and its body
    // is dropped, because `fetch` rejects a GET that has one.
    const reply = await requestService(client, `${channel}/api/tiktok/${path}`, {
      headers: authHeaders(session),
      timeoutMs,
      ...(!path.endsWith('status') && { method: 'POST', body }),
    });
    // Taken before `resultOf`, so the user is told to sign in again whatever text the service sent
    // along.
    if (reply.status === 401) {
      return { success: false, status: 401, error: 'Phiên hết hạn. Đăng nhập lại.' };
    }
    return resultOf(reply, failure);
  }

  async function call(session: SessionRecord, { path, ...request }: ServiceCall) {
    const channel = channelUrl(session.baseUrl, session.tenantSlug);
    if (!channel) throw new Refusal(401, INVALID_SESSION);
    // The headers come after the spread, so the session's credentials win over headers in the
    // request.
    return requestService(client, channel + path, { ...request, headers: authHeaders(session) });
  }

  return {
    call,

    loginAccount: (baseUrl, credentials) => signIn(client, baseUrl, credentials),

    async logoutAccount(session) {
      // Falsy for no session, an empty token or an unusable address: then there is nothing to end
      // at the service.
      const base = session?.token && normalizeBaseUrl(session.baseUrl);
      if (!base) return;
      const route = session.mode === 'desktop' ? '/api/desktop/logout' : '/api/auth/logout';
      // A failure is swallowed, so signing out also works while the service can't be reached.
      await requestService(client, base + route, {
        method: 'POST',
        headers: authHeaders(session),
        timeoutMs: 10_000,
      }).catch(() => undefined);
    },

    tiktokCall(session, action, body = {}) {
      const path = action === 'event-test' ? 'test-event' : action;
      return command(session, path, {
        body,
        // A test event that reaches the overlays much later would only confuse.
        timeoutMs: path === 'test-event' ? 8_000 : 20_000,
        failure: 'Phản hồi không hợp lệ',
      });
    },

    localConnectorAdminCall: (session, action, body = {}) =>
      command(session, `local-connector/${action}`, {
        body,
        timeoutMs: 15_000,
        failure: 'Không gọi được API kết nối cục bộ',
      }),

    // Works without an account session: the connector's own key is the only credential sent, and
    // an empty one leaves the header out. A 401 gets no special text here.
    async localConnectorSessionCall({ baseUrl, slug, connectorSession }, action, body = {}) {
      const channel = channelUrl(baseUrl, slug);
      if (!channel) return { success: false, error: 'Kênh hoặc lệnh không hợp lệ' };

      const reply = await requestService(
        client,
        `${channel}/api/tiktok/local-connector/${action}`,
        {
          method: 'POST',
          headers: connectorSession ? { 'X-Connector-Session': connectorSession } : {},
          body,
          timeoutMs: 12_000,
        },
      );
      return resultOf(reply, `Máy chủ trả HTTP ${reply.status}`);
    },

    async readOverlayUrl(session, target = 'overlay') {
      // Also empty for a target that `TARGETS` doesn't list, which gives the same refusal as a bad
      // session.
      const page = controlUrl(session.baseUrl, session.tenantSlug, target);
      if (!page) throw new Refusal(401, INVALID_SESSION);

      const { ok, body } = await call(session, {
        path: '/api/overlay/link',
        timeoutMs: 20_000,
      });
      if (!ok || body.success !== true || typeof body.token !== 'string') {
        throw new Refusal(502, 'Không lấy được mã link Overlay');
      }
      // An empty key is a valid answer and gives the bare page. Otherwise it is encoded, so `a+b`
      // becomes `a%2Bb`.
      return body.token ? `${page}#overlay_token=${encodeURIComponent(body.token)}` : page;
    },
  };
}

/**
 * Success needs both a 2xx status and `success: true` in the body. HTTP 200 with `success: false`
 * and no error text gives status 200 with `failure` as the error.
 */
function resultOf(reply: ServiceReply, failure: string): ServiceResult {
  if (reply.ok && reply.body.success === true) return { success: true, reply: reply.body };
  return { success: false, status: reply.status, error: textOf(reply.body.error) || failure };
}
