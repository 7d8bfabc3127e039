import { writeFileAtomicSync } from '../../lib/host/atomicFile.ts';
import { readJsonFile } from '../../lib/host/jsonFile.ts';
import type { Fields } from '../../lib/read.ts';

const PHASES = ['ready', 'installing', 'installed', 'acknowledged'] as const;
export type ReceiptPhase = (typeof PHASES)[number];

const VERSION = /^\d+\.\d+\.\d+(-[A-Za-z0-9.-]+)?$/;

/** How far an update has come, across restarts. Names neither a key nor an installer. */
export interface UpdateReceipt {
  readonly schema: 1;
  readonly version: string;
  /**
   * Downloaded, its install begun, running and not yet told, running and told. The version is the
   * one that the phase speaks of.
   */
  readonly phase: ReceiptPhase;
  readonly at: string;
}

export interface UpdateStateStore {
  load(): UpdateReceipt | null;
  /** Fails when the file can't be written. */
  save(receipt: Pick<UpdateReceipt, 'version' | 'phase'>): UpdateReceipt;
}

export function createUpdateStateStore(file: string): UpdateStateStore {
  return {
    load: () => readReceipt(readJsonFile(file)),
    save({ version, phase }) {
      const receipt: UpdateReceipt = { schema: 1, version, phase, at: new Date().toISOString() };
      writeFileAtomicSync(file, JSON.stringify(receipt));
      return receipt;
    },
  };
}

function readReceipt({ schema, version, phase, at }: Fields): UpdateReceipt | null {
  const known = PHASES.find((name) => name === phase);
  if (schema !== 1 || !known || typeof version !== 'string' || !VERSION.test(version)) return null;
  return { schema, version, phase: known, at: String(at) };
}
