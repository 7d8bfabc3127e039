import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/**
 * Takes the one place that a data folder has for a running desk. When it is taken, whoever holds it
 * hears of the second start and the answer is false.
 */
export async function claimInstance(
  dataFolder: string,
  onSecondStart: () => void,
): Promise<boolean> {
  const place = placeOf(dataFolder);
  while (!(await listen(place, onSecondStart))) {
    if (await knock(place)) return false;
    // Left behind by a desk that was killed.
    if (process.platform === 'darwin') rmSync(place, { force: true });
  }
  return true;
}

/** Named by a hash, since the system keeps these names short. Only macOS lacks names that end with their process. */
function placeOf(dataFolder: string): string {
  const id = createHash('sha256').update(dataFolder).digest('hex').slice(0, 16);
  const name = `quorvela-desk-${id}`;
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}`;
  return process.platform === 'darwin' ? join(tmpdir(), name) : `\0${name}`;
}

/** Whether the place was free. Of two that ask at once, the system lets one in. */
async function listen(place: string, onVisit: () => void): Promise<boolean> {
  const server = createServer((visitor) => {
    visitor.destroy();
    onVisit();
  });
  server.listen(place);
  try {
    await once(server, 'listening');
    return true;
  } catch (error) {
    if (error instanceof Error && 'code' in error && error.code === 'EADDRINUSE') return false;
    throw error;
  }
}

async function knock(place: string): Promise<boolean> {
  const visitor = connect(place);
  try {
    await once(visitor, 'connect');
    return true;
  } catch {
    return false;
  } finally {
    visitor.destroy();
  }
}
