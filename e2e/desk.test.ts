/*
 * Starts the built desk as a process of its own. Both starts are given the same data folder, and
 * the second has to end while the first is running.
 */
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { startDeskProcess } from '../standins/desk/deskProcess.ts';

const data = mkdtempSync(join(tmpdir(), 'desk-'));

// Elsewhere the desk always has a display, and opens a window on it.
test.runIf(process.platform === 'linux')(
  'the packaged desk starts once for each user and quits in order',
  async () => {
    const start = () => startDeskProcess(data, {}, 'dist/host/main.js');
    const desk = await start();
    expect(await desk.ask('/local/state')).toMatchObject({ loggedIn: false });
    await expect(start()).rejects.toThrow('The desk has ended');

    desk.child.kill('SIGTERM');
    // A process that the signal itself had killed would have no exit code, so 0 means an orderly
    // end.
    expect(await desk.ended).toBe(0);
  },
);
