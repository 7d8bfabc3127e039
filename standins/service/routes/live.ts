/*
 * Lets one machine at a time deliver a channel's live events. Pairing offers a key, claiming
 * trades it for a session, and ingesting or releasing requires that session in a header. Delivered
 * events gather in a list per account, and the channel's status follows what the machine reports
 * or how it leaves. Two further routes pass signing requests on to another server and hand out
 * gift names.
 */
import { randomBytes } from 'node:crypto';
import { BUILD } from '../../../src/desk/buildSettings.ts';
import { type Fields, fieldsOf, listOf, textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { accountData, type StandinAccount } from '../accounts.ts';
import type { StandinCall, StandinRoute } from '../route.ts';
import { channelOf } from './channel.ts';

/** The machine that captures the channel's room. */
interface Machine {
  /** What a pairing offered, until somebody claims it. */
  offer: string;
  /**
   * Set by a claim and emptied by a release; empty means that no machine holds the channel.
   */
  session: string;
}

const machineOf = accountData<Machine>('machine', () => ({ offer: '', session: '' }));

/**
 * Keyed by the account object itself, not by its slug, so a copy of an account would begin with an
 * empty list.
 */
const received = new WeakMap<StandinAccount, Fields[]>();

/** Every live event that the channel's machine has delivered, oldest first, for the life of the program. */
export function receivedEvents(account: StandinAccount): Fields[] {
  // The list is stored on the first call, so callers hold the live array and see events that
  // arrive later.
  const events = received.get(account) ?? [];
  received.set(account, events);
  return events;
}

const GIFTS = { _comment: 'Gift id to name', '5655': 'Rose', '5269': 'TikTok', '6064': 'GG' };

/**
 * Serves offers as well as sessions. 24 random bytes make 48 hex digits after the prefix.
 */
const newKey = () => `${BUILD.tokenPrefixes.connectorSession}${randomBytes(24).toString('hex')}`;

function requireMachine({ headers }: StandinCall, account: StandinAccount): Machine {
  const machine = machineOf(account);
  // The check for an empty session comes first, because after a release an empty header would
  // otherwise equal it.
  if (machine.session && headers.get('x-connector-session') === machine.session) return machine;
  throw new Refusal(409, 'Phiên kết nối máy đã kết thúc');
}

const CONNECTOR = '/:slug/api/tiktok/local-connector';

export const routes: readonly StandinRoute[] = [
  {
    route: `POST ${CONNECTOR}/pair`,
    auth: 'device',
    handle(_, account) {
      const machine = machineOf(account);
      // Replaces an offer that nobody has claimed. The session in force stays until the new offer
      // is claimed.
      machine.offer = newKey();
      return { success: true, code: machine.offer };
    },
  },
  {
    route: `POST ${CONNECTOR}/claim`,
    auth: 'channel',
    handle({ body }, account) {
      const machine = machineOf(account);
      // An empty offer is ruled out first, so an empty code cannot claim a channel that offers
      // nothing. A wrong code leaves the offer standing.
      if (!machine.offer || body.code !== machine.offer) {
        throw new Refusal(403, 'Mã ghép đã hết hạn');
      }
      // The machine before this one finds its session ended.
      Object.assign(machine, { offer: '', session: newKey() });
      const { session } = machine;
      return { success: true, session, preferLocal: true, username: textOf(body.username) };
    },
  },
  {
    route: `POST ${CONNECTOR}/ingest`,
    auth: 'channel',
    handle(call, account) {
      // Stands before the events are read, so a machine whose session has ended adds nothing and
      // does not change the status.
      requireMachine(call, account);
      const events = listOf(call.body.events).map(fieldsOf);
      receivedEvents(account).push(...events);
      channelOf(account).status = textOf(call.body.status);
      return { success: true, processed: events.length, standby: false, source: 'local' };
    },
  },
  {
    route: `POST ${CONNECTOR}/release`,
    auth: 'channel',
    handle(call, account) {
      // With the session emptied, a second release by the same machine gets the 409 of
      // `requireMachine`.
      requireMachine(call, account).session = '';
      // Only a handover leaves somebody who captures the room.
      channelOf(account).status = call.body.handoverToVps === true ? 'connected' : 'disconnected';
      return { success: true };
    },
  },
  {
    // The service signs with its own key, at the signer that `QUORVELA_SIGN_URL` names.
    route: 'GET /:slug/api/tiktok/sign-proxy/*',
    auth: 'device',
    async handle({ params, url }) {
      // Read at each request, so the variable may be set after the program has started.
      const signer = process.env.QUORVELA_SIGN_URL;
      if (!signer) throw new Refusal(503, 'Không có máy chủ ký');
      // `params[0]` is what the star matched, and `search` brings its own question mark: a path
      // ending in `sign-proxy/a/b?c=1` asks the signer for `/a/b?c=1`.
      return await fetch(`${signer}/${params[0]}${url.search}`, {
        headers: { 'x-api-key': 'standin' },
      });
    },
  },
  {
    route: 'GET /shared/tiktok/giftMap.json',
    auth: 'none',
    handle: () => GIFTS,
  },
];
