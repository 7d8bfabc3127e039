import { createServiceClient } from '../../account/host/serviceClient.ts';
import { BUILD } from '../../desk/buildSettings.ts';
import type { Fields } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { accepted } from './serviceReply.ts';

export interface StreamerClientOptions {
  readonly tenant: string;
  /** The machine's session; none before the claim. */
  readonly session?: string;
  readonly fetchImpl?: typeof fetch;
}

const ACTIONS = ['claim', 'ingest', 'release'] as const;

/** The calls of a paired machine, for a program that has no account. The desk itself doesn't need it. */
export function createStreamerClient({ tenant, session = '', fetchImpl }: StreamerClientOptions) {
  if (!/^[a-z0-9_-]{1,80}$/.test(tenant)) throw new Refusal(400, 'Kênh không hợp lệ.');
  const service = createServiceClient(fetchImpl && { fetch: fetchImpl });
  const address = { baseUrl: BUILD.serviceBase, slug: tenant, connectorSession: session };

  return async (action: string, body: Fields): Promise<Fields> => {
    const known = ACTIONS.find((one) => one === action);
    if (!known) throw new Refusal(400, 'Lệnh không hợp lệ.');
    return await accepted(service.localConnectorSessionCall(address, known, body));
  };
}
