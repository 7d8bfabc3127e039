import type { Picture } from '../../engine/picture.ts';
import { clearBackground } from './background.ts';
import { isReflection } from './glass.ts';

/**
 * Clears what an image service leaves opaque: the white around a jar, and glass that no gift would be seen through.
 * A second time it finds nothing to do.
 */
export function ensureJarAlphaTransparency({ width, height, rgba }: Picture): Picture {
  const picture = { width, height, rgba: rgba.slice() };
  clearBackground(picture);
  thinGlass(picture);
  return picture;
}

/** What covers less is left alone. The outline follows it, so that it is the same in a picture that is clean already. */
const SEEN = 20;
const [REFLECTION, GLASS] = [150, 60];

/** Lets the gifts be seen through the belly, less and less towards walls, neck and floor. */
function thinGlass({ width, height, rgba }: Picture): void {
  const lines = outlineOf({ width, height, rgba });
  const upper = lines.filter(({ y }) => y > 0.3 && y < 0.45);
  const axis = middleOf(upper.map(({ left, right }) => (left + right) / 2));

  for (const { row, y, left } of lines) {
    const half = axis - left;
    const down = ramp(y, 0.28, 0.36) * ramp(1 - y, 0.18, 0.25);
    if (down === 0) continue;
    for (let column = Math.ceil(axis - half); column < axis + half; column++) {
      const at = (row * width + column) * 4;
      const alpha = rgba[at + 3] ?? 0;
      const clear = down * ramp(1 - Math.abs(column - axis) / half, 0.08, 0.24);
      if (alpha <= SEEN || clear === 0) continue;
      const most = isReflection(rgba[at] ?? 0, rgba[at + 1] ?? 0, rgba[at + 2] ?? 0, 235)
        ? REFLECTION
        : GLASS;
      rgba[at + 3] = Math.min(alpha, Math.round(255 - clear * (255 - most)));
    }
  }
}

/** From 0 to 1 between both values, without an edge. */
function ramp(value: number, from: number, to: number): number {
  const way = Math.min(1, Math.max(0, (value - from) / (to - from)));
  return way * way * (3 - 2 * way);
}

function middleOf(values: readonly number[]): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;
}

interface Line {
  readonly row: number;
  /** The same, as a part of the height. */
  readonly y: number;
  readonly left: number;
  readonly right: number;
}

/** Where something is to be seen, row by row. */
function outlineOf({ width, height, rgba }: Picture): readonly Line[] {
  const lines: Line[] = [];
  for (let row = 0; row < height; row++) {
    const isSeen = (column: number) => (rgba[(row * width + column) * 4 + 3] ?? 0) > SEEN;
    let [left, right] = [0, width - 1];
    while (left < width && !isSeen(left)) left++;
    while (right > left && !isSeen(right)) right--;
    if (left < right) lines.push({ row, y: row / height, left, right });
  }
  return lines;
}

/** The same jar as gifts meet it: a reflection on its glass is no wall. */
export function withoutReflections({ width, height, rgba }: Picture): Picture {
  const plain = rgba.slice();
  for (let at = 0; at < plain.length; at += 4) {
    const alpha = plain[at + 3] ?? 0;
    if (alpha <= GLASS || alpha > REFLECTION) continue;
    if (isReflection(plain[at] ?? 0, plain[at + 1] ?? 0, plain[at + 2] ?? 0, 235))
      plain[at + 3] = GLASS;
  }
  return { width, height, rgba: plain };
}
