export type JarShape = 'crystal_jar' | 'lotus_bowl' | 'cauldron' | 'incense_burner' | 'teacup';

/** The jars that the desk draws reach from the mouth to the foot, in parts of the picture's height. */
export const [MOUTH, FOOT] = [0.14, 0.9];
/** Where the rim ends and the base begins. */
export const [RIM, BASE] = [0.205, 0.82];
/** Where the glass ends and the wall begins, on the way from the middle to the outline. */
export const WALL = 0.82;

/** From the mouth at 0 to the foot at 1. */
const PROFILES: Readonly<Record<JarShape, (t: number) => number>> = {
  lotus_bowl: (t) => (t < 0.08 ? 0.25 + 0.4 * t : 0.28 + 0.14 * Math.sin(Math.PI * t) - 0.06 * t),
  cauldron: (t) => (t < 0.09 ? 0.24 - 0.25 * (0.09 - t) : 0.23 + 0.16 * Math.sin(Math.PI * t)),
  incense_burner: (t) => (t < 0.1 ? 0.24 : 0.24 + 0.13 * Math.sin(0.95 * Math.PI * t)),
  teacup: (t) => (t < 0.08 ? 0.27 : 0.27 * (1 - 0.26 * t) + 0.08 * Math.sin(Math.PI * t)),
  crystal_jar(t) {
    if (t < 0.08) return 0.22 + 0.18 * (0.08 - t);
    if (t < 0.16) return 0.21 + 0.8 * (t - 0.08);
    return 0.27 + 0.11 * Math.sin(0.92 * Math.PI * (t - 0.12));
  },
};

/** Half the width of a jar's body at this height, in parts of the picture's width. */
export function halfWidthAt(shape: JarShape, y: number): number {
  return PROFILES[shape]((y - MOUTH) / (FOOT - MOUTH));
}
