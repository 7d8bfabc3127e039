/*
 * Races three claims on one data folder within a single process, against the system's real sockets
 * or pipes.
 */
import { expect, test, vi } from 'vitest';
import { claimInstance } from './instanceLock.ts';

test('of desks that start at the same moment one runs, and hears of the others', async () => {
  // The process id keeps test runs that overlap out of each other's place.
  const folder = `folder-of-${process.pid}`;
  const secondStart = vi.fn(() => 'here' as const);
  const claims = [1, 2, 3].map(() => claimInstance(folder, secondStart));
  expect((await Promise.all(claims)).sort()).toEqual([false, false, true]);
  await vi.waitFor(() => expect(secondStart).toHaveBeenCalledTimes(2));
});
