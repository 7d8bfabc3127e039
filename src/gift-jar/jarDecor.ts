/** What hangs on the jar, as the designer edits it: in the layers of the jar's settings, as the stage does. */

import { decorLayersOf } from '../layout/jarDecor.ts';
import { clampOr, roundTo } from '../lib/numbers.ts';
import { type Fields, textOf } from '../lib/read.ts';
import {
  type GiftJarDecorLayer,
  GJ_ACCESSORIES,
  gjLoadDecorLayers,
  gjNum,
  gjSerializeDecorLayers,
} from './decorLayers.ts';

/** A layer with the name that the stage shows for it. */
export interface NamedLayer extends GiftJarDecorLayer {
  readonly name: string;
}

export function decorOf(config: Fields): readonly NamedLayer[] {
  const stored = decorLayersOf(config);
  const layers = gjSerializeDecorLayers(gjLoadDecorLayers(stored));
  return layers.map((layer, index) => ({ ...layer, name: textOf(stored[index]?.name) }));
}

/** The settings with these layers. Whoever edits them wants to see them. */
export const decorPatch = (layers: readonly NamedLayer[]): Fields => ({
  decorLayers: layers.map(({ name, ...layer }) => (name ? { ...layer, name } : layer)),
  decorLayersEnabled: true,
});

export const withLayer = (
  layers: readonly NamedLayer[],
  at: number,
  patch: Partial<NamedLayer>,
): readonly NamedLayer[] =>
  layers.map((layer, index) => (index === at ? { ...layer, ...patch } : layer));

/** Where a layer is dragged to: a little beyond the jar at most. */
export const draggedTo = (fraction: number): number =>
  roundTo(clampOr(fraction, -0.2, 1.2, 0.5), 2);

/** How large a layer shows beside the jar's width. */
export const shownScale = ({ scale }: GiftJarDecorLayer): number =>
  clampOr(gjNum(scale, 0.25), 0.05, 2.5, 0.25);

/** What the stage calls a piece that nobody has named. */
const NAMELESS = 'Phụ kiện hũ quà';

export function nameOf({ type, text, name, assetUrl }: NamedLayer): string {
  if (type === 'text') return text || 'Chữ';
  if (name && name !== NAMELESS) return name;
  const accessory = Object.values(GJ_ACCESSORIES).find(({ url }) => url === assetUrl);
  const file = assetUrl.split(/[?#]/)[0]?.split('/').at(-1);
  return accessory?.label.replace(/^\S+ /, '') ?? (file || NAMELESS);
}
