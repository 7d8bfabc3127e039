/** A jar of the catalogue in five colours of its own, and in those that the AI has painted for the account. */

import { type Fields, isFields, textOf } from '../lib/read.ts';
import { GIFT_JAR_STYLES_CATALOG, type JarStyleSpec } from '../widgets/schemas/jarStyles.ts';
import { STOCK_JAR_SKINS } from './engine/stockSkins.ts';

export type JarCatalog = Readonly<Record<string, JarStyleSpec>>;

export const VARIANTS = [
  colours('sakura', 'Hoa anh đào', '🌸', '#fbcfe8', '#db2777', '#fff1f2'),
  colours('jade', 'Ngọc bích', '🍃', '#a7f3d0', '#047857', '#fef3c7'),
  colours('galaxy', 'Ngân hà', '🌌', '#c4b5fd', '#4338ca', '#fde68a'),
  colours('sunset', 'Hoàng hôn', '🌅', '#fed7aa', '#ea580c', '#fffbeb'),
  colours('ice', 'Pha lê băng', '❄️', '#cffafe', '#0284c7', '#ffffff'),
] as const;

function colours(
  id: string,
  label: string,
  icon: string,
  color: string,
  color2: string,
  accent: string,
) {
  return { id, label, icon, color, color2, accent };
}

/** The style's own pictures, whose glass takes any colour. */
export const ORIGINAL = { id: '', label: 'Nguyên bản', icon: '🏺' } as const;

/** Their variants are drawn anew, with the scene inside; those of any other style keep its frame. */
export const FULL_COLOR_STYLES: readonly string[] = Object.keys(GIFT_JAR_STYLES_CATALOG).sort();

/** A jar that the account has saved as a variant of a style. */
export interface SavedVariant extends Fields {
  readonly id: string;
  readonly image: string;
}

/** How a jar looks: its style, with what a variant changes of it. */
export interface JarLook extends Partial<JarStyleSpec> {
  readonly thumbImage?: string;
  /** The style's own front, below that of a variant. */
  readonly baseFrontImage?: string;
  readonly variantAssetVersion?: 'v2' | 'v3';
  readonly variantId?: string;
  readonly variantLabel?: string;
  readonly isSavedAi?: boolean;
  /** The layers show in their own colours, not in that of the glass. */
  readonly keepFrontColors?: boolean;
  readonly keepBackColors?: boolean;
  /** Strengthens or weakens the front. */
  readonly frontFactor?: number;
}

/** One of the colours that a style is offered in. */
export interface JarVariantChoice extends JarLook {
  readonly id: string;
  readonly label: string;
  readonly icon: string;
}

export function assetVersionFor(styleId: string): 'v2' | 'v3' {
  return FULL_COLOR_STYLES.includes(styleId) ? 'v3' : 'v2';
}

export const isFullColor = (styleId: string): boolean => assetVersionFor(styleId) === 'v3';

export const find = (variantId: unknown) => VARIANTS.find(({ id }) => id === variantId) ?? null;

function isStyleId(id: unknown): id is string {
  return typeof id === 'string' && id !== 'custom' && /^[a-z][a-z0-9-]{0,79}$/.test(id);
}

/** The style's entry in the catalogue. */
function styleIn(catalog: JarCatalog | undefined, id: unknown): JarStyleSpec | undefined {
  return catalog && isStyleId(id) && Object.hasOwn(catalog, id) ? catalog[id] : undefined;
}

function isVariantOf(styleId: string, skin: unknown): skin is SavedVariant {
  return (
    isFields(skin) &&
    !skin.archived &&
    skin.variantBaseStyle === styleId &&
    typeof skin.id === 'string' &&
    /^[\w-]{1,100}$/.test(skin.id) &&
    Boolean(skin.image)
  );
}

/** The saved variants of a style: the jar in use first, but as the library has it. */
export function savedFor(
  styleId: string,
  saved: readonly unknown[] = [],
  current?: unknown,
): readonly SavedVariant[] {
  const variants = [current, ...saved].filter((skin) => isVariantOf(styleId, skin));
  return [...new Map(variants.map((skin) => [skin.id, skin])).values()];
}

/** The style of the catalogue that the jar in use belongs to. */
export function family(config: Fields, catalog: JarCatalog): string | null {
  const { artworkSkin, jarStyle } = config;
  if (isFields(artworkSkin) && (jarStyle === artworkSkin.id || jarStyle === 'cute')) {
    const base = textOf(artworkSkin.variantBaseStyle);
    if (styleIn(catalog, base)) return base;
  }
  return styleIn(catalog, jarStyle) ? textOf(jarStyle) : null;
}

function variantAssetPaths(styleId: string, variantId: string) {
  const base = `/shared/jars/variants/${assetVersionFor(styleId)}/${styleId}/${variantId}`;
  return {
    image: `${base}.webp`,
    thumbImage: `${base}-thumb.webp`,
    backImage: `${base}-back.webp`,
    frontImage: `${base}-front.webp`,
  };
}

const nameOf = (skin: SavedVariant): string =>
  textOf(skin.name) || textOf(skin.variantDescription) || 'Biến thể AI';

/** The look of a style in one of its variants. Any other id leaves it as it is. */
export function resolve(
  spec: JarLook,
  styleId: string,
  variantId: string,
  saved?: readonly unknown[],
): JarLook;
export function resolve(
  spec: JarLook | undefined,
  styleId: string,
  variantId: string,
  saved?: readonly unknown[],
): JarLook | undefined;
export function resolve(
  spec: JarLook | undefined,
  styleId: string,
  variantId: string,
  saved: readonly unknown[] = [],
): JarLook | undefined {
  const skin = savedFor(styleId, saved).find(({ id }) => id === variantId);
  if (skin) {
    return {
      ...spec,
      ...skin,
      thumbImage: textOf(skin.thumbImage) || skin.image,
      variantId: skin.id,
      variantLabel: nameOf(skin),
      isSavedAi: true,
    };
  }
  const colour = find(variantId);
  if (!colour || !spec || !isStyleId(styleId)) return spec;
  const baseFrontImage = spec.frontImage || spec.image;
  return {
    ...spec,
    ...variantAssetPaths(styleId, colour.id),
    variantAssetVersion: assetVersionFor(styleId),
    ...(baseFrontImage && { baseFrontImage }),
    variantId: colour.id,
    variantLabel: colour.label,
    keepFrontColors: true,
    keepBackColors: true,
    tint: 'luminosity',
    gloss: false,
    frontFactor: 1,
    defaultColor: colour.color,
    defaultColor2: colour.color2,
    defaultGradient: true,
  };
}

/** All that a style is offered in: as it is, in the five colours, and as the AI has painted it. */
export function list(
  styleId: string,
  catalog: JarCatalog,
  saved: readonly unknown[] = [],
): readonly JarVariantChoice[] {
  const spec = styleIn(catalog, styleId);
  if (!spec) return [];
  return [
    { ...spec, ...ORIGINAL },
    ...VARIANTS.map((colour) => ({ ...resolve(spec, styleId, colour.id), ...colour })),
    ...savedFor(styleId, saved).map((skin) => ({
      ...resolve(spec, styleId, skin.id, saved),
      id: skin.id,
      label: textOf(skin.variantName) || nameOf(skin),
      icon: '✨',
    })),
  ];
}

/** What puts the choice on the stage. The style comes first: to set it clears what belongs to the old one. */
export function selectionPatch(
  styleId: string,
  variantId: string,
  catalog: JarCatalog,
  saved: readonly unknown[] = [],
) {
  const spec = styleIn(catalog, styleId);
  if (!spec) return null;
  const skin = savedFor(styleId, saved).find(({ id }) => id === variantId);
  if (skin) return { jarStyle: skin.id, jarVariant: '', activeSkinId: skin.id, artworkSkin: skin };

  const look = resolve(spec, styleId, variantId);
  return {
    jarStyle: styleId,
    jarVariant: look.variantId ?? '',
    glassColor: look.defaultColor || '#7dd3fc',
    glassColor2: look.defaultColor2 || '#38bdf8',
    glassGradient: look.defaultGradient !== false,
    artworkSkin: null,
    activeSkinId: '',
  };
}

/** Whether the jar shows its best givers. A plain jar does once it is asked to, a painted one until it is told not to. */
export function topVisibility(config: Fields) {
  const {
    artworkSkin: skin,
    jarStyle,
    showTop3,
    showTop3InJar,
    showTop10,
    showTop10Ticker,
  } = config;
  const isPainted =
    isFields(skin) &&
    (!jarStyle || jarStyle === skin.id || (jarStyle === 'cute' && skin.kind !== 'stock'));
  const isStock = typeof jarStyle === 'string' && Object.hasOwn(STOCK_JAR_SKINS, jarStyle);
  const isAsked = [showTop3, showTop3InJar, showTop10, showTop10Ticker].includes(true);
  const isAllowed = isPainted || isStock || isAsked;
  return {
    showTop3: isAllowed && showTop3 !== false && showTop3InJar !== false,
    showTop10: isAllowed && showTop10 !== false && showTop10Ticker !== false,
  };
}

export function topPatch(config: Fields, key: 'showTop3' | 'showTop10', value: unknown) {
  const shown = { ...topVisibility(config), ...{ [key]: Boolean(value) } };
  const { showTop3, showTop10 } = shown;
  return { showTop3, showTop10, showTop3InJar: showTop3, showTop10Ticker: showTop10 };
}
