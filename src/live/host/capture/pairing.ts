import type { ConnectorAddress } from '../../../account/service.ts';
import type { SessionRecord } from '../../../account/session.ts';
import { textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { accepted } from '../serviceReply.ts';
import type { ConnectorCore } from './connectorCore.ts';
import type { Capture } from './connectorState.ts';

const PAIRING_CODE = /^QVL1\.([a-z0-9_-]{1,80})\.([0-9a-f]{64})$/;

/** A code that names its channel, as the service's admin page shows it. */
function parsePairingCode(text: string): { readonly tenant: string; readonly code: string } {
  const [, tenant, code] = PAIRING_CODE.exec(text.trim()) ?? [];
  if (!tenant || !code) {
    throw new Refusal(400, 'Mã ghép không hợp lệ. Lấy mã trong Admin → Kết nối TikTok Live.');
  }
  return { tenant, code };
}

/** This machine as the source of a channel's room. */
export interface Pairing {
  readonly machine: ConnectorAddress;
  readonly username: string;
}

/** Makes this machine the source of the streamer's room. Refuses with a sentence for the streamer. */
export async function pairMachine(
  { state, service, requireCurrent }: ConnectorCore,
  session: SessionRecord,
  { username, operation }: Capture,
): Promise<Pairing> {
  const offer = await accepted(
    service.localConnectorAdminCall(session, 'pair', { preferLocal: true }),
  );
  // A claim of an overtaken start would take the room from the newer one.
  requireCurrent(operation);

  const offered = textOf(offer.sessionToken);
  const plainCode = textOf(offer.code) || offered;
  const { tenant, code } =
    plainCode || !offer.pairingCode
      ? { tenant: session.tenantSlug.toLowerCase(), code: plainCode }
      : parsePairingCode(textOf(offer.pairingCode));

  const address = { baseUrl: session.baseUrl, slug: tenant };
  const claim = await accepted(
    service.localConnectorSessionCall({ ...address, connectorSession: offered }, 'claim', {
      code,
      username: username.toLowerCase(),
      preferLocal: true,
    }),
  );
  const connectorSession =
    textOf(claim.session) || textOf(claim.sessionToken) || textOf(offer.session) || offered;
  if (!connectorSession) {
    throw new Refusal(400, 'Không xác nhận được phiên lấy sự kiện trực tiếp trong App.');
  }

  const machine = { ...address, connectorSession };
  if (claim.preferLocal !== true || operation !== state.epoch) {
    await service
      .localConnectorSessionCall(machine, 'release', { endSession: true })
      .catch(() => undefined);
    requireCurrent(operation);
    throw new Refusal(
      400,
      'Worker chưa hỗ trợ ưu tiên Desktop trực tiếp. Hãy cập nhật Worker trước.',
    );
  }
  return {
    machine,
    username: textOf(claim.username) || textOf(offer.tiktokUsername) || username,
  };
}
