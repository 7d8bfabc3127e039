/*
 * Starts the desk as a child process and waits until it prints its launch address. The origin of
 * that address becomes the base for requests, and its launch value becomes the cookie `ask` sends
 * with each of them. If the process ends before an address appears, starting fails with the output
 * so far.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { join } from 'node:path';
import { type Fields, fieldsOf } from '../../src/lib/read.ts';

/** The desk as the user starts it, in a process of its own. Its window runs unseen. */
export interface DeskProcess {
  readonly child: ChildProcess;
  readonly url: string;
  /** A request as the desk's window sends it. */
  ask(path: string, body?: unknown): Promise<Fields>;
  /** The exit code, once it has ended. */
  readonly ended: Promise<number | null>;
}

export async function startDeskProcess(
  data: string,
  environment: Readonly<Record<string, string>>,
  program = 'src/main.ts',
): Promise<DeskProcess> {
  // Both display variables are taken out of what the child inherits; `environment` is spread later
  // and wins over inherited values.
  const { DISPLAY: _, WAYLAND_DISPLAY: __, ...inherited } = process.env;
  const root = join(import.meta.dirname, '../..');
  const child = spawn(process.execPath, [program, `--user-data-dir=${data}`], {
    cwd: root,
    env: { ...inherited, ...environment },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  // Listens right after the spawn, so an early exit is noticed too.
  const ended = new Promise<number | null>((resolve) => child.once('exit', resolve));

  const launchUrl = await new Promise<URL>((resolve, reject) => {
    let output = '';
    child.stdout.on('data', (chunk: Buffer) => {
      // Output may arrive in pieces, so the search runs over everything received so far.
      output += chunk;
      const [address] = /http:\S+\?launch=\w+/.exec(output) ?? [];
      if (address) resolve(new URL(address));
    });
    // Once the address has resolved the promise, this rejection has no effect.
    ended.then(() => reject(new Error(`The desk has ended:\n${output}`)));
  });
  const url = launchUrl.origin;
  const cookie = `qvl_desktop=${launchUrl.searchParams.get('launch')}`;

  return {
    child,
    url,
    ended,
    async ask(path, body) {
      // Only `undefined` makes it a GET; `null` is posted as JSON.
      const sent = body === undefined ? {} : { method: 'POST', body: JSON.stringify(body) };
      const answer = await fetch(url + path, { ...sent, headers: { cookie, origin: url } });
      return fieldsOf(await answer.json());
    },
  };
}
