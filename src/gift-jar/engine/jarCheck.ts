import { downsampleAlphaToGrid100 } from './alphaGrid.ts';
import { findInterior } from './interiorRows.ts';
import { type JarGeometry, layOut } from './jarLayout.ts';
import type { Picture } from './picture.ts';

export interface CheckedJar {
  /** Nothing when the picture shows no jar. */
  readonly geometry: JarGeometry | undefined;
  /** Parts of the picture, from 0 to 1. */
  readonly transparentRatio: number;
  readonly interiorAreaRatio: number;
}

export const NO_JAR = 'Ảnh hũ không đạt chuẩn tách nền hoặc lòng hũ quá hẹp.';

const VISIBLE = 24;
/** Walls, rim and base cover more than the glass between them, however strong that is. */
const SOLID = 200;

/** A second opinion on a jar whose inside can't be measured: its glass only has to be clearer than its walls. */
export function checkJarPicture(picture: Picture): CheckedJar {
  const grid = downsampleAlphaToGrid100(picture);
  const rows = findInterior(grid, SOLID);
  const inside = rows.reduce((sum, { left, right }) => sum + right - left, 0);
  const [first] = rows;
  const isJar = first && rows.length >= 8;
  return {
    geometry: isJar ? layOut({ rows, axis: (first.left + first.right) / 2, picture }) : undefined,
    transparentRatio: grid.filter((alpha) => alpha <= VISIBLE).length / grid.length,
    interiorAreaRatio: inside / grid.length,
  };
}
