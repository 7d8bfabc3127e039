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
  // Named by a hash, since the system keeps the names of sockets short.
  const id = createHash('sha256').update(dataFolder).digest('hex').slice(0, 16);
  const name = `quorvela-desk-${id}`;
  const place = process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), name);

  if (await knock(place)) return false;
  if (process.platform !== 'win32') {
    rmSync(place, { force: true }); // Left behind by a desk that was killed.
    process.once('exit', () => rmSync(place, { force: true }));
  }
  const server = createServer((visitor) => {
    visitor.destroy();
    onSecondStart();
  });
  server.listen(place);
  await once(server, 'listening');
  return true;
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
