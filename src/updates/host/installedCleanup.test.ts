/*
 * Checks that cleanupInstalledUpdate deletes the pending installer when its conditions hold and
 * keeps everything when one fails. fillCache lays out a real cache folder that meets them, and a
 * case then changes one file or the receipt. A kept cache is shown by the unchanged file listing
 * and the reason returned.
 */
import { createHash } from 'node:crypto';
import { mkdirSync, mkdtempSync, readdirSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { cleanupInstalledUpdate } from './installedCleanup.ts';
import type { UpdateReceipt } from './receipt.ts';

const installer = 'Quorvela-Desktop-Setup-2.5.7.exe';
/**
 * Base64 of the SHA-512, the form in which the cleanup compares the hash in update-info.json with
 * both installers.
 */
const sha512 = createHash('sha512').update('program').digest('base64');
const receipt: UpdateReceipt = { schema: 1, version: '2.5.7', phase: 'installed', at: '' };

/** The cache after an install of 2.5.7; a file's text may differ, null leaves it out. */
const files = {
  'installer.exe': 'program',
  'current.blockmap': 'blocks',
  [`pending/${installer}`]: 'program',
  'pending/current.blockmap': 'blocks',
  'pending/update-info.json': JSON.stringify({ fileName: installer, sha512 }),
};

let cacheDir = '';
function fillCache(changes: Record<string, string | null> = {}): string {
  cacheDir = mkdtempSync(join(tmpdir(), 'cache-'));
  mkdirSync(join(cacheDir, 'pending'));
  for (const [name, text] of Object.entries({ ...files, ...changes })) {
    if (text !== null) writeFileSync(join(cacheDir, name), text);
  }
  return cacheDir;
}

test('the second copy of the installed version goes, its baseline stays', async () => {
  const result = await cleanupInstalledUpdate({
    cacheDir: fillCache(),
    currentVersion: '2.5.7',
    receipt,
  });
  // The 7 bytes are the text 'program' in the pending installer; the other two removed files are
  // not counted.
  expect(result).toEqual({ removedBytes: 7, reason: 'installed-duplicate' });
  expect(readdirSync(cacheDir, { recursive: true }).sort()).toEqual([
    'current.blockmap',
    'installer.exe',
    'pending',
  ]);
});

// The cases follow the order of the checks, and each passes the ones before its own. An empty
// baseline blockmap has size 0 and counts as missing, just as an absent file would.
test.each([
  ['no-installed-receipt', {}, { ...receipt, phase: 'installing' as const }],
  ['no-installed-receipt', {}, { ...receipt, version: '2.5.6' }],
  ['different-pending', { 'pending/update-info.json': '{"fileName":"Setup-2.6.0.exe"}' }, receipt],
  ['missing-baseline-blockmap', { 'current.blockmap': '' }, receipt],
  ['hash-mismatch', { 'installer.exe': 'older program' }, receipt],
  ['pending-busy', { 'pending/temp-Setup-2.6.0.exe': 'half' }, receipt],
  ['blockmap-mismatch', { 'pending/current.blockmap': 'others' }, receipt],
])('%s: nothing is removed', async (reason, changes, found) => {
  fillCache(changes);
  const before = readdirSync(cacheDir, { recursive: true });
  const result = await cleanupInstalledUpdate({
    cacheDir,
    currentVersion: '2.5.7',
    receipt: found,
  });
  expect(result).toEqual({ removedBytes: 0, reason });
  expect(readdirSync(cacheDir, { recursive: true })).toEqual(before);
});
