import { fieldsOf, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import type { ActionsOf } from '../../server/call.ts';
import type { Route } from '../../server/host/room.ts';
import { type ActionHandlers, serve, serveActions } from '../../server/host/serve.ts';
import { CAPTURE, READ_CAPTURE } from '../calls.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';
import { type ChannelRouteOptions, STOP_PATIENCE_MS } from './channelRoute.ts';
import { saveChannel } from './savedChannel.ts';

type ConnectorRoutesOptions = Pick<ChannelRouteOptions, 'connector' | 'service'>;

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
    'set-mode'(asked, { account }) {
      const forceHandover = asked.forceHandover === true;
      const next = asked.mode === 'app_direct' ? 'app_direct' : 'vps';
      const snapshot = connector.setMode(next, { manual: true, forceHandover });
      const { mode, username } = snapshot;
      if (account && username) {
        // The streamer's choice stands on this machine even when the service doesn't hear of it.
        const save = () => saveChannel(service, account.session, { username, mode });
        connector.inTurn(save).catch(() => undefined);
      }
      return { mode, connector: snapshot };
    },

    async stop({ localOnly }, { account }) {
      connector.stop('manual_stop');
      const told = connector.inTurn(async () => {
        if (account && localOnly !== true) await service.tiktokCall(account.session, 'disconnect');
      });
      // The room is closed here in any case.
      await waitAtMost(told, STOP_PATIENCE_MS).catch(() => undefined);
      return { connector: connector.snapshot() };
    },

    'clear-events': () => ({ connector: connector.clearEvents() }),

    async 'refresh-quota'({ force }, { requireAccount }) {
      requireAccount();
      const quota = await connector.refreshSignQuota({ force: force === true });
      return { success: quota.error === '', quota, connector: connector.snapshot() };
    },

    async start(asked, { requireAccount }) {
      const { requireCurrent } = requireAccount();
      const { mode } = connector.snapshot();
      const next = asked.mode === 'vps' || asked.mode === 'app_direct' ? asked.mode : mode;
      connector.setMode(next, { manual: true });
      const result = await connector.start({ tiktokUsername: textOf(asked.tiktokUsername) });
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
    serveActions(CAPTURE, actions, 'Thao tác kết nối trực tiếp không hợp lệ'),
  ];
}
