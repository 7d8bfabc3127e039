/*
 * Paints a jar pixel by pixel into a transparent square. The words choose a look; its shape gives
 * half the width of the body at the height of each row, and some shapes add handles beyond it. A
 * pixel that belongs to the jar gets its colour in steps, each over the one before: blended glass,
 * then rim, base or wall, then the emblem, then the shine. Pixels outside are never written and
 * keep alpha 0.
 */
import {
  BASE,
  FOOT,
  halfWidthAt,
  type JarShape,
  MOUTH,
  RIM,
  WALL,
} from '../../engine/jarShapes.ts';
import type { Picture } from '../../engine/picture.ts';
import { inferStyleFromPrompt, type JarLook } from './jarFromWords.ts';

const SIZE = 256;
type Colour = JarLook['rim'];

/**
 * The sides that have a handle, as the sign of the distance from the middle: -1 is left, 1 is
 * right.
 */
const HANDLES: Readonly<Partial<Record<JarShape, readonly number[]>>> = {
  teacup: [1],
  cauldron: [-1, 1],
  incense_burner: [-1, 1],
};

export interface JarWords {
  readonly prompt: string;
  readonly styleSuggestion: string;
  /** The colour of the character picture, which becomes an emblem on the belly. */
  readonly accent?: Colour | undefined;
}

/** A glass jar that the desk draws by itself, in the shape and the colours that the words name. */
export function renderProceduralJarRgba({ prompt, styleSuggestion, accent }: JarWords): Picture {
  const look = inferStyleFromPrompt(`${prompt} ${styleSuggestion}`, accent);
  const rgba = new Uint8Array(SIZE * SIZE * 4);
  for (let row = 0; row < SIZE; row++) {
    // Divided by SIZE - 1, so that the last row lies exactly at 1.
    const y = row / (SIZE - 1);
    if (y < MOUTH || y > FOOT) continue;
    const half = halfWidthAt(look.shapeKind, y);
    for (let column = 0; column < SIZE; column++) {
      const dx = column / (SIZE - 1) - 0.5;
      const isHandle = onHandle(look.shapeKind, dx, y, half);
      if (Math.abs(dx) > half && !isHandle) continue;
      rgba.set(pixelOf(look, { dx, y, half, isHandle }, accent), (row * SIZE + column) * 4);
    }
  }
  return { width: SIZE, height: SIZE, rgba };
}

function onHandle(shape: JarShape, dx: number, y: number, half: number): boolean {
  if (y < 0.3 || y > 0.64 || !HANDLES[shape]?.includes(Math.sign(dx))) return false;
  // An arch that is 1 at height 0.47 and 0 from 0.16 above or below it. At its widest the handle
  // lies 0.032 to 0.075 away from the body. Where the arch is 0, the two conditions exclude each
  // other and nothing is drawn. Without the maximum, the root would be NaN there.
  const bend = Math.sqrt(Math.max(0, 1 - ((y - 0.47) / 0.16) ** 2));
  const away = Math.abs(dx) - half;
  return away > 0.032 * bend && away <= 0.075 * bend;
}

interface Place {
  readonly dx: number;
  readonly y: number;
  readonly half: number;
  readonly isHandle: boolean;
}

const mix = (a: Colour, b: Colour, share: number): Colour => [
  Math.round(a[0] + (b[0] - a[0]) * share),
  Math.round(a[1] + (b[1] - a[1]) * share),
  Math.round(a[2] + (b[2] - a[2]) * share),
];

function pixelOf(look: JarLook, place: Place, accent?: Colour): readonly number[] {
  const { dx, y, half, isHandle } = place;
  const { primary, secondary, rim } = look;
  // The second colour grows from nothing at the mouth to 45 percent at the foot.
  const base = mix(primary, secondary, (0.45 * (y - MOUTH)) / (FOOT - MOUTH));
  // Handles lie beyond the half width, hence the cap at 1.
  const edge = Math.min(1, Math.abs(dx) / half);
  // Clearest in the middle: alpha goes from 112 there up to 200 at the edge.
  let [colour, alpha]: [Colour, number] = [base, Math.round(112 + 88 * edge)];
  // Handles have to be caught here, since their edge of 1 would otherwise make them a wall.
  if (isHandle || y <= RIM || y >= BASE) {
    [colour, alpha] = [mix(base, rim, 0.75), 248];
  } else if (edge >= WALL) {
    const wall = (channel: 0 | 1 | 2) =>
      Math.min(255, Math.round(0.82 * base[channel] + 0.28 * rim[channel]));
    [colour, alpha] = [[wall(0), wall(1), wall(2)], 236];
  }
  // Measured in radii of the emblem: up to 0.78 it has the accent, from there to 1 a ring in the
  // colour of the rim.
  const emblem = Math.hypot(dx, y - 0.46) / 0.095;
  if (accent && emblem <= 1) [colour, alpha] = [emblem > 0.78 ? rim : accent, 238];

  const shine = shineAt(place);
  // Shine moves the colour at most three quarters of the way to white and leaves alpha alone.
  return [...(shine > 0.05 ? mix(colour, [255, 255, 255], 0.75 * shine) : colour), alpha];
}

/** A streak on the left of the glass, and a fainter one on the right. */
function shineAt({ dx, y, half }: Place): number {
  // Brightest at 58 percent of the half width, so the streak follows the curve of the jar; 0.038
  // away from there it has fallen to about 37 percent.
  const left = y > 0.22 && y < 0.8 ? Math.exp(-(((dx + 0.58 * half) / 0.038) ** 2)) : 0;
  const right = y > 0.25 && y < 0.78 ? 0.75 * Math.exp(-(((dx - 0.62 * half) / 0.028) ** 2)) : 0;
  return Math.min(1, left + right);
}
