import { type Art, area, CENTRE, HEIGHT, type Point, rows, steps } from './curve.ts';

/**
 * Half the vessel's width along its wall, from the mouth to the floor, and how far its middle lies
 * beside the picture's. The wall may climb again, as over the lobes of a heart; the same point
 * twice makes a corner.
 */
export type Profile = readonly (readonly [y: number, radius: number, shift?: number])[];

/** A profile as text, its points parted by commas. */
export const wall = (text: string): Profile =>
  rows(text).map(([y = 0, radius = 0, shift = 0]) => [y, radius, shift]);

/** How far the eye looks into the jar from above: a ring's height over its width. */
const TILT = 0.13;

type Station = readonly [y: number, radius: number, shift: number];

const distance = (from: Station, to: Station) =>
  Math.hypot(to[0] - from[0], to[1] - from[1], to[2] - from[2]);

const apart = ([x, y]: Point, other?: Point) =>
  other ? Math.hypot(x - other[0], y - other[1]) : Number.POSITIVE_INFINITY;

/** A smooth curve through the profile, as points that lie close together. */
function smooth(profile: readonly Station[]): readonly Station[] {
  return profile.flatMap((from, index): readonly Station[] => {
    const to = profile[index + 1];
    const long = to ? distance(from, to) : 0;
    if (!to || long === 0) return [from];

    const [before, after] = [profile[index - 1] ?? from, profile[index + 2] ?? to];
    // Near points bend the curve less than far ones, which keeps it from running over itself.
    const start = long / (distance(before, from) + long);
    const end = long / (long + distance(to, after));
    return steps(0, 0.95, 19).map((t) => {
      const mix = (part: 0 | 1 | 2) => {
        const leave = (to[part] - before[part]) * start;
        const arrive = (after[part] - from[part]) * end;
        const way = to[part] - from[part];
        return (
          from[part] +
          t * (leave + t * (3 * way - 2 * leave - arrive + t * (leave + arrive - 2 * way)))
        );
      };
      return [mix(0), Math.max(0, mix(1)), mix(2)];
    });
  });
}

/** The profile itself, with points that lie close together. */
function straight(profile: readonly Station[]): readonly Station[] {
  return profile.flatMap((from, index): readonly Station[] => {
    const to = profile[index + 1];
    if (!to) return [from];
    return steps(0, 0.9, 9).map((t) => {
      const mix = (part: 0 | 1 | 2) => from[part] + (to[part] - from[part]) * t;
      return [mix(0), mix(1), mix(2)];
    });
  });
}

/** The widest place at each height: there lies what is on the glass. */
function widest(wall: readonly Station[]): (y: number) => Station {
  const at: Station[] = [];
  for (const [index, from] of wall.entries()) {
    const to = wall[index + 1] ?? from;
    const [low, high] = [Math.min(from[0], to[0]), Math.max(from[0], to[0])];
    for (let y = Math.floor(low); y <= Math.ceil(high); y++) {
      const part =
        from[0] === to[0] ? 0 : Math.min(1, Math.max(0, (y - from[0]) / (to[0] - from[0])));
      const radius = from[1] + (to[1] - from[1]) * part;
      if (radius >= (at[y]?.[1] ?? 0)) at[y] = [y, radius, from[2] + (to[2] - from[2]) * part];
    }
  }
  const heights = Object.keys(at).map(Number);
  const [first = 0, last = HEIGHT] = [heights[0], heights.at(-1)];
  return (y) => at[Math.round(Math.min(last, Math.max(first, y)))] ?? [y, 0, 0];
}

/** Everything on the glass is placed by its height and by how far round it lies, from -1 to 1. */
export function surfaceOf(profile: Profile, faces = 0) {
  const corners = profile.map(([y, radius, shift = 0]): Station => [y, radius, shift]);
  const curve = faces ? straight(corners) : smooth(corners);
  const station = widest(curve);
  const top = corners[0]?.[0] ?? 0;
  const end = corners.at(-1) ?? [HEIGHT, 0, 0];
  const highest = Math.min(...curve.map(([y]) => y));
  const floor = Math.max(...curve.map(([y]) => y));

  // A single face is a flat front: nothing on it bulges.
  const tilt = faces === 1 ? 0 : TILT;
  const place = ([y, radius, shift]: Station, round: number, side = 1): Point => [
    CENTRE + shift + round * radius,
    y + side * tilt * radius * Math.sqrt(Math.max(0, 1 - round * round)),
  ];
  const ring = (from: Station, side: number, start: number, stop: number) =>
    steps(Math.asin(start), Math.asin(stop), faces || 24).map((angle) =>
      place(from, Math.sin(angle), side),
    );
  const at = (round: number, y: number, side = 1): Point => {
    const [, radius, shift] = station(y);
    return place([y, radius, shift], round, side);
  };
  const mouth = corners[0] ?? [0, 0, 0];
  const arc = (y: number, side = 1, start = -1, stop = 1): readonly Point[] => {
    const [, radius, shift] = y === top ? mouth : y === end[0] ? end : station(y);
    return ring([y, radius, shift], side, start, stop);
  };
  /** A ring near the mouth, which may stand between shoulders that are as high. */
  const neck = (y: number, side = 1): readonly Point[] => {
    const next = curve.findIndex((here) => here[0] >= y);
    const [from, to] = [curve[Math.max(0, next - 1)] ?? mouth, curve[next] ?? end];
    const part = to[0] === from[0] ? 0 : (y - from[0]) / (to[0] - from[0]);
    const mix = (index: 1 | 2) => from[index] + (to[index] - from[index]) * part;
    return ring([y, mix(1), mix(2)], side, -1, 1);
  };
  const wall = (round: number) => curve.map((here) => place(here, round));

  return {
    top,
    floor,
    highest,
    outlineWidth: 2 * Math.max(...curve.map(([, radius]) => radius)),
    /** Whether the vessel stands on a floor, and not on a tip. */
    isFlat: end[1] > 60 && end[0] > floor - 4,
    radius: (y: number) => station(y)[1],
    middle: (y: number) => CENTRE + station(y)[2],
    at,
    arc,
    wall,
    /** The whole vessel as it is seen, from the far side of the mouth to the near side of the floor. */
    outline: area([
      ...wall(-1),
      ...ring(end, 1, -1, 1),
      ...[...wall(1)].reverse(),
      ...[...ring(mouth, -1, -1, 1)].reverse(),
    ]),
    /** What a lamp or a window leaves on the glass: a strip that follows the wall, with round ends. */
    gleam(round: number, width: number, from: number, to: number): Art {
      // Closer at the ends, which are round.
      const heights = steps(0, Math.PI, 32).map((angle) => (1 - Math.cos(angle)) / 2);
      const edge = (side: number) =>
        heights.map((t) => {
          const half = (width / 2) * (1 - Math.abs(2 * t - 1) ** 14) ** 0.5;
          return at(round + side * half, from + (to - from) * t);
        });
      return area([...edge(-1), ...edge(1).reverse()]);
    },
    /** A line inside the wall, at the same distance all along; the ends are parts of its length. */
    rail(round: -1 | 1, distance: number, from: number, to: number): readonly Point[] {
      const points = wall(round).filter((point, index, all) => apart(point, all[index - 1]) > 0.5);
      let way = 0;
      const passed = points.map((point, index) => {
        if (index > 0) way += apart(point, points[index - 1]);
        return way;
      });
      return points.flatMap(([x, y], index): readonly Point[] => {
        const part = (passed[index] ?? 0) / way;
        if (part < from || part > to) return [];

        const before = points[Math.max(0, index - 3)] ?? [x, y];
        const after = points[Math.min(points.length - 1, index + 3)] ?? [x, y];
        const [across, along] = [after[0] - before[0], after[1] - before[1]];
        const shift = (round * distance) / (Math.hypot(across, along) || 1);
        return [[x - shift * along, y + shift * across]];
      });
    },
    neck,
    /** A hoop around the mouth. */
    collar: (from: number, to: number, side = 1): Art =>
      area([...neck(from, side), ...[...neck(to, side)].reverse()]),
    /** A hoop around the vessel, on its near or its far side. */
    hoop: (from: number, to: number, side = 1): Art =>
      area([...arc(from, side), ...[...arc(to, side)].reverse()]),
  };
}

export type Surface = ReturnType<typeof surfaceOf>;
