/*
 * Runs the startup manager against a list of login entries held in memory. The tests cover which
 * entries count as on, what follows when a write has no effect, when an update turns the entry on,
 * and what is left without a list.
 */
import { expect, test } from 'vitest';
import type { LoginEntries, LoginEntry } from '../../../shell/shell.ts';
import { createStartupManager } from './startupManager.ts';

const executable = 'C:\\Users\\Lan Anh\\Quorvela\\Quorvela Desktop.exe';

/** The system's list; `obeys` is false when a policy keeps it from changing. */
function startWith(first: readonly LoginEntry[], obeys = true) {
  let entries = first;
  const loginEntries: LoginEntries = {
    read: () => ({ entries, startsAtLogin: false }),
    write({ name, executable: path, enabled }) {
      // The path is stored in lower case, so the check after a write succeeds only if the
      // comparison ignores case.
      if (obeys) entries = [{ name, path: path.toLowerCase(), scope: 'user', enabled }];
    },
  };
  return createStartupManager({ loginEntries, executable });
}

/**
 * Written with quotes and forward slashes, unlike the executable above: get() has to normalise
 * both before they match.
 */
const own: LoginEntry = {
  name: 'Quorvela Desktop',
  path: `"${executable.replaceAll('\\', '/')}"`,
  scope: 'user',
  enabled: true,
};

// Each refused row differs from the own entry in one field, so a failing row points at the
// condition that broke.
test.each([
  ['the own entry', own, true],
  ['one that the user switched off', { ...own, enabled: false }, false],
  ['one for every user', { ...own, scope: 'machine' }, false],
  ['one of another copy', { ...own, path: 'D:\\Quorvela Desktop.exe' }, false],
])('%s counts as started with Windows: %#', (_, entry, on) => {
  expect(startWith([entry]).get()).toBe(on);
});

test('a change that the system did not take is a failure', () => {
  const manager = startWith([]);
  manager.set(true);
  expect(manager.get()).toBe(true);
  // The list stays empty, so reading it back gives false where true was asked for.
  expect(() => startWith([], false).set(true)).toThrow('Windows chưa áp dụng');
});

test('an update turns the entry on, an ordinary start leaves it off', () => {
  expect(startWith([]).repairAfterUpdate(false)).toBe(false);
  expect(startWith([]).repairAfterUpdate(true)).toBe(true);
  expect(startWith([own]).repairAfterUpdate(false)).toBe(true);
});

test('outside the installed build there is no entry', () => {
  const manager = createStartupManager({ loginEntries: null });
  expect(manager.get()).toBe(false);
  expect(manager.repairAfterUpdate(true)).toBe(false);
  expect(() => manager.set(true)).toThrow('Chỉ bộ cài Quorvela');
});
