import { fieldsOf, textOf } from '../../../lib/read.ts';
import { MAX_EDGE, removeBackground } from '../../stickerAlpha.ts';
import { decode, pixelsOf, pngOf } from '../pixels.ts';

/** A sticker that is nothing but itself. */
export interface Sticker {
  readonly blob: Blob;
  readonly width: number;
  readonly height: number;
}

/** The page's own script, which the service's pages start in the same way. */
const WORKER = '/shared/ai-sticker-alpha.js';

type Pixels = Uint8ClampedArray<ArrayBuffer>;

/** Cuts the sticker out beside the interface; without a worker, in it. */
async function cutOut(
  pixels: Pixels,
  width: number,
  height: number,
  signal: AbortSignal,
): Promise<Pixels> {
  signal.throwIfAborted();
  const worker = new Worker(WORKER);
  try {
    const answer = await new Promise<unknown>((done, fail) => {
      signal.addEventListener('abort', () => fail(signal.reason), { once: true });
      worker.onmessage = ({ data }) => done(data);
      worker.onerror = () => done(undefined);
      const { buffer } = pixels.slice();
      worker.postMessage({ buffer, width, height }, [buffer]);
    });
    if (answer === undefined) return removeBackground(pixels, width, height).data;
    const { ok, error, buffer } = fieldsOf(answer);
    if (ok === true && buffer instanceof ArrayBuffer) return new Uint8ClampedArray(buffer);
    throw new Error(textOf(error) || 'Không xử lý được nền sticker.');
  } finally {
    worker.terminate();
  }
}

/** Checks what the AI has painted, and takes the ground away behind it. */
export async function cutSticker(answer: Blob, signal: AbortSignal): Promise<Sticker> {
  const picture = await decode(answer);
  const { width, height } = picture;
  if (Math.min(width, height) < 16 || Math.max(width, height) > MAX_EDGE) {
    throw new Error('Sticker AI phải có cạnh tối đa 1080 pixel.');
  }
  const pixels = await cutOut(pixelsOf(picture, width, height), width, height, signal);
  return { blob: await pngOf(pixels, width), width, height };
}
