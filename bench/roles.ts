import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { monitorEventLoopDelay } from 'node:perf_hooks';

export type Roles = Readonly<Record<string, (input: never) => Promise<unknown>>>;

export interface Delay {
  readonly p99: number;
  readonly max: number;
}

/**
 * Lets a benchmark's file play one of its roles when it was started for that. Each role has a process of
 * its own, so that only the one under test is measured.
 */
export async function playRole(roles: Roles): Promise<boolean> {
  const [, , role = '', input = '{}'] = process.argv;
  const play = roles[role];
  if (!play) return false;
  process.send?.((await play(JSON.parse(input) as never)) ?? null);
  return true;
}

export async function startRole<T>(
  file: string,
  role: string,
  input: unknown = {},
): Promise<{ readonly child: ChildProcess; readonly answer: T }> {
  const child = fork(file, [role, JSON.stringify(input)]);
  const [answer]: T[] = await once(child, 'message');
  if (answer === undefined) throw new Error(`"${role}" did not start`);
  return { child, answer };
}

/** Answers every message with the worst delays of the event loop since the last one, in milliseconds. */
export function watchLoop(): void {
  const delay = monitorEventLoopDelay({ resolution: 1 });
  delay.enable();
  process.on('message', () => {
    process.send?.({ p99: delay.percentile(99) / 1e6, max: delay.max / 1e6 });
    delay.reset();
  });
}

export async function readLoop(child: ChildProcess): Promise<Delay> {
  child.send('read');
  const [delay]: Delay[] = await once(child, 'message');
  return delay ?? { p99: Number.NaN, max: Number.NaN };
}
