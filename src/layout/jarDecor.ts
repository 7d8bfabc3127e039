/** The decor layers of the gift jar as items on the stage, and back. */

import { clampOr, finiteOr, roundTo } from '../lib/numbers.ts';
import { type Fields, fieldsOf, isFields, numberOf, textOf } from '../lib/read.ts';
import { getCanvasDimensions, type Rect } from '../widgets/geometry.ts';
import { readSettings } from '../widgets/layerSettings.ts';
import type { JarDecorItem, StudioLayout, SubItemPatch } from './layout.ts';
import { diffAgainstBase } from './merge.ts';

/** The jar on the stage, in canvas pixels. */
export interface JarBox {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  readonly canvas: { readonly cw: number; readonly ch: number };
}

/** A layer's centre and size, relative to the jar box. */
export interface JarAnchor {
  readonly relX: number;
  readonly relY: number;
  readonly scale: number;
}

const NO_JAR: Rect = { x: 50, y: 55, width: 320, height: 480 };

export function jarBoxOf({ widgets, ratio }: Pick<StudioLayout, 'widgets' | 'ratio'>): JarBox {
  const canvas = getCanvasDimensions(ratio);
  const { x, y, width, height } = widgets.find(({ id }) => id === 'gift-jar') ?? NO_JAR;
  return {
    left: (x / 100) * canvas.cw - width / 2,
    top: (y / 100) * canvas.ch - height / 2,
    width,
    height,
    canvas,
  };
}

/** Where the stage shows a layer of the jar. */
function placeInJar({ relX, relY, scale }: JarAnchor, jar: JarBox): Rect {
  const { cw, ch } = jar.canvas;
  const percent = (pixels: number, length: number) =>
    roundTo(clampOr((pixels / length) * 100, 0, 100, 50), 1);
  return {
    x: percent(jar.left + relX * jar.width, cw),
    y: percent(jar.top + relY * jar.height, ch),
    width: Math.max(24, Math.round(jar.width * scale)),
    height: Math.max(24, Math.round(jar.height * scale)),
  };
}

/** The layer's anchor after it was moved or resized on the stage. */
function anchorInJar(place: Pick<Rect, 'x' | 'y' | 'width'>, jar: JarBox): JarAnchor {
  const { cw, ch } = jar.canvas;
  const [width, height] = [Math.max(1, jar.width), Math.max(1, jar.height)];
  return boundedAnchor({
    relX: ((place.x / 100) * cw - jar.left) / width,
    relY: ((place.y / 100) * ch - jar.top) / height,
    scale: clampOr(place.width, 24, 1200, 90) / width,
  });
}

function boundedAnchor({ relX, relY, scale }: { readonly [Key in keyof JarAnchor]?: unknown }) {
  return {
    relX: roundTo(clampOr(relX, -0.4, 1.4, 0.5), 3),
    relY: roundTo(clampOr(relY, -0.4, 1.4, 0.5), 3),
    scale: roundTo(clampOr(scale, 0.08, 2.5, 0.28), 3),
  };
}

export function jarDecorItems(config: Fields, jar: JarBox): readonly JarDecorItem[] {
  return decorLayersOf(config).map((layer, position) => decorItem(layer, position, jar));
}

function decorItem(layer: DecorLayer, position: number, jar: JarBox): JarDecorItem {
  const place = { ...layer, ...fieldsOf(layer.transform) };
  const anchor = {
    relX: finiteOr(place.x, 0.5),
    relY: finiteOr(place.y, 0.5),
    scale: numberOf(place.scale) > 0 ? finiteOr(place.scale, 0.28) : 0.28,
  };

  const layerType = layer.type === 'text' || layer.type === 'video' ? layer.type : 'image';
  const [text, assetUrl] = [textOf(layer.text), textOf(layer.assetUrl)];
  const nameless =
    layerType === 'text' ? `Chữ: ${(text || 'Nhãn hũ').slice(0, 18)}` : 'Phụ kiện hũ quà';
  return {
    id: `gj-decor-${layer.id}`,
    layerId: layer.id,
    parentId: 'gift-jar',
    subType: 'gj-decor',
    layerType,
    icon: { text: '🔤', video: '🎬', image: '🎀' }[layerType],
    name: textOf(layer.name) || nameless,
    text,
    assetUrl,
    iconUrl: layerType === 'image' ? assetUrl : '',
    relX: roundTo(anchor.relX, 3),
    relY: roundTo(anchor.relY, 3),
    scale: roundTo(anchor.scale, 3),
    rotate: finiteOr(place.rotate, 0),
    opacity: finiteOr(place.opacity, 1),
    zIndex: finiteOr(layer.zIndex, 3 + position),
    locked: layer.locked === true,
    ...placeInJar(anchor, jar),
    enabled: layer.visible !== false,
  };
}

export interface PostedDecor {
  readonly entries: readonly SubItemPatch[];
  /** Whether the entries are all the layers that the jar shall have. */
  readonly isComplete: boolean;
}

/**
 * The jar's settings with what the posted items change. An item that stands as the desk last showed it,
 * or as it stands now that the jar has moved, changes nothing; layers that were not shown yet stay.
 */
export function withPostedDecor(
  config: Fields,
  { entries, isComplete }: PostedDecor,
  shown: readonly JarDecorItem[],
  jar: JarBox,
): Fields {
  const layers = decorLayersOf(config);
  const known = new Map(jarDecorItems(config, jar).map((item) => [item.layerId, item]));
  const before = new Map(shown.map((item) => [item.layerId, item]));
  const posted = new Map(entries.map((entry, position) => [entryLayerId(entry, position), entry]));

  const kept = layers.filter(({ id }) => !isComplete || posted.has(id) || !before.has(id));
  const edited = kept.map((layer) => {
    const [entry, item] = [posted.get(layer.id), known.get(layer.id)];
    return entry && item
      ? editedLayer(layer, entry, [item, before.get(layer.id) ?? item], jar)
      : layer;
  });
  const added = [...posted]
    .filter(([id, entry]) => !known.has(id) && isTold(entry))
    .map(([id, entry], index) => decorLayerFromSubItem(id, entry, kept.length + index, jar));

  const isUnchanged =
    added.length === 0 &&
    edited.length === layers.length &&
    edited.every((layer, position) => layer === layers[position]);
  return isUnchanged
    ? config
    : { ...config, decorLayers: [...edited, ...added], decorLayersEnabled: true };
}

/** An entry that only names a layer leaves it as it is: one that was removed elsewhere stays away. */
function isTold({ id, layerId, subType, _keepRel, ...layer }: SubItemPatch): boolean {
  return Object.keys(layer).length > 0;
}

/** The layer with the fields in which the posted item differs from every way in which it was shown. */
function editedLayer(
  layer: Fields,
  entry: SubItemPatch,
  shown: readonly [JarDecorItem, JarDecorItem],
  jar: JarBox,
): Fields {
  const edits = shown.reduce<Fields>((changed, item) => diffAgainstBase(changed, item), entry);
  const anchor = entry._keepRel
    ? boundedAnchor(entry)
    : anchorInJar({ ...shown[0], ...entry }, jar);
  const [x, y, size] = entry._keepRel ? ['relX', 'relY', 'scale'] : ['x', 'y', 'width'];
  const place = {
    ...(x in edits && { x: anchor.relX }),
    ...(y in edits && { y: anchor.relY }),
    ...(size in edits && { scale: anchor.scale }),
    ...renamed(edits, TURN_KEYS),
  };
  const rest = renamed(edits, LAYER_KEYS);
  if (Object.keys({ ...place, ...rest }).length === 0) return layer;

  return isFields(layer.transform)
    ? { ...layer, ...rest, transform: { ...layer.transform, ...place } }
    : { ...layer, ...rest, ...place };
}

/** Under which names a layer keeps what its item shows. */
const TURN_KEYS = { rotate: 'rotate', opacity: 'opacity' };
const LAYER_KEYS = {
  name: 'name',
  text: 'text',
  assetUrl: 'assetUrl',
  layerType: 'type',
  zIndex: 'zIndex',
  locked: 'locked',
  enabled: 'visible',
};

function renamed(record: Fields, names: Readonly<Record<string, string>>): Fields {
  const held = Object.entries(names).filter(([name]) => name in record);
  return Object.fromEntries(held.map(([name, newName]) => [newName, record[name]]));
}

/** A new layer for an item that was put into the jar on the stage. */
export function decorLayerFromSubItem(
  id: string,
  entry: SubItemPatch,
  position: number,
  jar: JarBox,
): Fields {
  const { x = 50, y = 50, width = 90, layerType = 'image', enabled = true, locked = false } = entry;
  const anchor = entry._keepRel ? boundedAnchor(entry) : anchorInJar({ x, y, width }, jar);
  return {
    id,
    name: entry.name || 'Phụ kiện hũ quà',
    type: layerType,
    assetUrl: entry.assetUrl ?? entry.iconUrl ?? '',
    text: entry.text ?? '',
    parentId: 'gift-jar-root',
    x: anchor.relX,
    y: anchor.relY,
    scale: anchor.scale,
    rotate: entry.rotate ?? 0,
    opacity: entry.opacity ?? 1,
    zIndex: entry.zIndex ?? 3 + position,
    visible: enabled,
    locked,
  };
}

interface DecorLayer extends Fields {
  readonly id: string;
}

/** A layer that was stored without an id goes by its position. */
export function decorLayersOf(config: Fields): readonly DecorLayer[] {
  return readSettings('gift-jar', config)
    .decorLayers.filter(isFields)
    .map((layer, position) => ({ ...layer, id: textOf(layer.id) || `decor-${position}` }));
}

function entryLayerId({ layerId, id }: SubItemPatch, position: number): string {
  return layerId || id.replace(/^gj-decor-/, '') || `decor-${position}`;
}
