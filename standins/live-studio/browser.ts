/*
 * Starts a headless Chromium on a profile of its own and steers it through the HTTP endpoints of
 * its debugging port. The start returns once that port answers, and fails if the process ends
 * first. After that, pages are opened, closed and listed by single requests, while `kill` works on
 * the process itself and `ended` settles when it is gone.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pause } from '../../src/lib/pause.ts';
import { type Fields, fieldsOf, listOf, textOf } from '../../src/lib/read.ts';
import { findBrowser } from '../../src/shell/host/browserProgram.ts';

/** The Chromium in which LIVE Studio's windows run, unseen. */
export interface StudioBrowser {
  readonly pid: number;
  /**
   * Rejects when the program could not be spawned.
   */
  readonly ended: Promise<void>;
  /** Opens a page, and gives its id. */
  open(url: string): Promise<string>;
  closePage(id: string): Promise<void>;
  /** With their titles. */
  pages(): Promise<readonly Fields[]>;
  kill(): void;
}

export async function startStudioBrowser(port: number, first: string): Promise<StudioBrowser> {
  const profile = mkdtempSync(join(tmpdir(), 'live-studio-'));
  // Chromium won't run as root with its sandbox, hence the extra switch for user 0. Outside
  // Windows `detached` makes the child the leader of a process group, which `kill` relies on.
  const child: ChildProcess = spawn(
    findBrowser(),
    [
      '--headless',
      '--remote-debugging-address=127.0.0.1',
      `--remote-debugging-port=${port}`,
      `--user-data-dir=${profile}`,
      '--no-first-run',
      '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1',
      ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
      first,
    ],
    { stdio: 'ignore', detached: process.platform !== 'win32' },
  );
  // The profile can go only after the exit, since the browser writes to it until then.
  const ended = new Promise<void>((done, failed) => {
    child.once('error', failed);
    child.once('exit', () => {
      rmSync(profile, { recursive: true, force: true, maxRetries: 5 });
      done();
    });
  });
  const ask = (path: string, method = 'GET') =>
    fetch(`http://127.0.0.1:${port}/json/${path}`, { method });

  const isUp = async () => {
    while (!(await ask('version').catch(() => undefined))) await pause(50);
  };
  // Without the race, a browser that dies early would leave the polling to wait for good.
  await Promise.race([isUp(), ended]);
  if (child.pid === undefined || child.exitCode !== null) throw new Error('Chromium has ended.');
  const { pid } = child;

  return {
    pid,
    ended,
    async open(url) {
      // Chromium takes the whole query as the address, so it is encoded as one piece.
      const answer = await ask(`new?${encodeURIComponent(url)}`, 'PUT');
      return textOf(fieldsOf(await answer.json()).id);
    },
    async closePage(id) {
      await ask(`close/${id}`);
    },
    pages: async () => listOf(await (await ask('list')).json()).map(fieldsOf),
    kill() {
      // With its children, where they are a group of their own.
      if (process.platform === 'win32') child.kill();
      else if (child.exitCode === null) process.kill(-pid, 'SIGKILL');
    },
  };
}
