import type { Picture } from '../../engine/picture.ts';

/** How far apart the two ends of a broken outline may be, in parts of the width. */
const GAPS = [0, 0.004, 0.01, 0.025];

/** Makes the white around a jar see-through, up to its outline. A picture with other corners stays as it is. */
export function clearBackground({ width, height, rgba }: Picture): void {
  const last = width * height - 1;
  const corners = [0, width - 1, last - width + 1, last];
  const isOnWhite = corners.every((pixel) => {
    const [red = 0, green = 0, blue = 0, alpha = 0] = rgba.subarray(pixel * 4, pixel * 4 + 4);
    return Math.min(red, green, blue) >= 250 && alpha >= 240;
  });
  if (!isOnWhite) return;

  const white = new Uint8Array(width * height).map((_, pixel) => {
    const at = pixel * 4;
    return Math.min(rgba[at] ?? 0, rgba[at + 1] ?? 0, rgba[at + 2] ?? 0) >= 246 ? 1 : 0;
  });
  const outside = surroundings({ width, height, open: white }, corners);
  for (const [pixel, isOutside] of outside.entries()) {
    if (isOutside) rgba[pixel * 4 + 3] = 0;
  }
  takeWhiteFromEdge({ width, height, rgba }, outside);
}

/** The outermost pixels are half jar and half background: they get the jar's colour, and cover less. */
function takeWhiteFromEdge({ width, height, rgba }: Picture, outside: Uint8Array): void {
  const before = rgba.slice();
  const leastOf = (pixel: number) =>
    Math.min(before[pixel * 4] ?? 0, before[pixel * 4 + 1] ?? 0, before[pixel * 4 + 2] ?? 0);
  const beside = [1, -1, width, -width];
  const around = [...beside, width + 1, width - 1, -width + 1, -width - 1];

  for (let pixel = width; pixel < width * (height - 1); pixel++) {
    if (outside[pixel] || !beside.some((step) => outside[pixel + step])) continue;
    const inner = around.map((step) => pixel + step).filter((one) => !outside[one]);
    const solid = inner.reduce((a, b) => (leastOf(b) < leastOf(a) ? b : a), pixel);
    const cover = (255 - leastOf(pixel)) / (255 - leastOf(solid));
    if (solid === pixel || cover >= 1) continue;
    rgba.set(before.subarray(solid * 4, solid * 4 + 3), pixel * 4);
    rgba[pixel * 4 + 3] = Math.round(255 * cover);
  }
}

interface Field {
  readonly width: number;
  readonly height: number;
  /** 1 where the white may spread. */
  readonly open: Uint8Array;
}

/** The white around the jar: up to its outline, or around where every jar is when there is hardly one. */
function surroundings(field: Field, corners: readonly number[]): Uint8Array {
  if (!field.open.includes(0)) return field.open;
  for (const gap of GAPS) {
    const reached = flood(field, corners, Math.round(gap * field.width));
    if (!isInJar(reached, field)) return reached;
  }
  const open = field.open.map((one, pixel) => (isCore(pixel, field) ? 0 : one));
  return spread({ ...field, open }, corners);
}

/** What the white reaches without passing a gap: it keeps its distance from every outline, and comes near in the end. */
function flood(field: Field, corners: readonly number[], gap: number): Uint8Array {
  if (gap === 0) return spread(field, corners);
  const { open } = field;
  const shore = spread(
    field,
    [...open.keys()].filter((pixel) => !open[pixel]),
    gap,
  );
  const wide = spread(
    { ...field, open: open.map((one, pixel) => (shore[pixel] ? 0 : one)) },
    corners,
  );
  return spread(
    field,
    [...wide.keys()].filter((pixel) => wide[pixel]),
    gap,
  );
}

/** Walks from pixel to pixel, for so many steps. */
function spread(
  { width, height, open }: Field,
  from: readonly number[],
  steps = Number.POSITIVE_INFINITY,
): Uint8Array {
  const reached = new Uint8Array(width * height);
  let edge = from;
  for (const pixel of from) reached[pixel] = 1;
  for (let step = 0; step < steps && edge.length > 0; step++) {
    const next: number[] = [];
    const visit = (pixel: number) => {
      if (reached[pixel] || !open[pixel]) return;
      reached[pixel] = 1;
      next.push(pixel);
    };
    for (const pixel of edge) {
      const column = pixel % width;
      if (column > 0) visit(pixel - 1);
      if (column < width - 1) visit(pixel + 1);
      if (pixel >= width) visit(pixel - width);
      if (pixel < width * (height - 1)) visit(pixel + width);
    }
    edge = next;
  }
  return reached;
}

/** Whether the pixel lies in this part of the picture. */
function isWithin(
  pixel: number,
  { width, height }: Field,
  [left, top, right, bottom]: readonly [number, number, number, number],
): boolean {
  const [x, y] = [(pixel % width) / width, Math.floor(pixel / width) / height];
  return x >= left && x <= right && y >= top && y <= bottom;
}

/** Where every jar has its glass. */
const isInJar = (reached: Uint8Array, field: Field) =>
  reached.some((one, pixel) => one === 1 && isWithin(pixel, field, [0.48, 0.4, 0.52, 0.5]));

/** What is kept of a jar that has hardly any outline. */
const isCore = (pixel: number, field: Field) => isWithin(pixel, field, [0.22, 0.22, 0.78, 0.85]);
