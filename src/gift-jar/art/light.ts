/*
 * Builds the highlights of the near glass as one SVG string. The floor comes first, and then the
 * walls take one of three ways: bent, faceted or with mirrored windows. The gradients are named by
 * id only, so the paints from paint.ts must be in the same picture.
 */
import { type Art, line } from './curve.ts';
import { facets } from './facets.ts';
import type { Palette } from './paint.ts';
import { feathered, haze, softLine } from './soft.ts';
import type { Surface } from './surface.ts';
import type { Vessel } from './vessel.ts';

/** What the room leaves on the near glass: windows, a bright line inside the edge, and light in the floor. */
export function lights(vessel: Vessel, surface: Surface, under: number): Art {
  const { palette, faces = 0, cut = 'gem', isBent = false } = vessel;
  const { floor, gleam, isFlat } = surface;
  const ground = isFlat ? thickFloor(surface, palette) : haze('url(#sink)', 74, 10, 0.9, 5);
  // A bent vessel leaves here, so its faces, cut and under have no effect on the walls.
  if (isBent) return ground + bentLights(vessel, surface);

  return `${ground}
    <path d="${gleam(-0.945, 0.022, under, floor - 20)}" fill="#fff" opacity=".7"/>
    <path d="${gleam(0.95, 0.02, under, floor - 20)}" fill="${palette.light}" opacity=".8"/>
    ${faces > 1 ? facets(surface, faces, palette, cut) : windows(vessel, surface, under)}`;
}

/** A lamp and a window, mirrored on the left; what is left of them on the right. */
function windows({ shine }: Vessel, { top, floor, gleam }: Surface, under: number): Art {
  const depth = floor - top;
  // A given shine replaces both heights. Otherwise, with top 200, under 300 and floor 900, depth
  // is 700, high is 377 and low is 795. The lamp then ends at 502.4 and the window starts 12
  // lower.
  const [high, low] = shine ?? [under + depth * 0.11, floor - depth * 0.15];
  const tall = low - high;
  const bar = high + tall * 0.3;
  return `<path d="${gleam(-0.73, 0.2, high, bar)}" fill="#fff" opacity=".9"/>
    <path d="${gleam(-0.73, 0.2, bar + 12, low)}" fill="url(#window)"/>
    <path d="${gleam(-0.56, 0.045, high + 14, low - tall * 0.2)}" fill="url(#window)" opacity=".65"/>
    <path d="${gleam(0.84, 0.07, high + tall * 0.08, low + tall * 0.04)}" fill="#fff" opacity=".6"/>
    ${feathered(0.15, 4, (step, one) => `<path d="${gleam(0.6, 0.24 + 0.05 * step, high, low)}" fill="#fff" opacity="${one}"/>`)}`;
}

/** The same along a wall that bends. */
function bentLights({ shine: [from, to] = [0.26, 0.5] }: Vessel, { rail }: Surface): Art {
  const glint = (
    round: -1 | 1,
    distance: number,
    start: number,
    end: number,
    width: number,
    opacity: number,
  ) =>
    `<path d="${line(rail(round, distance, start, end))}" stroke-width="${width}" opacity="${opacity}"/>`;
  // Here shine holds positions along the rail, not heights as in windows. The default 0.26 to 0.5
  // gives a long glint up to about 0.418, a gap, and a short one from about 0.466.
  const long = to - from;
  // The group carries the colour and the round caps for the glints inside, which set only width
  // and opacity.
  return `<g fill="none" stroke="#fff" stroke-linecap="round" stroke-linejoin="round">
    ${glint(-1, 13, 0.06, 0.97, 5, 0.7)}
    ${glint(1, 13, 0.06, 0.97, 5, 0.6)}
    ${glint(-1, 50, from, from + long * 0.66, 26, 0.9)}
    ${glint(-1, 50, from + long * 0.86, to, 22, 0.7)}
    ${glint(1, 38, from + long * 0.6, to + long * 0.3, 12, 0.5)}
  </g>`;
}

/** Light gathers in the solid glass that the vessel stands on. */
function thickFloor({ top, floor, hoop, arc }: Surface, { light, glow }: Palette): Art {
  const depth = floor - top;
  // Measured up from the floor in shares of the height: with top 200 and floor 900 the bright
  // lines lie at 882.5, inside the solid band that starts at 816.
  const low = floor - depth * 0.025;
  return `<path d="${hoop(floor - depth * 0.12, floor)}" fill="url(#solid)"/>
    <path d="${line(arc(floor - depth * 0.05, 1, -0.93, 0.93))}" fill="none" stroke="${light}" stroke-width="5" opacity=".8"/>
    ${softLine(line(arc(low, 1, -0.8, 0.8)), glow, 15, 8, 0.8)}
    ${softLine(line(arc(low, 1, -0.72, -0.2)), '#fff', 8, 3, 0.9)}
    <path d="${line(arc(low, 1, 0.5, 0.66))}" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" opacity=".8"/>`;
}
