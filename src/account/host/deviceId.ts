import { randomBytes } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { writeFileAtomicSync } from '../../lib/host/atomicFile.ts';

/** What the service accepts in `X-Quorvela-Device`. */
export const DEVICE = /^[A-Za-z0-9_-]{16,64}$/;

/** The id of this machine, made on the first start and kept for good. */
export function loadDeviceId(file: string): string {
  const stored = readText(file).trim();
  if (DEVICE.test(stored)) return stored;

  const id = randomBytes(16).toString('hex');
  writeFileAtomicSync(file, id);
  return id;
}

function readText(file: string): string {
  try {
    return readFileSync(file, 'utf8');
  } catch {
    return '';
  }
}
