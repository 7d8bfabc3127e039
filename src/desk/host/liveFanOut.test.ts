/*
 * Sends a gift through the fan-out and the account switch to three rooms: one breaks on the event,
 * one fails to change accounts, and one listens. The listener must get the event in spite of the
 * other two.
 */
import { expect, test, vi } from 'vitest';
import { sampleEvent } from '../../../standins/samples/sampleEvent.ts';
import { sampleSession } from '../../../standins/samples/sampleSession.ts';
import { createAccounts } from '../../account/host/accounts.ts';
import type { Room } from '../../server/host/room.ts';
import { createAccountSwitch } from './accountSwitch.ts';
import { createLiveFanOut } from './liveFanOut.ts';

test('an event reaches the rooms of its own account, whatever becomes of one of them', async () => {
  const session = sampleSession();
  const accounts = createAccounts({ read: () => session });
  const reportFailure = vi.fn();
  const listener = { routes: [], liveEvent: vi.fn() };
  const rooms: readonly Room[] = [
    {
      routes: [],
      liveEvent() {
        // Thrown at once, not as a rejected promise, so the fan-out has to catch this kind too.
        throw new Error('broken');
      },
    },
    {
      routes: [],
      accountChanged() {
        throw new Error('still with the account before');
      },
      // Must not be reached: this room never arrived at the account that the event belongs to.
      liveEvent: () => expect.unreachable(),
    },
    listener,
  ];
  const accountSwitch = createAccountSwitch({ accounts, rooms, reportFailure });
  const live = createLiveFanOut({ rooms, accounts, accountSwitch, reportFailure });
  const event = sampleEvent('gift');
  const meta = { username: 'lan.live', source: 'live_connector' } as const;

  await live.event(event, { ...meta, tenantSlug: 'minh-live' });
  expect(listener.liveEvent).not.toHaveBeenCalled();
  await live.event(event, { ...meta, tenantSlug: session.tenantSlug });
  expect(listener.liveEvent).toHaveBeenCalledExactlyOnceWith(event, accounts.current());
  // One report for the broken liveEvent and one for the failed accountChanged.
  expect(reportFailure).toHaveBeenCalledTimes(2);
});
