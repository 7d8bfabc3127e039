/*
 * Makes two pictures of the same size out of one, both starting as copies of its pixels, and
 * changes nothing in them but alpha. For every row, the outline is cut into spans at that height.
 * Pixels outside the spans stay whole in front and vanish from the back; pixels inside are held to
 * a middling alpha behind and mostly thinned in front. The outline counts in shares of width and
 * height, so rows and columns are divided before they are compared with it.
 */
import type { Picture } from '../../engine/picture.ts';
import type { JarPoint } from '../../geometry.ts';
import { isReflection } from './glass.ts';

const SOLID = 220;

/** Cuts the picture of a jar into what lies behind the gifts and what lies before them. */
export function splitJarLayers(picture: Picture, inside: readonly JarPoint[]) {
  const { width, height, rgba } = picture;
  if (rgba.length < width * height * 4) {
    throw new Error('Dữ liệu RGBA không hợp lệ cho splitJarLayers');
  }
  // Real copies, since alpha is written here while the original is still being read. Bytes beyond
  // the last pixel are dropped.
  const [back, front] = [rgba.slice(0, width * height * 4), rgba.slice(0, width * height * 4)];
  const spansOf = insideSpans(inside);
  for (let row = 0; row < height; row++) {
    const spans = spansOf(row / height);
    for (let column = 0; column < width; column++) {
      const x = column / width;
      const at = (row * width + column) * 4;
      if (!spans.some(([from, to]) => x >= from && x < to)) {
        back[at + 3] = 0;
        continue;
      }
      const alpha = rgba[at + 3] ?? 0;
      // Alpha 255 gives 216 and is held at 110, 100 gives 85, and 0 is raised to 70, so even clear
      // glass leaves something behind the gifts.
      back[at + 3] = between(Math.floor(0.85 * alpha), 70, 110);
      if (alpha >= SOLID) continue;
      // A reflection stays bright enough to be seen over the gifts. Other glass becomes a thin
      // veil: alpha 50 gives 20, and 200 stops at 38.
      front[at + 3] = isReflection(rgba[at] ?? 0, rgba[at + 1] ?? 0, rgba[at + 2] ?? 0, 220)
        ? between(alpha, 25, 150)
        : Math.min(38, Math.floor(0.4 * alpha));
    }
  }
  return { back: { width, height, rgba: back }, front: { width, height, rgba: front } };
}

const between = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value));

type Span = readonly [from: number, to: number];

/** The parts of a line that lie inside, from each left border up to the right one. */
function insideSpans(outline: readonly JarPoint[]): (y: number) => readonly Span[] {
  // Index 0 is paired with the last point, which closes the outline.
  const edges = outline.map((point, index) => [point, outline.at(index - 1) ?? point] as const);
  return (y) => {
    const crossings = edges
      .filter(([a, b]) => a.y > y !== b.y > y)
      .map(([a, b]) => ((b.x - a.x) * (y - a.y)) / (b.y - a.y) + a.x)
      .sort((a, b) => a - b);
    return crossings.flatMap((from, index) => {
      const to = crossings[index + 1];
      // Crossings at 0.2, 0.4, 0.6 and 0.8 give the spans 0.2 to 0.4 and 0.6 to 0.8; the gap
      // between them is outside.
      return index % 2 === 0 && to !== undefined ? [[from, to] as const] : [];
    });
  };
}
