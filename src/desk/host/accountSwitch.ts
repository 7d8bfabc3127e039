import type { Account, Accounts } from '../../account/account.ts';
import { createQueue } from '../../lib/queue.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { Room, Route } from '../../server/host/room.ts';

export interface AccountSwitchOptions {
  readonly accounts: Accounts;
  readonly rooms: readonly Room[];
  readonly reportFailure: (failure: unknown) => void;
  readonly now?: () => number;
}

export interface AccountSwitch {
  /** Tells the rooms of a change of the account, and settles when they serve whoever is signed in then. Never fails. */
  follow(): Promise<void>;
  /** Whether the room serves the signed-in account. */
  hasFollowed(room: Room): boolean;
  /** The room's routes. They refuse while the room has not followed. */
  routesOf(room: Room): readonly Route[];
}

const RETRY_PAUSE_MS = 5_000;

/** Takes every room along when somebody signs in or out. */
export function createAccountSwitch(options: AccountSwitchOptions): AccountSwitch {
  const { accounts, rooms, reportFailure, now = () => performance.now() } = options;
  const followers = rooms.map((room) => ({ room, inTurn: createQueue() }));
  const behind = new Set<Room>();
  let followed: Account | null | undefined;
  let switched: Promise<unknown> = Promise.resolve();
  let triedAt = 0;

  function tell({ room, inTurn }: (typeof followers)[number], account: Account | null) {
    return inTurn(async () => {
      try {
        await room.accountChanged?.(account);
        behind.delete(room);
      } catch (failure) {
        behind.add(room);
        reportFailure(failure);
      }
    });
  }

  /** A room that could not follow must not hold up the others: it tries again beside them. */
  function retry(account: Account | null): void {
    if (behind.size === 0 || now() - triedAt < RETRY_PAUSE_MS) return;
    triedAt = now();
    for (const follower of followers) if (behind.has(follower.room)) tell(follower, account);
  }

  async function follow(): Promise<void> {
    const account = accounts.current();
    if (followed !== account) {
      followed = account;
      triedAt = now();
      switched = Promise.all(followers.map((follower) => tell(follower, account)));
    } else {
      retry(account);
    }
    await switched;
    if (accounts.current() !== account) await follow();
  }

  return {
    follow,
    hasFollowed: (room) => !behind.has(room),
    routesOf: (room) =>
      room.routes.map((route) => ({
        ...route,
        handle(exchange) {
          if (!behind.has(room)) return route.handle(exchange);
          throw new Refusal(503, 'Chưa chuyển xong sang tài khoản này. Thử lại sau ít giây.');
        },
      })),
  };
}
