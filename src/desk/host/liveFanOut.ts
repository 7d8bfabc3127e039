/*
 * Passes live events and connector states on to the rooms. An event waits for the account switch
 * and reaches the rooms that followed it; a state goes to the rooms at once. In both cases a
 * room's failure is reported and the others still get their turn.
 */
import type { Accounts } from '../../account/account.ts';
import type { LiveConnectorSnapshot } from '../../live/connector.ts';
import type { LiveEvent, LiveEventMeta, SimulatedEvent } from '../../live/event.ts';
import type { Room } from '../../server/host/room.ts';
import type { AccountSwitch } from './accountSwitch.ts';

export interface LiveFanOutOptions {
  readonly rooms: readonly Room[];
  readonly accounts: Accounts;
  readonly accountSwitch: AccountSwitch;
  readonly reportFailure: (failure: unknown) => void;
}

export interface LiveFanOut {
  event(event: LiveEvent | SimulatedEvent, meta: LiveEventMeta): Promise<void>;
  stateChanged(snapshot: LiveConnectorSnapshot): void;
}

/** Hands what happens in the streamer's room to every room that reacts to it, for the signed-in account alone. */
export function createLiveFanOut(options: LiveFanOutOptions): LiveFanOut {
  const { rooms, accounts, accountSwitch, reportFailure } = options;

  return {
    async event(event, { tenantSlug }) {
      const account = accounts.current();
      // When nobody is signed in the slug is undefined, and the event is dropped here too.
      if (account?.session.tenantSlug !== tenantSlug) return;
      await accountSwitch.follow();
      // The account may have changed during the wait, and the event belongs to the one before.
      if (!account.isCurrent()) return;

      const listening = rooms.filter((room) => accountSwitch.hasFollowed(room));
      // The async callback turns a direct throw into a rejection; otherwise it would end the map
      // before later rooms were called.
      const heard = listening.map(async (room) => room.liveEvent?.(event, account));
      for (const result of await Promise.allSettled(heard)) {
        if (result.status === 'rejected') reportFailure(result.reason);
      }
    },
    stateChanged(snapshot) {
      const account = accounts.current();
      if (!account) return;
      for (const room of rooms) {
        try {
          room.liveStateChanged?.(snapshot, account);
        } catch (failure) {
          reportFailure(failure);
        }
      }
    },
  };
}
