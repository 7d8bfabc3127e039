import { fieldsOf, textOf } from '../../lib/read.ts';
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

const WRONG = 'Sai tài khoản hoặc mật khẩu';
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
    requestService(client, base + path, { method: 'POST', body, timeoutMs: 20_000 }).catch(
      (failure: unknown) =>
        refuse(isOutOfTime(failure) ? wrongClock() : 'Không kết nối được Quorvela'),
    );
  const typedName = username.toLowerCase();
  const common = { baseUrl: base, deviceId };

  const desktop = await post('/api/desktop/login', { username, password, deviceId });
  if (isSignedIn(desktop)) {
    const name = textOf(desktop.body.username) || typedName;
    return sessionOf(desktop, { ...common, username: name, mode: 'desktop', warning: '' });
  }
  const routeIsMissing =
    desktop.status === 404 || textOf(desktop.body.error).includes('Không tìm thấy API');
  if (!routeIsMissing) refuse(reasonOf(desktop));
  if (!credentials.allowWebLogin) refuse(REPLACES_WEB, true);

  const web = await post('/api/auth/login', { username, password });
  if (!isSignedIn(web)) refuse(reasonOf(web));
  return sessionOf(web, { ...common, username: typedName, mode: 'web', warning: REPLACED_WEB });
}

function isSignedIn({ body }: ServiceReply): boolean {
  return body.success === true && textOf(body.token) !== '' && textOf(body.tenantSlug) !== '';
}

/** In the service's own words. Without any, only a clear no is about the password: the rest is a service out of order. */
function reasonOf({ status, body }: ServiceReply): string {
  const isClearNo = status === 401 || (body.success === false && status < 429);
  const unsaid = isClearNo
    ? WRONG
    : `Máy chủ Quorvela đang gặp sự cố (HTTP ${status}), không phải do mật khẩu. Thử lại sau ít phút.`;
  return textOf(body.error) || unsaid;
}

function wrongClock(): string {
  const today = new Date().toLocaleDateString('vi-VN');
  return `Ngày giờ của máy này (${today}) không khớp với máy chủ Quorvela. Hãy chỉnh lại đồng hồ Windows rồi đăng nhập lại.`;
}

/** With a clock that is wrong by weeks, the service's certificate seems to have ended or not to have begun. */
function isOutOfTime(failure: unknown): boolean {
  const { code } = fieldsOf(failure instanceof Error && failure.cause);
  return code === 'CERT_HAS_EXPIRED' || code === 'CERT_NOT_YET_VALID';
}

/** A session that would read as signed out right away is refused, not reported as success. */
function sessionOf(
  { body }: ServiceReply,
  own: Pick<SessionRecord, 'baseUrl' | 'deviceId' | 'username' | 'mode' | 'warning'>,
): SessionRecord {
  const tenantSlug = textOf(body.tenantSlug).toLowerCase();
  const session = readSession({ ...own, token: body.token, expire: body.expire, tenantSlug });
  // The service has given it just now: what has ended already, has ended by this machine's clock.
  if (Date.parse(textOf(body.expire)) <= Date.now()) refuse(wrongClock());
  if (!session || !SLUG.test(tenantSlug)) refuse('Phản hồi không hợp lệ');
  return session;
}
