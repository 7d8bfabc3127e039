import { copyFile } from 'node:fs/promises';
import { writeFileAtomic } from '../../../lib/host/atomicFile.ts';

export interface StateFileOptions {
  readonly file: string;
  /** The state as it stands by then. */
  readonly print: () => string;
  /** The file holds what could not be read: before it is written, a copy of it is set aside. */
  readonly isDamaged: boolean;
  readonly reportFailure: (failure: unknown) => void;
}

export interface StateFile {
  /** Ends when all that has changed so far is written, or can't be: it stays in memory and is written with the next change. */
  save(): Promise<void>;
  /** For what changes many times a second. */
  saveSoon(): void;
  /** Writes what is still due. */
  stop(): Promise<void>;
}

const GATHER_MS = 1_000;

/** Keeps a state on the disk. Nothing of it holds up the event loop. */
export function createStateFile(options: StateFileOptions): StateFile {
  const { file, print, reportFailure } = options;
  let { isDamaged } = options;
  let isBehind = false;
  let last: Promise<void> = Promise.resolve();
  let next: Promise<void> | undefined;
  let timer: NodeJS.Timeout | undefined;

  async function write(): Promise<void> {
    next = undefined;
    try {
      if (isDamaged) await copyFile(file, file.replace(/(\.\w+)$/, `-damaged-${Date.now()}$1`));
      isDamaged = false;
      await writeFileAtomic(file, print());
      isBehind = false;
    } catch (failure) {
      if (!isBehind) reportFailure(failure);
      isBehind = true;
    }
  }

  /** Whoever comes while a write is under way shares the one after it. */
  function save(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    if (!next) {
      next = last.then(write);
      last = next;
    }
    return next;
  }

  return {
    save,
    saveSoon() {
      timer ??= setTimeout(save, GATHER_MS).unref();
    },
    stop: () => (timer || isBehind ? save() : last),
  };
}
