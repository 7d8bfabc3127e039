import { randomBytes } from 'node:crypto';
import type { Accounts } from '../../account/account.ts';
import { accountKey } from '../../account/host/accountKey.ts';
import { fetchWithin } from '../../account/host/fetchWithin.ts';
import { fieldsOf, parseJson, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';

export interface ImageRequest {
  readonly prompt: string;
  readonly referenceBuffer?: Uint8Array;
  readonly referenceMime?: string;
  /** The job's own end; nothing else limits the time. */
  readonly signal?: AbortSignal;
}

/**
 * Draws jar images at the service for the account that a library belongs to. Whoever signs in to that
 * account again goes on where the library's jobs stood.
 */
export function createServiceImages(
  owner: string,
  accounts: Accounts,
): (request: ImageRequest) => Promise<Buffer> {
  return async ({ prompt, referenceBuffer, referenceMime, signal }) => {
    const session = accounts.current()?.session;
    if (!session || accountKey(session) !== owner)
      throw new Refusal(409, 'Phiên đăng nhập đã thay đổi.');

    const url = `${session.baseUrl}/${session.tenantSlug}/api/tiktok/gift-jar-image`;
    const answer = await fetchWithin(url, {
      method: 'POST',
      // This route takes the token alone, without the device id.
      headers: { Authorization: `Bearer ${session.token}`, 'Content-Type': 'application/json' },
      body: JSON.stringify({
        prompt,
        requestId: randomBytes(20).toString('hex'),
        referenceBase64: referenceBuffer && Buffer.from(referenceBuffer).toString('base64'),
        referenceMime,
      }),
      signal: signal ?? null,
    });
    if (!answer.ok) {
      const { error } = fieldsOf(parseJson(await answer.text()));
      throw new Refusal(502, textOf(error) || 'Máy chủ tạo ảnh chưa sẵn sàng.');
    }
    return Buffer.from(await answer.arrayBuffer());
  };
}
