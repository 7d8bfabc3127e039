/*
 * Starts one thread for each call, gives it the source as its start data and waits for whichever
 * comes first: an answer, the end of the thread or the signal. A failure told by the thread
 * becomes a refusal with status 422. The thread is terminated on every way out.
 */
import { once } from 'node:events';
import { Worker } from 'node:worker_threads';
import { programFile } from '../../../lib/host/programFile.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { JarSource, MadeJar, MakeJarAnswer } from './makeJar.ts';

/** Makes a jar in a worker, which ends with the signal. */
export async function makeJarInWorker(source: JarSource, signal?: AbortSignal): Promise<MadeJar> {
  const worker = new Worker(programFile(import.meta.url, 'makeJar'), { workerData: source });
  // Terminating the worker later makes this promise fail too; the race has already taken it up, so
  // that is no unhandled rejection.
  const ended = once(worker, 'exit').then((): never => {
    throw new Error('The worker has ended without a jar');
  });
  try {
    const [answer]: readonly MakeJarAnswer[] = await Promise.race([
      once(worker, 'message', signal && { signal }),
      ended,
    ]);
    if (answer && 'jar' in answer) return answer.jar;
    const { message = '', code = '' } = answer?.failure ?? {};
    throw new Refusal(422, message, { code });
  } finally {
    void worker.terminate();
  }
}
