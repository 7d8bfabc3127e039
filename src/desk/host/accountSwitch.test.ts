/*
 * Checks the account switch against a plain session store, one fake room and a clock set by hand.
 * The tests put a session into the store, call follow, and look at what the room was told and when
 * follow settled.
 */
import { expect, test, vi } from 'vitest';
import { sampleSession } from '../../../standins/samples/sampleSession.ts';
import type { Account } from '../../account/account.ts';
import { createAccounts } from '../../account/host/accounts.ts';
import type { SessionRecord } from '../../account/session.ts';
import { createAccountSwitch } from './accountSwitch.ts';

const lan = sampleSession();
const minh = sampleSession({ token: 'qvd_2', tenantSlug: 'minh-live' });

function desk(accountChanged: (account: Account | null) => Promise<void> | void) {
  const store = { session: null as SessionRecord | null, now: 0 };
  const room = { routes: [], accountChanged: vi.fn(accountChanged) };
  const reportFailure = vi.fn();
  const accounts = createAccountSwitch({
    accounts: createAccounts({ read: () => store.session }),
    rooms: [room],
    reportFailure,
    now: () => store.now,
  });
  const told = () => room.accountChanged.mock.calls.map(([account]) => account?.session.tenantSlug);
  return { store, room, accounts, reportFailure, told };
}

test('rooms hear of each change once, a new sign-in to the same account included', async () => {
  const { store, accounts, told } = desk(() => undefined);
  // Four sessions make three calls. Null is told because nothing has been followed yet, lan is a
  // change, a new tiktokUsername leaves the account the same, and a new token counts as a new
  // sign-in.
  for (const session of [null, lan, { ...lan, tiktokUsername: 'lan' }, { ...lan, token: 'new' }]) {
    store.session = session;
    await accounts.follow();
  }
  expect(told()).toEqual([undefined, 'lan-live', 'lan-live']);
});

test('whoever asks waits until the rooms serve the account of that moment', async () => {
  const log: string[] = [];
  const { store, accounts } = desk(async (account) => {
    // Delays the entry by a turn of the event loop, so a follow that did not wait for the room
    // would log 'first' too early.
    await new Promise(setImmediate);
    log.push(`${account?.session.tenantSlug}`);
  });
  store.session = lan;
  const first = accounts.follow().then(() => log.push('first'));
  store.session = minh;
  // The first follow waits for lan, then finds minh signed in and follows again. That is why
  // 'first' comes after 'minh-live'.
  await Promise.all([first, accounts.follow()]);
  expect(log).toEqual(['lan-live', 'minh-live', 'first']);
});

test('a room that fails to follow holds nobody up and tries again later', async () => {
  let broken = true;
  const { store, room, accounts, reportFailure } = desk(() => {
    if (broken) throw new Error('locked');
  });
  store.session = lan;
  await accounts.follow();
  expect(accounts.hasFollowed(room)).toBe(false);
  expect(reportFailure).toHaveBeenCalledOnce();

  broken = false;
  // The clock still stands at 0, and 0 - 0 is below the pause of 5000 ms, so the room is not
  // called again. At 5000 the pause is over.
  await accounts.follow();
  expect(room.accountChanged).toHaveBeenCalledOnce();
  store.now = 5_000;
  await accounts.follow();
  // follow does not await a retry, so the result has to be polled.
  await vi.waitFor(() => expect(accounts.hasFollowed(room)).toBe(true));
  expect(room.accountChanged).toHaveBeenCalledTimes(2);
});
