/** For pages that show the gift jar or set it: its colours as a global. */

import { PREPARE_JAR_ASSETS } from '../calls.ts';
import * as variants from '../jarVariants.ts';
import { NOT_ALL_PICTURES, prepareJar } from '../prepareJar.ts';
import { loadPicture } from '../ui/loadPicture.ts';

declare global {
  /** The account that the page works for. */
  var __jarAssetTenantScope: string | undefined;
}

/**
 * Sends all paths in one request. prepareJar waits for it before it loads the first picture, so a
 * throw here leaves the old jar in place.
 */
async function pin(paths: readonly string[]): Promise<void> {
  // Read at each call, so a scope set after this script has run still counts. Without one, the
  // header is left out.
  const scope = globalThis.__jarAssetTenantScope;
  const answer = await fetch(PREPARE_JAR_ASSETS.path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(scope && { 'X-Quorvela-Tenant': scope }) },
    body: JSON.stringify({ paths }),
  });
  // fetch rejects only when the request itself fails, so an error status has to be turned into a
  // throw here.
  if (!answer.ok) throw new Error(NOT_ALL_PICTURES);
}

Object.assign(globalThis, {
  QuorvelaGiftJarVariants: Object.freeze({
    ...variants,
    prepare(
      styleId: string,
      variantId: string,
      catalog: variants.JarCatalog,
      say?: (progress: string) => void,
      saved?: readonly unknown[],
    ) {
      // Compares the literal host name: a page opened through localhost gets no pin and loads the
      // pictures directly.
      const isDesk = location.hostname === '127.0.0.1';
      const wanted = { styleId, variantId, catalog, ...(saved && { saved }) };
      return prepareJar(wanted, { pin: isDesk ? pin : undefined, load: loadPicture }, say);
    },
  }),
});
