import { createHash } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { readdir, readFile, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { fieldsOf, parseJson } from '../../lib/read.ts';
import type { UpdateReceipt } from './receipt.ts';

export type CleanupReason =
  | 'no-installed-receipt'
  | 'different-pending'
  | 'missing-baseline-blockmap'
  | 'hash-mismatch'
  | 'pending-busy'
  | 'blockmap-mismatch'
  | 'pending-changed'
  | 'installed-duplicate';

export interface CleanupOptions {
  /** The download cache of the update package. */
  readonly cacheDir: string;
  readonly currentVersion: string;
  readonly receipt: UpdateReceipt | null;
}

/**
 * Removes the installer of the version that is running, which an install leaves in the download
 * cache beside an equal copy. Touches neither a newer download nor an install that waits, nor the
 * pair of installer and blockmap from which later versions are downloaded in parts.
 */
export async function cleanupInstalledUpdate(
  options: CleanupOptions,
): Promise<{ readonly removedBytes: number; readonly reason: CleanupReason }> {
  const { cacheDir, currentVersion, receipt } = options;
  const kept = (reason: CleanupReason) => ({ removedBytes: 0, reason });
  const isInstalled = receipt?.phase === 'installed' || receipt?.phase === 'acknowledged';
  if (!isInstalled || receipt.version !== currentVersion) return kept('no-installed-receipt');

  const pending = join(cacheDir, 'pending');
  const name = `Quorvela-Desktop-Setup-${currentVersion}.exe`;
  const installer = join(pending, name);
  const info = join(pending, 'update-info.json');
  const blockmap = join(pending, 'current.blockmap');
  const baselineBlockmap = join(cacheDir, 'current.blockmap');

  const { fileName, sha512 } = await readInfo(info);
  if (fileName !== name || typeof sha512 !== 'string') return kept('different-pending');
  if (!(await sizeOf(baselineBlockmap))) return kept('missing-baseline-blockmap');

  const baseline = join(cacheDir, 'installer.exe');
  if ((await hashOf(baseline)) !== sha512 || (await hashOf(installer)) !== sha512) {
    return kept('hash-mismatch');
  }

  const files = await readdir(pending);
  const known = [name, 'update-info.json', 'current.blockmap'];
  if (files.some((file) => !known.includes(file))) return kept('pending-busy');
  if (
    files.includes('current.blockmap') &&
    (await hashOf(blockmap)) !== (await hashOf(baselineBlockmap))
  ) {
    return kept('blockmap-mismatch');
  }
  if ((await readInfo(info)).sha512 !== sha512) return kept('pending-changed');

  const removedBytes = await sizeOf(installer);
  await rm(installer);
  await rm(info);
  await rm(blockmap, { force: true });
  return { removedBytes, reason: 'installed-duplicate' };
}

async function readInfo(file: string) {
  return fieldsOf(parseJson(await readFile(file, 'utf8').catch(() => '')));
}

/** 0 when there is no such file. */
async function sizeOf(file: string): Promise<number> {
  return (await stat(file).catch(() => null))?.size ?? 0;
}

/** As the feed writes it; null when the file can't be read. */
async function hashOf(file: string): Promise<string | null> {
  const hash = createHash('sha512');
  try {
    for await (const chunk of createReadStream(file)) hash.update(chunk);
  } catch {
    return null;
  }
  return hash.digest('base64');
}
