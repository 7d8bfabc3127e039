import { type SessionRecord, sameAccount } from '../../account/session.ts';
import type { LiveConnectorSnapshot } from '../../live/connector.ts';
import type { LiveEvent, LiveEventMeta, SimulatedEvent } from '../../live/event.ts';
import type { Room } from '../../server/host/room.ts';
import type { AccountSwitch } from './accountSwitch.ts';

export interface LiveFanOutOptions {
  readonly rooms: readonly Room[];
  readonly readSession: () => SessionRecord | null;
  readonly accounts: AccountSwitch;
  readonly reportFailure: (failure: unknown) => void;
}

export interface LiveFanOut {
  event(event: LiveEvent | SimulatedEvent, meta: LiveEventMeta): Promise<void>;
  stateChanged(snapshot: LiveConnectorSnapshot): void;
}

/** Hands what happens in the streamer's room to every room that reacts to it, for the signed-in account alone. */
export function createLiveFanOut(options: LiveFanOutOptions): LiveFanOut {
  const { rooms, readSession, accounts, reportFailure } = options;

  return {
    async event(event, { tenantSlug }) {
      const session = readSession();
      if (session?.tenantSlug !== tenantSlug) return;
      await accounts.follow();
      if (!sameAccount(readSession(), session)) return;

      const listening = rooms.filter((room) => accounts.hasFollowed(room));
      const heard = listening.map(async (room) => room.liveEvent?.(event, session));
      for (const result of await Promise.allSettled(heard)) {
        if (result.status === 'rejected') reportFailure(result.reason);
      }
    },
    stateChanged(snapshot) {
      const session = readSession();
      if (!session) return;
      for (const room of rooms) {
        try {
          room.liveStateChanged?.(snapshot, session);
        } catch (failure) {
          reportFailure(failure);
        }
      }
    },
  };
}
