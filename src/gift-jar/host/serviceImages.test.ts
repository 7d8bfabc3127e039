import { afterAll, beforeAll, expect, test } from 'vitest';
import { startServiceStandin } from '../../../standins/service/service.ts';
import { signInTo } from '../../../standins/service/signIn.ts';
import type { ServiceStandin } from '../../../standins/service/standin.ts';
import { accountKey } from '../../account/host/accountKey.ts';
import { createAccounts } from '../../account/host/accounts.ts';
import type { SessionRecord } from '../../account/session.ts';
import { createServiceImages } from './serviceImages.ts';

let service: ServiceStandin;
beforeAll(async () => {
  service = await startServiceStandin();
});
afterAll(() => service.stop());

test('a library draws for its own account, after a new sign-in too', async () => {
  let session: SessionRecord | null = await signInTo(service);
  const draw = createServiceImages(accountKey(session), createAccounts({ read: () => session }));
  session = await signInTo(service);
  const image = await draw({ prompt: 'Hũ thủy tinh', referenceBuffer: Buffer.from('png') });
  expect(image.toString('latin1')).toContain('PNG');
  // The bytes of 'png' are 'cG5n' in base64, and 20 random bytes make 40 hex digits.
  expect(service.requests.at(-1)?.body).toMatchObject({
    referenceBase64: 'cG5n',
    requestId: expect.stringMatching(/^[0-9a-f]{40}$/),
  });

  await expect(draw({ prompt: '' })).rejects.toThrow('Thiếu mô tả ảnh');
  session = await signInTo(service, 'minh');
  // The owner key was taken from the first session, so another account is refused before a request
  // goes out.
  await expect(draw({ prompt: 'Hũ' })).rejects.toThrow('Phiên đăng nhập đã thay đổi.');
});
