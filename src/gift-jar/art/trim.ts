/*
 * Draws a variant's ornament around the rim of a vessel, and a metal belt at its foot when it
 * stands flat. `trimOf` measures the neck at two heights, builds a small surface from just that
 * strip, and lets `RIMS` choose the function that decorates it.
 */
import { type Art, CENTRE, line } from './curve.ts';
import type { Palette } from './paint.ts';
import { blossom, leaf, sparkle } from './parts/nature.ts';
import { around, belt, put, shape, stroke, wave } from './parts/pen.ts';
import { type Surface, surfaceOf } from './surface.ts';
import type { VariantId } from './variants.ts';

function sakura(rim: Surface, y: number): Art {
  const flower = (round: number, size: number, drop = 0) => {
    const [x, height] = rim.at(round, y + drop);
    return put([x, height, size, round * 90], blossom());
  };
  return flower(-0.72, 0.62, 8) + flower(-0.42, 0.85, 4) + flower(-0.12, 0.55) + flower(0.8, 0.7);
}

function jade(rim: Surface, y: number): Art {
  const [x, height] = rim.at(0.56, y);
  return put(
    [x, height, 0.62, 20],
    leaf('#34d399', '#065f46'),
    put([0, 0, 1, 62], leaf('#6ee7b7', '#065f46')),
    put([0, 0, 0.9, 128], leaf('#10b981', '#065f46')),
  );
}

const galaxy = (rim: Surface, y: number): Art =>
  around(rim, y, 7, (index) => put([0, 0, index % 2 ? 0.7 : 1.05], sparkle('#fff6c9', 24)));

const sunset = (rim: Surface, y: number): Art =>
  stroke(wave(rim, y, 7, 9), '#7a1f3d', 9) + stroke(wave(rim, y, 7, 9), '#ffd257', 5);

const ICICLES = [34, 62, 26, 48, 74, 30, 56, 24, 66, 40, 28];

/**
 * Ignores the height that the others get and hangs from the strip's lower edge. The white line
 * comes last, since it covers the blunt tops of the icicles.
 */
const ice = (rim: Surface): Art =>
  around(rim, rim.floor, ICICLES.length, (index) => {
    const long = ICICLES[index] ?? 0;
    return (
      shape(`M-17-8L0 ${long}L17-8Z`, '#e9fcff', '#38a9dd', 3) +
      stroke(`M-5 0L-1 ${long * 0.6}`, '#fff', 4)
    );
  }) + stroke(line(rim.arc(rim.floor - 2)), '#f4feff', 13);

const RIMS: Readonly<Record<VariantId, (rim: Surface, y: number) => Art>> = {
  sakura,
  jade,
  galaxy,
  sunset,
  ice,
};

/** What grows around the rim of a variant, and the ring that it stands on; a vessel with a tip has none. */
export function trimOf(
  variant: VariantId,
  surface: Surface,
  lip: number,
  { metal: [dark] }: Palette,
): Art {
  const { top, floor, isFlat, neck } = surface;
  // Turns the outermost points of the neck's ring back into a radius and a shift: ends at `CENTRE`
  // - 200 and `CENTRE` + 240 give 220 and 20.
  const station = (y: number) => {
    const [left = 0, right = 0] = [neck(y)[0]?.[0], neck(y).at(-1)?.[0]];
    return [y, (right - left) / 2, (left + right) / 2 - CENTRE] as const;
  };
  // The ornaments see only this strip, so the shape of the wall below can't widen them.
  const rim = surfaceOf([station(top), station(top + lip)]);
  const foot = isFlat ? belt(surface, floor - 24, floor - 2, 'url(#metal)', dark) : '';
  return foot + RIMS[variant](rim, top + lip * 0.55);
}
