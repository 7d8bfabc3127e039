import { type ChildProcess, fork } from 'node:child_process';
import { monitorEventLoopDelay } from 'node:perf_hooks';
import ownTemporaryFolder from '../scripts/temporaryFolder.ts';
import type { Figures, Turn } from './compare.ts';

export type Roles = Readonly<Record<string, (input: never) => Promise<unknown>>>;

export interface Delay {
  readonly p99: number;
  readonly max: number;
  /** What is in use once the garbage is gone, in MiB. */
  readonly heap: number;
}

/**
 * Lets a benchmark's file play one of its roles when it was started for that. Each role has a process of
 * its own, so that only the one under test is measured.
 */
export async function playRole(roles: Roles): Promise<boolean> {
  const [, , role = '', input = '{}'] = process.argv;
  const play = roles[role];
  if (!play) {
    // The measurement itself: its roles keep their files here, too.
    process.once('exit', ownTemporaryFolder());
    return false;
  }
  process.send?.((await play(JSON.parse(input) as never)) ?? null);
  return true;
}

export async function startRole<T>(
  file: string,
  role: string,
  input: unknown = {},
): Promise<{ readonly child: ChildProcess; readonly answer: T }> {
  const child = fork(file, [role, JSON.stringify(input)], { execArgv: ['--expose-gc'] });
  return { child, answer: await nextAnswer<T>(child) };
}

function nextAnswer<T>(child: ChildProcess): Promise<T> {
  return new Promise((resolve, reject) => {
    const fail = () => reject(new Error('A part of the measurement gave no answer'));
    child.once('exit', fail);
    child.once('message', (answer: T) => {
      child.off('exit', fail);
      resolve(answer);
    });
  });
}

/** Sends a message to a role and waits for its answer. */
export function askRole<T>(child: ChildProcess): Promise<T> {
  child.send('answer');
  return nextAnswer(child);
}

/** Answers every message with the worst delays of the event loop since the last one, in milliseconds. */
export function watchLoop(): void {
  const delay = monitorEventLoopDelay({ resolution: 1 });
  delay.enable();
  process.on('message', () => {
    const measured = { p99: delay.percentile(99) / 1e6, max: delay.max / 1e6 };
    globalThis.gc?.();
    process.send?.({ ...measured, heap: process.memoryUsage().heapUsed / 2 ** 20 });
    delay.reset();
  });
}

/** The role of a process that does nothing: no other event loop can be less late at the same time. */
export async function idle(): Promise<void> {
  watchLoop();
}

/** How late the event loop of the desk is while something runs, beside the one of an idle process. */
export async function lateness(
  desk: ChildProcess,
  resting: ChildProcess,
  name: string,
  work: () => Promise<unknown>,
): Promise<Required<Turn>> {
  const look = async (child: ChildProcess): Promise<Figures> => {
    const { p99, max } = await readLoop(child);
    return { [`${name}, p99`]: p99, [`${name}, worst`]: max };
  };
  const lookAtBoth = () => Promise.all([look(desk), look(resting)]);
  await lookAtBoth();
  await work();
  const [own, least] = await lookAtBoth();
  return { desk: own, least };
}

export function readLoop(child: ChildProcess): Promise<Delay> {
  return askRole(child);
}
