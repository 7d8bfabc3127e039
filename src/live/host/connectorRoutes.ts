import type { AccountService } from '../../account/service.ts';
import { fieldsOf, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import type { ActionsOf } from '../../server/call.ts';
import type { Route } from '../../server/host/room.ts';
import { type ActionHandlers, serve, serveActions } from '../../server/host/serve.ts';
import { CAPTURE, READ_CAPTURE } from '../calls.ts';
import type { LiveConnector, LiveConnectorSnapshot } from '../connector.ts';
import { saveChannel } from './savedChannel.ts';

export interface ConnectorRoutesOptions {
  readonly connector: LiveConnector;
  readonly service: Pick<AccountService, 'tiktokCall'>;
}

/** For how long other commands wait for the signing service. The reading goes on, and the next snapshot has it. */
const SIGNER_PATIENCE_MS = 1_000;

/** How an operation ended. A failure tells the state that it left, too. */
function outcome(
  { success, error, ...result }: LiveConnectorSnapshot,
  connector: LiveConnectorSnapshot,
) {
  if (!success) throw new Refusal(400, error, { fields: { ...result, connector } });
  return { ...result, connector };
}

/** The capture's own controls. */
export function createConnectorRoutes(options: ConnectorRoutesOptions): readonly Route[] {
  const { connector, service } = options;

  const actions: ActionHandlers<ActionsOf<typeof CAPTURE>> = {
    async 'set-mode'(asked, { account }) {
      const forceHandover = asked.forceHandover === true;
      const next = asked.mode === 'app_direct' ? 'app_direct' : 'vps';
      const snapshot = await connector.setMode(next, { manual: true, forceHandover });
      const { mode, username } = snapshot;
      if (account && username) {
        // The streamer's choice stands on this machine even when the service doesn't hear of it.
        saveChannel(service, account.session, { username, mode }).catch(() => undefined);
      }
      return { mode, connector: snapshot };
    },

    async stop({ localOnly }, { account }) {
      await connector.stop('manual_stop');
      if (account && localOnly !== true) {
        await service.tiktokCall(account.session, 'disconnect').catch(() => undefined);
      }
      return { connector: connector.snapshot() };
    },

    'clear-events': () => ({ connector: connector.clearEvents() }),

    async 'refresh-quota'({ force }, { requireAccount }) {
      requireAccount();
      const reading = connector.refreshSignQuota({ force: force === true });
      await waitAtMost(reading, SIGNER_PATIENCE_MS);
      const snapshot = connector.snapshot();
      const quota = snapshot.signQuota;
      return { success: quota.error === '', quota, connector: snapshot };
    },

    async start(asked, { requireAccount }) {
      const { session, requireCurrent } = requireAccount();
      const { mode } = connector.snapshot();
      const next = asked.mode === 'vps' || asked.mode === 'app_direct' ? asked.mode : mode;
      await connector.setMode(next, { manual: true });
      const tiktokUsername = textOf(asked.tiktokUsername);
      const result = await connector.start({ session, tiktokUsername });
      requireCurrent();
      return outcome(result, connector.snapshot());
    },

    async simulate({ eventType, type, payload }, { requireAccount }) {
      const { requireCurrent } = requireAccount();
      const result = await connector.simulateEvent({
        type: textOf(eventType) || textOf(type) || 'gift',
        payload: fieldsOf(payload),
      });
      requireCurrent();
      return outcome(result, connector.snapshot());
    },
  };

  return [
    serve(READ_CAPTURE, () => ({ connector: connector.snapshot() })),
    {
      ...serveActions(CAPTURE, actions, 'Thao tác kết nối trực tiếp không hợp lệ'),
      async arrive({ readJson }) {
        // A stop must not wait behind the start that it ends.
        const { action } = fieldsOf(await readJson(CAPTURE.maxBytes));
        if (textOf(action).trim() === 'stop') await connector.stop('manual_stop');
      },
    },
  ];
}
