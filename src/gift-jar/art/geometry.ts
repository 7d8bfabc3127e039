import { fixed, HEIGHT, type Point, WIDTH } from './curve.ts';
import type { Surface } from './surface.ts';

/** What the gifts bounce off: points in percent of the picture, from the same wall as the drawing. */
interface JarWalls {
  readonly left: readonly Point[];
  readonly right: readonly Point[];
  readonly floor: readonly Point[];
}

/** How thick the glass is, and the floor as a part of the height. */
const GLASS = 15;
const FLOOR = 0.04;

/** Where the gifts come in from, above the picture. */
const SKY = -45;

const percent = ([x, y]: Point): Point => [fixed((x / WIDTH) * 100), fixed((y / HEIGHT) * 100)];

/** The walls end where the vessel is deepest; the floor leads from there to there. */
export function wallsOf({ top, floor, rail, isFlat }: Surface): JarWalls {
  const ground = floor - (floor - top) * FLOOR;
  const side = (round: -1 | 1) => {
    const points = rail(round, GLASS, 0, 1);
    const end = points.findIndex(([, y]) => y >= ground);
    const sky: Point = [points[0]?.[0] ?? 0, (SKY * HEIGHT) / 100];
    const beyond = points.slice(end).map(([x, y]): Point => [x, Math.min(y, ground)]);
    return {
      wall: [sky, ...simplify(points.slice(0, end))].map(percent),
      beyond: simplify(beyond),
      end: beyond[0]?.[0] ?? 0,
    };
  };
  const [left, right] = [side(-1), side(1)];
  const bottom = isFlat
    ? [left, right].map((one): Point => [one.end, ground])
    : [...left.beyond, ...[...right.beyond].reverse()];
  return { left: left.wall, right: right.wall, floor: bottom.map(percent) };
}

/** The same line with as few points as keep it within two pixels of where it was. */
function simplify(points: readonly Point[]): readonly Point[] {
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last || points.length < 3) return points;

  const [width, height] = [last[0] - first[0], last[1] - first[1]];
  const length = Math.hypot(width, height);
  const away = points.map(([x, y]) =>
    length > 0
      ? Math.abs((x - first[0]) * height - (y - first[1]) * width) / length
      : Math.hypot(x - first[0], y - first[1]),
  );
  const far = away.indexOf(Math.max(...away));
  if ((away[far] ?? 0) < 2) return [first, last];
  return [...simplify(points.slice(0, far + 1)), ...simplify(points.slice(far)).slice(1)];
}
