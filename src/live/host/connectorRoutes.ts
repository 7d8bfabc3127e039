import type { AccountService } from '../../account/service.ts';
import { type Fields, fieldsOf, own, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import { type Exchange, ok, type Reply, type Route } from '../../server/host/room.ts';
import type { LiveConnector, LiveConnectorSnapshot } from '../connector.ts';
import { saveChannel } from './savedChannel.ts';

export interface ConnectorRoutesOptions {
  readonly connector: LiveConnector;
  readonly service: Pick<AccountService, 'tiktokCall'>;
}

const PATH = '/local/live-connector';
const BODY_LIMIT = 32 * 1024;

/** For how long other commands wait for the signing service. The reading goes on, and the next snapshot has it. */
const SIGNER_PATIENCE_MS = 1_000;

type Action = (exchange: Exchange, body: Fields) => Promise<Reply>;

/** The capture's own controls. */
export function createConnectorRoutes(options: ConnectorRoutesOptions): readonly Route[] {
  const { connector, service } = options;

  /** An operation's outcome, with the state that it left. */
  const outcome = (result: LiveConnectorSnapshot): Reply => ({
    status: result.success ? 200 : 400,
    body: { ...result, connector: connector.snapshot() },
  });

  const actions: Readonly<Record<string, Action>> = {
    async 'set-mode'({ session }, body) {
      const forceHandover = body.forceHandover === true;
      const next = body.mode === 'app_direct' ? 'app_direct' : 'vps';
      const snapshot = await connector.setMode(next, { manual: true, forceHandover });
      const { mode, username } = snapshot;
      if (session && username) {
        // The streamer's choice stands on this machine even when the service doesn't hear of it.
        saveChannel(service, session, { username, mode }).catch(() => undefined);
      }
      return ok({ mode, connector: snapshot });
    },

    async stop({ session }, body) {
      await connector.stop('manual_stop');
      if (session && body.localOnly !== true) {
        await service.tiktokCall(session, 'disconnect').catch(() => undefined);
      }
      return ok({ connector: connector.snapshot() });
    },

    async 'clear-events'() {
      return ok({ connector: connector.clearEvents() });
    },

    async 'refresh-quota'(exchange, body) {
      exchange.requireSession();
      const reading = connector.refreshSignQuota({ force: body.force === true });
      await waitAtMost(reading, SIGNER_PATIENCE_MS);
      const snapshot = connector.snapshot();
      const quota = snapshot.signQuota;
      const answer = { success: quota.error === '', quota, connector: snapshot };
      return { status: 200, body: answer };
    },

    async start(exchange, body) {
      const session = exchange.requireSession();
      const { mode } = connector.snapshot();
      const next = body.mode === 'vps' || body.mode === 'app_direct' ? body.mode : mode;
      await connector.setMode(next, { manual: true });
      const result = await connector.start({
        session,
        tiktokUsername: textOf(body.tiktokUsername),
      });
      exchange.requireSameAccount();
      return outcome(result);
    },

    async simulate(exchange, { eventType, type, payload }) {
      exchange.requireSession();
      const result = await connector.simulateEvent({
        type: textOf(eventType) || textOf(type) || 'gift',
        payload: fieldsOf(payload),
      });
      exchange.requireSameAccount();
      return outcome(result);
    },
  };

  return [
    {
      methods: ['GET'],
      path: PATH,
      handle: () => ok({ connector: connector.snapshot() }),
    },
    {
      methods: ['POST'],
      path: PATH,
      async arrive({ readJson }) {
        // A stop must not wait behind the start that it ends.
        const { action } = fieldsOf(await readJson(BODY_LIMIT));
        if (textOf(action).trim() === 'stop') await connector.stop('manual_stop');
      },
      async handle(exchange) {
        const body = fieldsOf(await exchange.readJson(BODY_LIMIT));
        const run = own(actions, textOf(body.action).trim());
        if (run) return await run(exchange, body);

        exchange.requireSession();
        throw new Refusal(400, 'Thao tác kết nối trực tiếp không hợp lệ');
      },
    },
  ];
}
