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

const made = answer(workerData);
const files =
  'jar' in made
    ? [made.jar.full, made.jar.back, made.jar.front, ...Object.values(made.jar.urls)]
    : [];
// Handed over instead of copied. Small ones share their memory with others, and can't be.
const own = files.flatMap(({ buffer, byteLength }) =>
  buffer instanceof ArrayBuffer && buffer.byteLength === byteLength ? buffer : [],
);
parentPort?.postMessage(made, own);
