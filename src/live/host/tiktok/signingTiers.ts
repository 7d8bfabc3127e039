import { authHeaders } from '../../../account/host/serviceRequest.ts';
import type { SessionRecord } from '../../../account/session.ts';
import { SignConfig } from './roomConnection.ts';

/** A signer that doesn't answer has failed like one that refuses, and before the attempt itself is given up. */
const DEFAULT_OPTIONS = { ...SignConfig.baseOptions, timeout: 15_000 };

const SIGN_FAILURE =
  /giới hạn tốc độ|SignAPI|Sign Error|sign server|Too many connections|SignatureRateLimit|retry-after|Empty Cookies|Premium ?Feature/i;
const NO_SIGN_FAILURE = /isn't online|chưa mở phiên Live|user_not_found|Không tìm thấy tài khoản/i;

/** Whether a connection failed for want of a signature, and not because of the room. */
export function isSignFailure(text: string): boolean {
  return !NO_SIGN_FAILURE.test(text) && SIGN_FAILURE.test(text);
}

/**
 * Who signs every room connection made from now on: the signing service, on the quota of this
 * machine's address, or, with a session, that account's web service.
 */
export function chooseSigner(signingBase: string, session?: SessionRecord): void {
  delete SignConfig.apiKey;
  delete SignConfig.cachedInstance;
  if (!session) {
    SignConfig.basePath = signingBase;
    SignConfig.baseOptions = DEFAULT_OPTIONS;
    return;
  }

  const slug = session.tenantSlug.toLowerCase();
  SignConfig.basePath = `${session.baseUrl.replace(/\/+$/, '')}/${slug}/api/tiktok/sign-proxy`;
  SignConfig.baseOptions = {
    ...DEFAULT_OPTIONS,
    headers: { ...DEFAULT_OPTIONS.headers, ...authHeaders(session) },
    // A redirect would carry the account's token and device id elsewhere.
    maxRedirects: 0,
  };
}
