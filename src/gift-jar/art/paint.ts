/*
 * Holds the colours of a vessel and turns them into SVG gradients. A palette goes into paints,
 * which builds each gradient from a list of stops and gives it a fixed id that shapes elsewhere
 * use as their fill. Colours are plain strings, and mixed works on their digits.
 */
import type { Art } from './curve.ts';

/** Polished metal: dark, middle, bright. */
export type Metal = readonly [dark: string, middle: string, bright: string];

/**
 * The colours light and deep pass through mixed, so they must be written as # and six hex digits.
 * A short form such as #fff would put NaN into the result.
 */
export interface Palette {
  /** Thin glass, thick glass, and the line where it turns away from the eye. */
  readonly light: string;
  readonly deep: string;
  readonly edge: string;
  /** The second colour, which comes in from the right and through the floor. */
  readonly glow: string;
  /** Rim and fittings. */
  readonly metal: Metal;
}

/**
 * The order dark, middle, bright counts, because polished and the bead paint read the colours by
 * position. The satisfies clause checks each row and still keeps the exact names as keys.
 */
export const METALS = {
  gold: ['#8a5312', '#e0a52f', '#fff1b8'],
  silver: ['#56657a', '#b4c2d3', '#f6faff'],
  steel: ['#3a4658', '#8795a8', '#eef3f9'],
  rose: ['#9b4a55', '#e9a3a0', '#ffeae4'],
  copper: ['#7a3210', '#dd8142', '#ffe0bd'],
  bronze: ['#4a2a12', '#a8692f', '#f0cd94'],
  wood: ['#5b3413', '#b07a3d', '#e8c490'],
  iron: ['#14161f', '#474c5e', '#a9b0c4'],
  night: ['#2b2466', '#8b7fe0', '#efeaff'],
  lacquer: ['#7a0f1d', '#d4293f', '#ffb09b'],
  cobalt: ['#1e3a8a', '#4470d6', '#dfe9ff'],
} as const satisfies Readonly<Record<string, Metal>>;

/** A colour between two others; `part` is how much of the second is in it. */
export function mixed(one: string, other: string, part: number): string {
  // The offsets 1, 3 and 5 are where red, green and blue start after the # sign.
  const channels = [1, 3, 5].map((at) => {
    const [a = 0, b = 0] = [one, other].map((colour) =>
      Number.parseInt(colour.slice(at, at + 2), 16),
    );
    // From #000000 to #888888 with part 0.42, each channel is 0 + 136 × 0.42 = 57.12, rounded to
    // 57, which is hex 39. A part outside 0 to 1 can leave the range of two digits.
    return Math.round(a + (b - a) * part);
  });
  // Padding keeps small values two digits long: 7 must become 07, or the channels after it would
  // shift.
  return `#${channels.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
}

/**
 * Offsets run from 0 to 1 and must not fall within a list, since SVG pulls a smaller one up to the
 * one before. Without an opacity the stop is solid.
 */
type Stop = readonly [offset: number, colour: string, opacity?: number];

const stops = (list: readonly Stop[]): Art =>
  list
    .map(
      ([at, colour, opacity = 1]) =>
        `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`,
    )
    .join('');

export const across = (id: string, ...list: readonly Stop[]): Art =>
  `<linearGradient id="${id}">${stops(list)}</linearGradient>`;

/**
 * An SVG gradient runs from left to right by default; x2 and y2 turn it to run from top to bottom
 * of the painted shape.
 */
export const down = (id: string, ...list: readonly Stop[]): Art =>
  `<linearGradient id="${id}" x2="0" y2="1">${stops(list)}</linearGradient>`;

export const ball = (id: string, ...list: readonly Stop[]): Art =>
  `<radialGradient id="${id}" cx=".42" cy=".36" r=".68" fx=".34" fy=".24">${stops(list)}</radialGradient>`;

/** Polished metal mirrors a bright room: light and dark in turns, never one ramp. */
const polished = (id: string, [dark, middle, bright]: Metal): Art =>
  across(
    id,
    [0, dark],
    [0.05, middle],
    [0.13, bright],
    [0.19, '#ffffff'],
    [0.25, bright],
    [0.37, middle],
    [0.5, dark],
    [0.56, middle],
    [0.72, bright],
    [0.8, middle],
    [0.9, '#ffffff'],
    [0.94, middle],
    [1, dark],
  );

/** The paints that glass and ornaments share. Each file carries its own. */
export function paints({ light, deep, edge, glow, metal }: Palette): Art {
  // Shapes refer to these ids as text, so a renamed one leaves them without their paint and raises
  // no error. The paints gold, window, coin, pearl and ruby ignore the palette; the others follow
  // it.
  return [
    polished('metal', metal),
    polished('gold', METALS.gold),
    across(
      'lip',
      [0, edge, 0.95],
      [0.05, light, 0.85],
      [0.14, '#ffffff', 0.98],
      [0.26, light, 0.6],
      [0.45, '#ffffff', 0.45],
      [0.62, deep, 0.6],
      [0.78, light, 0.7],
      [0.88, '#ffffff', 0.95],
      [0.95, light, 0.8],
      [1, edge, 0.95],
    ),
    down('rear', [0, light, 0.24], [0.5, deep, 0.3], [1, deep, 0.54]),
    down('window', [0, '#ffffff', 0.95], [0.5, '#ffffff', 0.55], [1, '#ffffff', 0.18]),
    down('solid', [0.28, deep, 0], [0.55, deep, 0.45], [1, edge, 0.9]),
    down('sink', [0.55, edge, 0], [0.82, edge, 0.35], [1, edge, 0.95]),
    across('glint', [0, '#ffffff', 0.95], [0.55, light, 0.35], [1, light, 0.05]),
    across('dusk', [0, glow, 0.1], [1, deep, 0.75]),
    across('second', [0, glow, 0], [0.6, glow, 0], [1, glow, 0.5]),
    `<radialGradient id="air" cy=".58" r=".6">${stops([
      [0, mixed(light, deep, 0.5), 0.46],
      [1, deep, 0.16],
    ])}</radialGradient>`,
    `<radialGradient id="pool">${stops([
      [0, glow, 0.6],
      [0.6, glow, 0.4],
      [1, glow, 0],
    ])}</radialGradient>`,
    ball('fur', [0, '#ffffff'], [0.45, light], [1, deep]),
    ball('jelly', [0, light], [0.5, deep], [1, edge]),
    ball('bead', [0, '#ffffff'], [0.4, metal[2]], [1, metal[1]]),
    ball('coin', [0, '#fffbe0'], [0.45, '#ffd95e'], [1, '#c98a1b']),
    ball('pearl', [0, '#ffffff'], [0.5, '#fdf3f7'], [1, '#c9b3c9']),
    ball('ruby', [0, '#ffd0d6'], [0.35, '#f43f5e'], [1, '#7f0d2a']),
  ].join('');
}
