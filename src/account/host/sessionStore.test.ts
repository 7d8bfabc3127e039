import { randomUUID } from 'node:crypto';
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { sampleSession } from '../../../standins/samples/sampleSession.ts';
import { createFileSession, VOLATILE_SESSION_WARNING } from './sessionStore.ts';

const session = sampleSession({
  liveMode: 'vps',
  liveModeManual: true,
  tiktokUsername: 'lan.live',
});

/** Protected storage that turns the text around. */
function createStorage() {
  const storage = {
    available: true,
    encrypt(text: string): Uint8Array {
      // Only encrypting fails while storage is unavailable. Decrypting goes on working, so a test
      // can still see what the file holds.
      if (!storage.available) throw new Error('not available');
      return Buffer.from(text).reverse();
    },
    decrypt: vi.fn((bytes: Uint8Array) => Buffer.from(bytes).reverse().toString()),
  };
  return storage;
}

function openStore() {
  const file = join(mkdtempSync(join(tmpdir(), 'session-')), 'data', 'session.bin');
  const storage = createStorage();
  return { file, storage, store: createFileSession(file, storage) };
}

test('a session survives a restart, encrypted, and is decrypted once', () => {
  // The store looks at the file at most once in 1,000 ms, so the test moves the clock by hand.
  vi.useFakeTimers();
  const { file, storage, store } = openStore();
  store.write(session);
  expect(readFileSync(file, 'utf8')).not.toContain('qvd_1');

  const restarted = createFileSession(file, storage);
  expect(restarted.read()).toEqual(session);
  expect(restarted.read()).toEqual(session);
  expect(storage.decrypt).toHaveBeenCalledTimes(1);

  // Another store changes the file behind the back of `restarted`, which serves its copy until the
  // second is over.
  createFileSession(file, storage).write({ ...session, token: 'qvd_2' });
  vi.advanceTimersByTime(1_000);
  expect(restarted.read()?.token).toBe('qvd_2');
  rmSync(file);
  vi.advanceTimersByTime(1_000);
  expect(restarted.read()).toBeNull();
  vi.useRealTimers();
});

test.each([
  ['that has ended', { expire: '2020-01-01T00:00:00Z' }],
  ['without an end', { expire: '' }],
  ['with a password', { password: 'x' }],
  ['without a channel', { tenantSlug: undefined }],
])('a stored session %s reads as signed out', (_, changes) => {
  const { file, storage, store } = openStore();
  // This write also creates the `data` folder, which the plain write below needs. That one goes
  // past the store to plant the spoiled record.
  store.write(session);
  writeFileSync(file, storage.encrypt(JSON.stringify({ ...session, ...changes })));
  expect(createFileSession(file, storage).read()).toBeNull();
});

test('a session that ends while the desk runs reads as signed out', () => {
  const { store } = openStore();
  store.write({ ...session, expire: new Date(Date.now() + 60_000).toISOString() });
  expect(store.read()).not.toBeNull();
  // The clock now stands at or just after the session's end. The file hasn't changed: the end is
  // judged at each read, even when the copy serves.
  vi.useFakeTimers({ now: Date.now() + 60_000 });
  expect(store.read()).toBeNull();
  vi.useRealTimers();
});

test('without protected storage the session lives until the desk closes, and says so once', () => {
  const { file, storage, store } = openStore();
  // An earlier sign-in with another token is in the file. When the next one can't be stored, the
  // old file must go, or a restart would bring back the wrong account.
  store.write({ ...session, token: 'qvd_0' });
  storage.available = false;
  store.write({ ...session, warning: 'Chú ý.' });
  const warned = store.read();
  expect(warned?.warning).toBe(`Chú ý. ${VOLATILE_SESSION_WARNING}`);
  // Writing back what was read must not add the warning twice: `write` takes it out first and
  // appends it again only if storing fails.
  if (warned) store.write(warned);
  expect(store.read()).toEqual(warned);
  expect(createFileSession(file, storage).read()).toBeNull();

  storage.available = true;
  if (warned) store.write(warned);
  expect(createFileSession(file, storage).read()?.warning).toBe('Chú ý.');
});

test('a sign-in that is stored stays so, even when a later choice can not be', () => {
  const { file, storage, store } = openStore();
  store.write(session);
  storage.available = false;
  // The token is the same as in the file, so the failed write leaves the file alone and keeps the
  // new choice in memory, with no warning.
  store.write({ ...session, tiktokUsername: 'lan.moi' });
  expect(store.read()).toEqual({ ...session, tiktokUsername: 'lan.moi' });
  expect(createFileSession(file, storage).read()).toEqual(session);
});

test('a sign-out leaves nothing of a write that was cut off', () => {
  const { file, store } = openStore();
  store.write(session);
  // Named as an unfinished atomic write would be. It holds the whole session, so `clear` has to
  // remove it as well.
  cpSync(file, `${file}.tmp-${randomUUID()}`);
  store.clear();
  expect(readdirSync(dirname(file))).toEqual([]);
});

test('a signed-out account does not come back with a file that was locked', async () => {
  const { file, storage } = openStore();
  const fs = await vi.importActual<typeof import('node:fs')>('node:fs');
  let locked = true;
  // Makes the import below load the module again with the mocked `node:fs`; the
  // `createFileSession` imported at the top keeps the real one.
  vi.resetModules();
  vi.doMock('node:fs', () => ({
    ...fs,
    rmSync(...input: Parameters<typeof fs.rmSync>) {
      if (locked && input[0] === file) throw new Error('EBUSY');
      fs.rmSync(...input);
    },
    // Emptying the file fails too, so its content outlasts `clear`.
    truncateSync() {
      throw new Error('EBUSY');
    },
  }));
  const { createFileSession: createWithLock } = await import('./sessionStore.ts');
  vi.doUnmock('node:fs');

  const store = createWithLock(file, storage);
  store.write(session);
  store.clear();
  // This read tries the removal again and fails, yet the store answers null because it remembers
  // the sign-out. The next line shows that a restart now would still find the account.
  expect(store.read()).toBeNull();
  expect(createFileSession(file, storage).read()).toEqual(session);

  locked = false;
  // The last chance to remove the file in this run: `stop` tries once more because the earlier
  // attempts failed.
  store.stop();
  expect(createFileSession(file, storage).read()).toBeNull();
});
