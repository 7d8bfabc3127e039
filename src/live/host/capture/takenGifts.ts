import { readFileSync } from 'node:fs';
import { appendFile } from 'node:fs/promises';
import { writeFileAtomic } from '../../../lib/host/atomicFile.ts';
import { createQueue } from '../../../lib/queue.ts';
import { listOf, numberOf, parseJson, textOf } from '../../../lib/read.ts';
import type { GiftCount } from './streamerBuffer.ts';

/**
 * The last gifts that the service has taken. A desk that is started again in the middle of a LIVE gets the
 * latest ones from the room once more, and must tell them from those that still waited.
 */
export interface TakenGifts {
  of(channel: string): readonly GiftCount[];
  add(channel: string, gifts: readonly GiftCount[]): void;
  /** When everything is written. */
  written(): Promise<void>;
}

const KEPT = 2_000;

/**
 * Each gift is a line at the end of the file, so that little is written and a crash costs nothing. Now and
 * then the file is written anew with the last ones.
 */
export function createTakenGifts(file: string): TakenGifts {
  const inTurn = createQueue();
  let known: string[] | undefined;
  /** The lines at the end of `known` that the file lacks; all of them when it can't be continued. */
  let missing = 0;

  function lines(): string[] {
    if (known) return known;
    const text = readText(file);
    known = text.split('\n').filter(Boolean);
    // A line that was cut off would take the next one with it.
    missing = text === '' || text.endsWith('\n') ? 0 : known.length;
    return known;
  }

  async function write(): Promise<void> {
    const all = lines();
    if (missing === 0) return;
    const isContinued = missing < all.length && all.length <= 2 * KEPT;
    if (!isContinued) all.splice(0, all.length - KEPT);
    const added = isContinued ? all.slice(-missing) : all;
    const text = `${added.join('\n')}\n`;
    missing = 0;
    try {
      await (isContinued ? appendFile(file, text) : writeFileAtomic(file, text));
    } catch {
      // How much of it arrived is unknown: the next gift writes them all.
      missing = all.length;
    }
  }

  return {
    of: (channel) =>
      lines().flatMap((line) => {
        const [owner, gift, total] = listOf(parseJson(line));
        return owner === channel ? { gift: textOf(gift), total: numberOf(total) || 0 } : [];
      }),
    add(channel, gifts) {
      const added = gifts.map(({ gift, total }) => JSON.stringify([channel, gift, total]));
      lines().push(...added);
      missing += added.length;
      void inTurn(write);
    },
    written: () => inTurn(write),
  };
}

function readText(file: string): string {
  try {
    return readFileSync(file, 'utf8');
  } catch {
    return '';
  }
}
