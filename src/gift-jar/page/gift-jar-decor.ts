/** For pages that show the gift jar or set it: what hangs on it, and the styles, as a global. */

import { own } from '../../lib/read.ts';
import {
  GIFT_JAR_CATEGORIES,
  GIFT_JAR_STYLES_CATALOG,
  GIFT_JAR_THEME_PRESETS,
} from '../../widgets/schemas/jarStyles.ts';
import * as decor from '../decorLayers.ts';
import type { JarCatalog, resolve } from '../jarVariants.ts';

declare global {
  var LayerEngine: decor.AnchorEngine | undefined;
  /** A page may bring styles of its own. */
  var GiftJarStylesCatalog: JarCatalog | undefined;
  /** Of `gift-jar-variants.js`. Without it, every style stays as it is. */
  var QuorvelaGiftJarVariants: { readonly resolve: typeof resolve } | undefined;
}

Object.assign(globalThis, {
  QuorvelaGiftJarDecor: Object.freeze({
    ...decor,
    gjValidateDecorLayers: (layers: unknown, engine = globalThis.LayerEngine) =>
      decor.gjValidateDecorLayers(layers, engine),
    GIFT_JAR_CATEGORIES,
    GIFT_JAR_STYLES_CATALOG,
    GIFT_JAR_THEME_PRESETS,
    getJarStyleSpec(styleId: string, variantId: string) {
      const catalog = globalThis.GiftJarStylesCatalog ?? GIFT_JAR_STYLES_CATALOG;
      const style = own(catalog, styleId);
      const spec = style ?? own(catalog, 'glass') ?? GIFT_JAR_STYLES_CATALOG.glass;
      return (
        (style && globalThis.QuorvelaGiftJarVariants?.resolve(spec, styleId, variantId)) ?? spec
      );
    },
  }),
});
