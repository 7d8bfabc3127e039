/** Where things are in the picture of a jar. Unless it says otherwise, in fractions of the picture. */

export interface JarPoint {
  readonly x: number;
  readonly y: number;
}

export interface JarMouth {
  readonly left: number;
  readonly right: number;
  readonly y: number;
}

export interface JarBounds extends JarPoint {
  readonly width: number;
  readonly height: number;
}

/** [x, y] in percent of the picture. */
export type WallPoint = readonly [x: number, y: number];

/** What the gifts bounce off. */
export interface JarWalls {
  readonly left: readonly WallPoint[];
  readonly right: readonly WallPoint[];
  readonly floor: readonly WallPoint[];
}
