import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import type { SecondStartAnswer } from '../shell.ts';

/**
 * Takes the one place that a data folder has for a running desk. When it is taken, whoever holds it
 * hears of the second start and the answer is false. A desk that is leaving is waited for.
 */
export async function claimInstance(
  dataFolder: string,
  onSecondStart: () => SecondStartAnswer,
): Promise<boolean> {
  const place = placeOf(dataFolder);
  while (!(await listen(place, onSecondStart))) {
    const answer = await knock(place);
    if (answer === 'here') return false;
    // Left behind by a desk that was killed.
    if (answer === 'nobody' && process.platform === 'darwin') rmSync(place, { force: true });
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
async function listen(place: string, onVisit: () => SecondStartAnswer): Promise<boolean> {
  const server = createServer((visitor) => {
    visitor.on('error', () => {}).resume(); // It may have gone meanwhile.
    const answer = onVisit();
    if (answer === 'here') visitor.end(answer);
    // The connection ends with this process, and the visitor's wait with it.
    else visitor.write(answer);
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

/** What the desk in that place says. One that is leaving has gone when this ends. */
async function knock(place: string): Promise<SecondStartAnswer | 'nobody'> {
  try {
    const answer = await text(connect(place));
    return answer === 'here' || answer === 'leaving' ? answer : 'nobody';
  } catch {
    return 'nobody';
  }
}
