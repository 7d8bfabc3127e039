import { randomUUID } from 'node:crypto';
import { mkdirSync, readdirSync, renameSync, rmSync, truncateSync, writeFileSync } from 'node:fs';
import { mkdir, rename, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';

/** Windows refuses a rename while a virus scanner or another reader holds the file, usually for a moment. */
const PASSING_ERRORS = ['EACCES', 'EPERM', 'EBUSY', 'EEXIST'];
const RETRY_WAITS_MS = [15, 35, 75];

/** How long to wait before the next attempt. Gives the error back when there is none left. */
function waitAfter(error: unknown, attempt: number): number {
  const waitMs = RETRY_WAITS_MS[attempt];
  const passing =
    error instanceof Error && 'code' in error && PASSING_ERRORS.includes(String(error.code));
  if (!passing || waitMs === undefined) throw error;
  return waitMs;
}

export async function renameWithRetry(
  source: string,
  target: string,
  attemptRename = rename,
): Promise<void> {
  for (let attempt = 0; ; attempt++) {
    try {
      await attemptRename(source, target);
      return;
    } catch (error) {
      await wait(waitAfter(error, attempt));
    }
  }
}

/** Holds up the whole host for up to 125 ms when the file is busy. */
export function renameWithRetrySync(
  source: string,
  target: string,
  attemptRename = renameSync,
): void {
  for (let attempt = 0; ; attempt++) {
    try {
      attemptRename(source, target);
      return;
    } catch (error) {
      const sleeper = new Int32Array(new SharedArrayBuffer(4));
      Atomics.wait(sleeper, 0, 0, waitAfter(error, attempt));
    }
  }
}

const temporaryName = (target: string) => `${target}.tmp-${randomUUID()}`;
const TEMPORARY = /\.tmp-[0-9a-f-]{36}$/;

/** Writes a file whole or not at all: readers find the old bytes or the new ones, after a power cut too. */
export async function writeFileAtomic(target: string, bytes: string | Uint8Array): Promise<void> {
  const temporary = temporaryName(target);
  await mkdir(dirname(target), { recursive: true });
  try {
    await writeFile(temporary, bytes, { flush: true });
    await renameWithRetry(temporary, target);
  } finally {
    await rm(temporary, { force: true }).catch(() => undefined);
  }
}

/** The same within one step of the event loop, for small files whose change must be complete at once. */
export function writeFileAtomicSync(target: string, bytes: string | Uint8Array): void {
  const temporary = temporaryName(target);
  mkdirSync(dirname(target), { recursive: true });
  try {
    writeFileSync(temporary, bytes, { flush: true });
    renameWithRetrySync(temporary, target);
  } finally {
    removeFile(temporary);
  }
}

/** Answers whether the file is gone. One that somebody holds can often still be emptied. */
export function removeFile(file: string): boolean {
  try {
    rmSync(file, { force: true });
    return true;
  } catch {
    try {
      truncateSync(file);
    } catch {
      // It stays as it is.
    }
    return false;
  }
}

/**
 * Removes what a crash in the middle of a write has left in a folder: those writes to one file when it is named, else
 * all of them. For when nothing is being written there.
 */
export function removeUnfinishedWrites(folder: string, name = ''): void {
  let files: readonly string[] = [];
  try {
    files = readdirSync(folder);
  } catch {
    // There is no folder yet.
  }
  for (const file of files) {
    if (file.startsWith(name) && TEMPORARY.test(file)) removeFile(join(folder, file));
  }
}
