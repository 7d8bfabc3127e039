/** For pages that paint jars anew or keep them: the rules of AI variants as a global. */

import type { Fields } from '../../lib/read.ts';
import {
  MAX_EDGE,
  readVariantGeometry,
  readVariantMetadata,
  SIZE,
  variantPrompt,
} from '../aiVariant.ts';

Object.assign(globalThis, {
  QuorvelaGiftJarAiVariant: Object.freeze({
    MAX_EDGE,
    SIZE,
    geometry: readVariantGeometry,
    prompt: variantPrompt,
    skinMetadata: (upload: Fields, width: number, height: number) =>
      readVariantMetadata(upload, width, height) ?? {},
  }),
});
