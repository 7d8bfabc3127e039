import { textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { normalizeBaseUrl, SLUG } from '../address.ts';
import type { Credentials, ServiceReply } from '../service.ts';
import { readSession, type SessionRecord } from '../session.ts';
import { DEVICE } from './deviceId.ts';
import { requestService } from './serviceRequest.ts';

const REPLACES_WEB =
  'Máy chủ chưa có phiên desktop riêng. Đăng nhập tương thích sẽ thay phiên web đang mở.';
const REPLACED_WEB =
  'Máy chủ chưa có phiên desktop riêng. Phiên web đang mở sẽ bị thay bằng phiên app.';

function refuse(sentence: string, requiresWebLoginConfirmation = false): never {
  throw new Refusal(401, sentence, { fields: { requiresWebLoginConfirmation } });
}

/**
 * Signs in by the desktop's own route. Only when the service lacks it, and the user agreed, the web's
 * route follows, which ends the account's open web session.
 */
export async function signIn(
  client: typeof fetch,
  baseUrl: string,
  credentials: Credentials,
): Promise<SessionRecord> {
  const base = normalizeBaseUrl(baseUrl);
  const username = credentials.username.trim();
  const { password, deviceId } = credentials;
  if (!base) refuse('Địa chỉ máy chủ không hợp lệ');
  if (!username || !password) refuse('Thiếu tài khoản hoặc mật khẩu');
  if (username.length > 64 || password.length > 200) {
    refuse('Tài khoản hoặc mật khẩu không hợp lệ');
  }
  if (!DEVICE.test(deviceId)) refuse('Thiếu mã máy');

  const post = (path: string, body: unknown) =>
    requestService(client, base + path, { method: 'POST', body, timeoutMs: 20_000 }).catch(() =>
      refuse('Không kết nối được Quorvela'),
    );
  const typedName = username.toLowerCase();
  const common = { baseUrl: base, deviceId };

  const desktop = await post('/api/desktop/login', { username, password, deviceId });
  if (isSignedIn(desktop)) {
    const name = textOf(desktop.body.username) || typedName;
    return sessionOf(desktop, { ...common, username: name, mode: 'desktop', warning: '' });
  }
  const error = textOf(desktop.body.error);
  const routeIsMissing = desktop.status === 404 || error.includes('Không tìm thấy API');
  if (!routeIsMissing) refuse(error || 'Sai tài khoản hoặc mật khẩu');
  if (!credentials.allowWebLogin) refuse(REPLACES_WEB, true);

  const web = await post('/api/auth/login', { username, password });
  if (!isSignedIn(web)) refuse(textOf(web.body.error) || 'Sai tài khoản hoặc mật khẩu');
  return sessionOf(web, { ...common, username: typedName, mode: 'web', warning: REPLACED_WEB });
}

function isSignedIn({ body }: ServiceReply): boolean {
  return body.success === true && textOf(body.token) !== '' && textOf(body.tenantSlug) !== '';
}

/** A session that would read as signed out right away is refused, not reported as success. */
function sessionOf(
  { body }: ServiceReply,
  own: Pick<SessionRecord, 'baseUrl' | 'deviceId' | 'username' | 'mode' | 'warning'>,
): SessionRecord {
  const tenantSlug = textOf(body.tenantSlug).toLowerCase();
  const session = readSession({ ...own, token: body.token, expire: body.expire, tenantSlug });
  if (!session || !SLUG.test(tenantSlug)) refuse('Phản hồi không hợp lệ');
  return session;
}
