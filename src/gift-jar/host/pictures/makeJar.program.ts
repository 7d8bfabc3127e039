/** Makes one jar beside the event loop, which also carries the live. */
import { parentPort, workerData } from 'node:worker_threads';
import { messageOf } from '../../../lib/failure.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { type JarSource, type MakeJarAnswer, makeJar } from './makeJar.ts';

function answer(source: JarSource): MakeJarAnswer {
  try {
    return { jar: makeJar(source) };
  } catch (error) {
    const code = error instanceof Refusal ? error.code : undefined;
    return { failure: { message: messageOf(error), code } };
  }
}

parentPort?.postMessage(answer(workerData));
