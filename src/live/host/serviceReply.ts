import type { ServiceResult } from '../../account/service.ts';
import type { Fields } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';

/** The service's reply to a command that it accepted. Else a refusal with its status and its reason, 502 when it was out of reach. */
export async function accepted(command: Promise<ServiceResult>): Promise<Fields> {
  const result = await command.catch((cause: unknown) => {
    throw new Refusal(502, 'Không kết nối được Quorvela', { cause });
  });
  if (result.success) return result.reply;
  throw new Refusal(result.status ?? 400, result.error);
}
