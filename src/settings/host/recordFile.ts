import { writeFileAtomic, writeFileAtomicSync } from '../../lib/host/atomicFile.ts';
import { pause } from '../../lib/pause.ts';

const RETRY_MS = 5_000;

/** The file of a record that holds in memory in any case. */
export interface RecordFile {
  write(record: object): void;
  /** The latest record is not on the disk: it is full, or the file is locked. It gets there when that has passed. */
  isBehind(): boolean;
  /** Tries once more. */
  stop(): void;
}

export function createRecordFile(
  file: string,
  reportFailure: (failure: unknown) => void,
): RecordFile {
  let latest: object = {};
  let isBehind = false;
  let catchingUp = false;

  const print = () => JSON.stringify(latest, null, 2);

  function write(record: object): void {
    latest = record;
    try {
      writeFileAtomicSync(file, print());
      isBehind = false;
    } catch (failure) {
      if (!isBehind) reportFailure(failure);
      isBehind = true;
      if (!catchingUp) void catchUp();
    }
  }

  async function catchUp(): Promise<void> {
    catchingUp = true;
    while (isBehind) {
      await pause(RETRY_MS);
      const record = latest;
      const written = await writeFileAtomic(file, print()).then(
        () => true,
        () => false,
      );
      // A newer one may have reached the disk first, and lies under this one now.
      isBehind = !written || record !== latest;
    }
    catchingUp = false;
  }

  return {
    write,
    isBehind: () => isBehind,
    stop() {
      if (isBehind) write(latest);
    },
  };
}
