import { mkdirSync, mkdtempSync, readdirSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import {
  renameWithRetry,
  renameWithRetrySync,
  writeFileAtomic,
  writeFileAtomicSync,
} from './atomicFile.ts';

const folder = () => mkdtempSync(join(tmpdir(), 'atomic-'));

function failing(code: string, times: number) {
  const attempt = vi.fn();
  for (let i = 0; i < times; i++) {
    attempt.mockImplementationOnce(() => {
      throw Object.assign(new Error(code), { code });
    });
  }
  return attempt;
}

test.each([
  ['waiting', writeFileAtomic],
  ['at once', writeFileAtomicSync],
])('%s: the file is replaced, or left alone without a trace', async (_, write) => {
  const place = folder();
  await write(join(place, 'new', 'file'), 'one');
  await write(join(place, 'new', 'file'), Buffer.from('two'));
  expect(readFileSync(join(place, 'new', 'file'), 'utf8')).toBe('two');

  mkdirSync(join(place, 'occupied', 'x'), { recursive: true });
  await expect(async () => write(join(place, 'occupied'), 'x')).rejects.toThrow();
  expect(readdirSync(place)).toEqual(['new', 'occupied']);
  expect(readdirSync(join(place, 'new'))).toEqual(['file']);
});

test.each([
  ['EBUSY', 3, 4, true],
  ['EBUSY', 4, 4, false],
  ['ENOENT', 1, 1, false],
])('a rename that fails with %s %i times is tried %i times', async (...row) => {
  const [code, failures, attempts, succeeds] = row;
  const [waiting, blocking] = [failing(code, failures), failing(code, failures)];
  const outcomes = await Promise.allSettled([
    renameWithRetry('a', 'b', waiting),
    (async () => renameWithRetrySync('a', 'b', blocking))(),
  ]);
  expect(outcomes.map(({ status }) => status === 'fulfilled')).toEqual([succeeds, succeeds]);
  expect([waiting, blocking].map((attempt) => attempt.mock.calls.length)).toEqual([
    attempts,
    attempts,
  ]);
});
