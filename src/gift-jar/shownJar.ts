/** The jar that the widget's settings put on the stage. */

import { type Fields, isFields, textOf } from '../lib/read.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../widgets/schemas/jarStyles.ts';
import { type JarLook, resolve } from './jarVariants.ts';

export const styleOf = ({ jarStyle }: Fields): string => textOf(jarStyle) || 'glass';

export function shownJar(config: Fields): JarLook {
  const { artworkSkin: skin, jarVariant } = config;
  const style = styleOf(config);
  const isPainted =
    isFields(skin) && (skin.id === style || (style === 'cute' && skin.kind === 'custom'));
  if (isPainted) return { label: textOf(skin.name), ...skin };

  const isListed = Object.hasOwn(GIFT_JAR_STYLES_CATALOG, style);
  const spec = GIFT_JAR_STYLES_CATALOG[isListed ? style : 'glass'] ?? {};
  return isListed ? resolve(spec, style, textOf(jarVariant)) : spec;
}

/** A style's label in its parts: the pictograph, the name, and what the brackets say. */
export function labelOf({ label = '' }: Pick<JarLook, 'label'>) {
  const note = label.match(/\(([^)]*)\)/)?.[1] ?? '';
  const caption = label.replace(/\s*\([^)]*\)\s*/g, ' ').trim();
  return { caption, name: caption.replace(/^\p{Extended_Pictographic}\S*\s+/u, ''), note };
}
