/** What hangs on the gift jar: stickers, videos and texts, each at its place on the jar. */

import { finiteNumberOf, isFields, textOf } from '../lib/read.ts';

export const GJ_ROOT_LAYER_ID = 'gift-jar-root';

export interface GiftJarDecorLayer {
  readonly id: string;
  /** "image" or "text" or "video"; what others have stored may be something else. */
  readonly type: string;
  readonly assetUrl: string;
  readonly text: string;
  readonly parentId: string;
  /** The middle, as parts of the jar's width and height. */
  readonly x: number;
  readonly y: number;
  /** Beside the jar's width. */
  readonly scale: number;
  /** In degrees. */
  readonly rotate: number;
  readonly opacity: number;
  readonly zIndex: number;
  readonly visible: boolean;
  readonly locked: boolean;
}

export const GJ_ACCESSORIES = {
  'bow-pink': accessory('bow-pink', '🎀 Nơ hồng', { x: 0.5, y: 0.24, scale: 0.34, zIndex: 4 }),
  heart: accessory('heart', '❤️ Tim', { x: 0.8, y: 0.55, scale: 0.2, zIndex: 3 }),
  star: accessory('star', '⭐ Sao', { x: 0.2, y: 0.5, scale: 0.2, zIndex: 3 }),
} as const;

type Place = Pick<GiftJarDecorLayer, 'x' | 'y' | 'scale' | 'zIndex'>;

function accessory(key: string, label: string, place: Place) {
  return { label, url: `/shared/jars/accessories/${key}.svg`, ...place };
}

/** A number, also in a text. Anything else is the fallback. */
export const gjNum = (value: unknown, fallback: number): number =>
  finiteNumberOf(value) ?? fallback;

/** The jar itself, which everything hangs on. */
export function gjRootLayer() {
  const place = { x: 0.5, y: 0.5, scale: 1, rotate: 0, opacity: 1, zIndex: 0 };
  return { id: GJ_ROOT_LAYER_ID, type: 'gift_physics', ...place, visible: true };
}

export function gjNewLayerId(kind = 'decor'): string {
  const random = Math.floor(Math.random() * 36 ** 4);
  return `gift-jar-${kind}-${Date.now().toString(36)}-${random.toString(36).padStart(4, '0')}`;
}

/** The stored layers as they are edited. Numbers stay as they were stored until they are written. */
export function gjLoadDecorLayers(stored: unknown) {
  if (!Array.isArray(stored)) return [];
  return stored.filter(isFields).map((layer) => {
    const place = { ...layer, ...(isFields(layer.transform) && layer.transform) };
    const { x, y, scale, rotate, opacity } = place;
    return {
      id: textOf(layer.id),
      type: textOf(layer.type ?? 'image'),
      assetUrl: textOf(layer.assetUrl),
      text: textOf(layer.text),
      parentId: textOf(layer.parentId) || GJ_ROOT_LAYER_ID,
      x: x ?? 0.5,
      y: y ?? 0.5,
      scale: scale ?? 0.2,
      rotate: rotate ?? 0,
      opacity: opacity ?? 1,
      zIndex: layer.zIndex ?? 2,
      visible: layer.visible !== false,
      locked: layer.locked === true,
    };
  });
}

/** A new layer: an accessory by its key, a "text", a "video", or any other picture. */
export function gjCreateDecorLayer(kind: string, assetUrl = '', text = ''): GiftJarDecorLayer {
  const layer = {
    id: gjNewLayerId(kind || 'decor'),
    type: 'image',
    assetUrl,
    text: '',
    parentId: GJ_ROOT_LAYER_ID,
    x: 0.5,
    y: 0.5,
    scale: 0.26,
    rotate: 0,
    opacity: 1,
    zIndex: 3,
    visible: true,
    locked: false,
  };
  if (isAccessory(kind)) {
    const { label: _, url, ...place } = GJ_ACCESSORIES[kind];
    return { ...layer, ...place, assetUrl: url };
  }
  if (kind === 'video') return { ...layer, type: 'video' };
  if (kind !== 'text') return layer;
  const words = text || 'Tên idol / fandom';
  return { ...layer, type: 'text', text: words, y: 0.34, scale: 0.28, zIndex: 4 };
}

const isAccessory = (kind: string): kind is keyof typeof GJ_ACCESSORIES =>
  Object.hasOwn(GJ_ACCESSORIES, kind);

/** The layers as they are stored. */
export function gjSerializeDecorLayers(layers: unknown): readonly GiftJarDecorLayer[] {
  if (!Array.isArray(layers)) return [];
  return layers.map((entry) => {
    const layer = isFields(entry) ? entry : {};
    return {
      id: textOf(layer.id).trim(),
      type: textOf(layer.type),
      assetUrl: textOf(layer.assetUrl).trim(),
      text: textOf(layer.text),
      parentId: textOf(layer.parentId) || GJ_ROOT_LAYER_ID,
      x: gjNum(layer.x, 0.5),
      y: gjNum(layer.y, 0.5),
      scale: gjNum(layer.scale, 0.2),
      rotate: gjNum(layer.rotate, 0),
      opacity: gjNum(layer.opacity, 1),
      zIndex: gjNum(layer.zIndex, 2),
      visible: layer.visible !== false,
      locked: layer.locked === true,
    };
  });
}

/** Checks how layers hang on each other; some pages have one. */
export interface AnchorEngine {
  validateAnchors?(layers: readonly object[]): unknown;
}

const ANCHOR_ISSUES: Readonly<Record<string, string>> = {
  duplicate_id: 'ID layer bị trùng',
  missing_parent: 'layer cha không tồn tại',
  cycle: 'quan hệ neo tạo vòng lặp',
  max_depth: 'neo sâu quá hai cấp',
  gift_physics_parent: 'layer vật lý không được có cha',
};

/** The layers as they are stored, or a failure that says what is wrong with them. */
export function gjValidateDecorLayers(
  list: unknown,
  engine?: AnchorEngine,
): readonly GiftJarDecorLayer[] {
  const layers = gjSerializeDecorLayers(list);
  const met = new Set<string>();
  for (const { id, type, parentId } of layers) {
    if (!id) throw new Error('Mỗi layer phải có ID.');
    if (id === GJ_ROOT_LAYER_ID) throw new Error(`ID “${id}” được hệ thống dành riêng.`);
    if (met.has(id)) throw new Error(`ID layer bị trùng tại “${id}”`);
    if (!['image', 'text', 'video'].includes(type)) {
      throw new Error(`Layer “${id}” có loại không hỗ trợ.`);
    }
    if (parentId !== GJ_ROOT_LAYER_ID) {
      throw new Error(`Layer “${id}” phải neo trực tiếp vào hũ quà.`);
    }
    met.add(id);
  }
  try {
    engine?.validateAnchors?.([gjRootLayer(), ...layers]);
  } catch (failure) {
    throw new Error(anchorFault(failure), { cause: failure });
  }
  return layers;
}

function anchorFault(failure: unknown): string {
  const { issue, layerId, message } = isFields(failure) ? failure : {};
  if (!issue) return textOf(message);
  const text = ANCHOR_ISSUES[textOf(issue)] ?? textOf(message);
  return layerId ? `${text} tại “${textOf(layerId)}”` : text;
}
