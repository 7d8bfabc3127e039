/*
 * Checks which stored texts serve as the machine's id and which are replaced, with a fresh
 * temporary folder for each case.
 */
import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { loadDeviceId } from './deviceId.ts';

function fileWith(text?: string): string {
  const file = join(mkdtempSync(join(tmpdir(), 'device-')), 'device-id');
  if (text !== undefined) writeFileSync(file, text);
  return file;
}

test('a valid id is kept, without the blanks around it', () => {
  // The trimmed id has 16 characters, the fewest that `DEVICE` accepts; the first row below has
  // 15.
  expect(loadDeviceId(fileWith('  Abc_DEF-12345678\n'))).toBe('Abc_DEF-12345678');
});

test.each([
  ['too short', 'Abc_DEF-1234567'],
  ['with a dot', 'Abc.DEF-12345678'],
  ['missing', undefined],
])('an id that is %s gives way to a new one, for good', (_, stored) => {
  const file = fileWith(stored);
  const id = loadDeviceId(file);
  expect(id).toMatch(/^[0-9a-f]{32}$/);
  // The second load returns the same id only if the first one wrote it to the file.
  expect(loadDeviceId(file)).toBe(id);
});
