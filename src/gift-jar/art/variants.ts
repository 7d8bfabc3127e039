/*
 * Names the variants and gives each one its colours for glass and metal.
 */
import { METALS, type Palette } from './paint.ts';

/**
 * The type below is derived from this list, so a new id won't compile until `VARIANT_PALETTES`
 * here and `RIMS` in trim.ts have an entry for it.
 */
export const VARIANT_IDS = ['sakura', 'jade', 'galaxy', 'sunset', 'ice'] as const;
export type VariantId = (typeof VARIANT_IDS)[number];

/** The colours of the variants' glass and metal. */
export const VARIANT_PALETTES: Readonly<Record<VariantId, Palette>> = {
  sakura: {
    light: '#fbcfe8',
    deep: '#f472b6',
    edge: '#a21358',
    glow: '#ffd6a8',
    metal: METALS.rose,
  },
  jade: {
    light: '#a7f3d0',
    deep: '#10b981',
    edge: '#064e3b',
    glow: '#d9f99d',
    metal: METALS.gold,
  },
  galaxy: {
    light: '#c4b5fd',
    deep: '#6d4df0',
    edge: '#1e1b6b',
    glow: '#f0abfc',
    metal: METALS.night,
  },
  sunset: {
    light: '#fed7aa',
    deep: '#f97316',
    edge: '#8a2a0a',
    glow: '#fda4c0',
    metal: METALS.copper,
  },
  ice: {
    light: '#e0fbff',
    deep: '#38bdf8',
    edge: '#075985',
    glow: '#c7f5ff',
    metal: METALS.silver,
  },
};
