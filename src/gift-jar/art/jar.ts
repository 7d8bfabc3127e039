/*
 * Turns a style name and an optional variant into the finished layers of a jar. The design's
 * profile and faces give a surface, and the dress, trim and scene are all measured on that one
 * surface before drawVessel gets them. Without a variant the palette comes from the catalogue row,
 * and there is neither trim nor scene.
 */
import { GIFT_JAR_STYLES_CATALOG } from '../../widgets/schemas/jarStyles.ts';
import type { Design, Designs } from './design.ts';
import { drawVessel, type Layers } from './glass.ts';
import { METALS, mixed, type Palette } from './paint.ts';
import { sceneOf } from './scenes.ts';
import { classic } from './styles/classic.ts';
import { crystals } from './styles/crystal.ts';
import { fantasy } from './styles/fantasy.ts';
import { kawaii } from './styles/kawaii.ts';
import { nature } from './styles/nature.ts';
import { oriental } from './styles/oriental.ts';
import { symbols } from './styles/symbol.ts';
import { trophies } from './styles/trophy.ts';
import { type Surface, surfaceOf } from './surface.ts';
import { trimOf } from './trim.ts';
import { VARIANT_PALETTES, type VariantId } from './variants.ts';
import type { Vessel } from './vessel.ts';

/**
 * On a duplicate style name the later spread wins, so the order of the groups matters.
 */
const DESIGNS: Designs = {
  ...classic,
  ...oriental,
  ...crystals,
  ...trophies,
  ...kawaii,
  ...symbols,
  ...nature,
  ...fantasy,
};

function designOf(style: string): Design {
  const design = DESIGNS[style];
  if (!design) throw new Error(`Nobody has drawn the jar "${style}".`);
  return design;
}

/** The glass of a style as it comes, from the two colours of its row in the catalogue. */
function plainPalette(style: string, { metal = 'silver' }: Design): Palette {
  // A drawn style without a catalogue row still gets a palette: white, #888888, and an edge of
  // #393939.
  const row = GIFT_JAR_STYLES_CATALOG[style];
  const [light, deep] = [row?.defaultColor ?? '#ffffff', row?.defaultColor2 ?? '#888888'];
  return { light, deep, edge: mixed('#000000', deep, 0.42), glow: light, metal: METALS[metal] };
}

/** Draws a style as it comes, or in one of its five colours. */
export function drawJar(
  style: string,
  variant?: VariantId,
): Layers & { readonly surface: Surface } {
  const design = designOf(style);
  const surface = surfaceOf(design.profile, design.faces);
  const palette = variant ? VARIANT_PALETTES[variant] : plainPalette(style, design);
  const { inside = '', before = '', ...dress } = design.dress?.({ ...palette, surface }) ?? {};
  const trim = variant ? trimOf(variant, surface, design.band || 30, palette) : '';
  // Later spreads win: dress overrides design, and the palette here overrides both. The dress's
  // inside and before were taken out first so that they join the scene and trim, painted after
  // them, instead of replacing them.
  const vessel: Vessel = {
    ...design,
    ...dress,
    palette,
    scene: (variant ? sceneOf(variant, surface) : '') + inside,
    before: trim + before,
  };
  return { ...drawVessel(vessel), surface };
}
