import type { Account } from '../../account/account.ts';
import { fetchWithin } from '../../account/host/fetchWithin.ts';
import { type Fields, fieldsOf, isFields, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';

/** Whether the service can draw jars for the account. Its key never gets here. */
export async function readImageSettings(account: Account | null) {
  if (!account) throw new Refusal(401, 'Hãy đăng nhập.');
  const { baseUrl, tenantSlug, token } = account.session;
  const { status, body } = await ask(
    `${baseUrl}/${tenantSlug}/api/tiktok/gift-jar-image-settings`,
    token,
  ).catch((cause: unknown) => {
    throw new Refusal(503, 'Không đọc được cấu hình OpenAI từ máy chủ.', { cause });
  });
  account.requireCurrent();

  const settings = fieldsOf(body.settings);
  const hasKey = settings.configured === true;
  const answer = {
    ...body,
    ok: body.success !== false,
    hasKey,
    maskedKey: '',
    latencyMs: 0,
    settings: { ...settings, hasKey, desktop: true, asyncJobs: true },
  };
  if (status === 200) return answer;
  throw new Refusal(status, textOf(body.error), { fields: answer });
}

async function ask(url: string, token: string): Promise<{ status: number; body: Fields }> {
  const answer = await fetchWithin(url, {
    headers: { Authorization: `Bearer ${token}` },
    signal: AbortSignal.timeout(15_000),
  });
  const body: unknown = await answer.json();
  if (!isFields(body)) throw new Error('The answer is no record');
  return { status: answer.status, body };
}
