import { neverSent } from '../../../account/host/serviceRequest.ts';
import type { AccountService, ConnectorAddress } from '../../../account/service.ts';
import { pause } from '../../../lib/pause.ts';
import type { Fields } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { waitAtMost } from '../../../lib/timeLimit.ts';
import type { IngestBatch } from '../../connector.ts';
import { accepted } from '../serviceReply.ts';
import type { Outcome, StreamerBuffer } from './streamerBuffer.ts';

/** What the service is told of the room with every batch. */
export type RoomReport = Omit<IngestBatch, 'events' | 'preferLocal'>;

export interface Delivered {
  /** How many events it was. */
  readonly events: number;
  /** The service's reply, or why it didn't take them. */
  readonly answer: Fields | Refusal;
  /** The next batch may follow at once. */
  readonly goOn: boolean;
}

/** The way of a channel's events to the service, for as long as one session of this machine lasts. */
export interface Delivery {
  /** Sends one batch, an empty one when nothing waits. Never fails. */
  send(room: RoomReport): Promise<Delivered>;
  /** Sends what still waits, once the last events have come. Gives up after about a second. */
  finish(lastEvents?: Promise<unknown>): Promise<void>;
}

export interface DeliveryOptions {
  readonly service: Pick<AccountService, 'localConnectorSessionCall'>;
  readonly address: ConnectorAddress;
  readonly buffer: StreamerBuffer;
  readonly onTaken: (events: number, reply: Fields) => void;
}

const BATCH = 100;
const FAREWELL_MS = 1_000;
const FAREWELL_PAUSE_MS = 200;

export function createDelivery(options: DeliveryOptions): Delivery {
  const { service, address, buffer, onTaken } = options;
  let room: RoomReport = { status: 'connected', error: '', isLive: true };
  let underWay: Promise<unknown> = Promise.resolve();
  let most = BATCH;
  /** The service owes an answer: an empty batch asks first whether it is there again. */
  let isSilent = false;
  let hasEnded = false;

  async function deliver(): Promise<Delivered> {
    const batch = buffer.next(isSilent ? 0 : most);
    const events = batch.events.length;
    const body: IngestBatch = { events: batch.events, ...room, preferLocal: true };
    const answer = await accepted(service.localConnectorSessionCall(address, 'ingest', body)).catch(
      (refusal: Refusal) => refusal,
    );

    if (answer instanceof Refusal) {
      const outcome = outcomeOf(answer);
      batch.settle(outcome);
      isSilent = outcome === 'unanswered';
      hasEnded = isSessionRefused(answer);
      // It may be one event alone that the service can't digest.
      if (events > 0 && !isSilent) most = Math.ceil(events / 2);
      return { events, answer, goOn: false };
    }

    batch.settle('taken');
    onTaken(events, answer);
    const goOn = isSilent || events === most;
    isSilent = false;
    most = BATCH;
    return { events, answer, goOn };
  }

  return {
    async send(report) {
      room = report;
      const delivered = deliver();
      underWay = delivered;
      return await delivered;
    },
    async finish(lastEvents) {
      let isLate = false;
      async function sendRest(): Promise<void> {
        await Promise.all([lastEvents, underWay]);
        while (buffer.size > 0 && !hasEnded && !isLate) {
          const { answer } = await deliver();
          if (answer instanceof Refusal) await pause(FAREWELL_PAUSE_MS);
        }
      }
      await waitAtMost(sendRest(), FAREWELL_MS);
      isLate = true;
    },
  };
}

/** Gateways that waited for the service in vain. */
const GATEWAY_TIMEOUTS = [504, 524];

function outcomeOf({ status, cause }: Refusal): Outcome {
  const mayHaveCounted = cause ? !neverSent(cause) : GATEWAY_TIMEOUTS.includes(status);
  return mayHaveCounted ? 'unanswered' : 'refused';
}

/** The service has ended this machine's session, or given the room to another source. */
export function isSessionRefused({ status }: Refusal): boolean {
  return status === 401 || status === 409;
}
