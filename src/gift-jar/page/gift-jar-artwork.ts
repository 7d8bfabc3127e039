/** For pages that show the gift jar: its stock jars, its ledger and its rules as a global. */
import { clamp } from '../../widgets/geometry.ts';
import { GiftJarSessionLedger } from '../engine/giftLedger.ts';
import { checkJarPicture, NO_JAR } from '../engine/jarCheck.ts';
import { validateReferenceImageBuffer } from '../engine/referenceImage.ts';
import { STOCK_JAR_SKINS } from '../engine/stockSkins.ts';
import {
  DESIGNER_CALLOUTS,
  MAX_PROMPT_CHARS,
  MAX_TITLE_CHARS,
  normalizeJarPrompt,
  normalizeJarTitle,
  STYLE_SUGGESTIONS,
} from '../engine/texts.ts';

// Object.freeze is shallow: it fixes the members of the engine object, not what those members
// hold.
Object.assign(globalThis, {
  GiftJarArtworkEngine: Object.freeze({
    STOCK_JAR_SKINS,
    GiftJarSessionLedger,
    normalizeJarTitle,
    normalizeJarPrompt,
    MAX_TITLE_CHARS,
    MAX_PROMPT_CHARS,
    validateReferenceImageBuffer,
    // Splits the geometry off the result of checkJarPicture, so a picture without one still
    // reports its other measures beside the error. In a hit, those measures are spread last and
    // win over a geometry field of the same name.
    detectJarGeometryFromRgba(rgba: Uint8Array, width: number, height: number) {
      const { geometry, ...areas } = checkJarPicture({ rgba, width, height });
      return geometry
        ? { ok: true, ...geometry, ...areas }
        : { ok: false, error: NO_JAR, ...areas };
    },
    clamp,
    STYLE_SUGGESTIONS,
    DESIGNER_CALLOUTS,
  }),
});
