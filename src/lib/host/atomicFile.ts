import { randomUUID } from 'node:crypto';
import { mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { mkdir, rename, rm, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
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
    removeQuietly(temporary);
  }
}

function removeQuietly(file: string): void {
  try {
    rmSync(file, { force: true });
  } catch {
    // It stays behind, and harms nobody.
  }
}
