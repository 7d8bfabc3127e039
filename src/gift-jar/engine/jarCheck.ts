import { downsampleAlphaToGrid100 } from './alphaGrid.ts';
import { findInterior } from './interiorRows.ts';
import { type JarGeometry, layOut } from './jarLayout.ts';
import type { Picture } from './picture.ts';

interface JarAreas {
  /** Parts of the picture, from 0 to 1. */
  readonly transparentRatio: number;
  readonly interiorAreaRatio: number;
}

export type CheckedJar =
  | (JarGeometry & JarAreas & { readonly ok: true })
  | (JarAreas & { readonly ok: false; readonly error: string });

const VISIBLE = 24;
/** Walls, rim and base cover more than the glass between them, however strong that is. */
const SOLID = 200;

/** A second opinion on a jar whose inside can't be measured: its glass only has to be clearer than its walls. */
export function checkJarPicture(picture: Picture): CheckedJar {
  const grid = downsampleAlphaToGrid100(picture);
  const rows = findInterior(grid, SOLID);
  const inside = rows.reduce((sum, { left, right }) => sum + right - left, 0);
  const areas = {
    transparentRatio: grid.filter((alpha) => alpha <= VISIBLE).length / grid.length,
    interiorAreaRatio: inside / grid.length,
  };
  const [first] = rows;
  if (!first || rows.length < 8) {
    return { ...areas, ok: false, error: 'Ảnh hũ không đạt chuẩn tách nền hoặc lòng hũ quá hẹp.' };
  }
  const axis = (first.left + first.right) / 2;
  return { ...layOut({ rows, axis, picture }), ...areas, ok: true };
}
