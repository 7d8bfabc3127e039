/** Cuts stickers out: as a global of a page, and by messages as its worker. */

import { fieldsOf } from '../../lib/read.ts';
import { MAX_EDGE, removeBackground, stats } from '../stickerAlpha.ts';

// Frozen, so that other scripts of the page cannot swap its functions.
Object.assign(globalThis, {
  QuorvelaStickerAlpha: Object.freeze({ MAX_EDGE, stats, removeBackground }),
});

/**
 * Answers each message once, with the cut pixels or with the error's text. The pixels' buffer is
 * handed over, not copied, and is unusable here afterwards.
 */
function answer({ data }: MessageEvent<unknown>): void {
  const { buffer, width, height } = fieldsOf(data);
  try {
    const pixels = new Uint8ClampedArray(
      buffer instanceof ArrayBuffer ? buffer : new ArrayBuffer(0),
    );
    const { data: cut, ...result } = removeBackground(pixels, Number(width), Number(height));
    postMessage({ ok: true, ...result, buffer: cut.buffer }, { transfer: [cut.buffer] });
  } catch (failure) {
    postMessage({ ok: false, error: failure instanceof Error ? failure.message : '' });
  }
}

// A page has a document and gets only the global; a worker has none and listens.
if (!('document' in globalThis)) addEventListener('message', answer);
