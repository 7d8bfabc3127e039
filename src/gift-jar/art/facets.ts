/*
 * Draws the light on a faceted jar as SVG paths, in one of two cuts. Both count places from 0 to
 * the number of faces, turn them into positions round the jar with border, and let the surface's
 * at give the point at a height, so the faces follow the silhouette. Gem lays rows of small faces
 * from collar to floor; prism draws upright panes.
 */
import { type Art, area, fixed, line, steps } from './curve.ts';
import type { Palette } from './paint.ts';
import type { Surface } from './surface.ts';

/** Light on flat faces. */
export const facets = (
  surface: Surface,
  count: number,
  palette: Palette,
  cut: 'gem' | 'prism',
): Art => (cut === 'gem' ? gem : prism)(surface, count, palette);

/** How far round the border between two faces lies. */
const border = (place: number, count: number) =>
  Math.sin(((Math.min(count, Math.max(0, place)) / count) * 2 - 1) * (Math.PI / 2));

/** Cut glass: every face mirrors another piece of the room, so that neighbours differ sharply. */
function gem({ top, floor, at }: Surface, count: number, { light, glow }: Palette): Art {
  const height = (part: number) => top + (floor - top) * part;
  const [collar, table, girdle, waist] = [height(0.07), height(0.17), height(0.32), height(0.7)];
  const tones = [
    'url(#glint)',
    'url(#dusk)',
    light,
    'url(#window)',
    'url(#dusk)',
    glow,
    'url(#glint)',
    light,
    'url(#dusk)',
  ] as const;
  // Shared by the calls of face, so the order of those calls decides the colours.
  let tone = 0;
  const face = (strength: number, ...corners: readonly (readonly [place: number, y: number])[]) => {
    // The mean place of the corners tells how far the face is from the middle. There nothing is
    // added to its strength; at the edge 0.5 is, so 0.55 would become 1.05 and is capped at 0.95.
    const middle = corners.reduce((sum, [place]) => sum + place, 0) / corners.length;
    // The middle of the belly stays clear for the gifts; crown and sides sparkle.
    const opacity = Math.min(0.95, strength + 0.5 * Math.abs((middle / count) * 2 - 1) ** 2);
    // Steps of 4 through nine tones share no divisor with 9, so all nine come up (4, 8, 3, 7 and
    // so on) before one repeats, and faces drawn in a row differ.
    tone += 4;
    const points = corners.map(([place, y]) => at(border(place, count), y));
    return `<path d="${area(points)}" fill="${tones[tone % tones.length]}" fill-opacity="${opacity.toFixed(2)}" stroke="#fff" stroke-width="3" stroke-opacity="${(0.35 + opacity / 2).toFixed(2)}" stroke-linejoin="round"/>`;
  };
  // Places run from -1 to count, one past either edge, because the faces offset by half a place
  // would otherwise leave gaps there. Border clamps what lies outside to the silhouette.
  const faces = steps(-1, count, count + 1).flatMap((place) => [
    face(0.5, [place, collar], [place + 1, collar], [place + 1, table], [place, table]),
    face(0.55, [place, table], [place + 1, table], [place + 0.5, girdle]),
    face(0.4, [place + 0.5, girdle], [place + 1.5, girdle], [place + 1, table]),
    face(0.14, [place + 0.5, girdle], [place + 1.5, girdle], [place + 1, waist]),
    face(0.06, [place, waist], [place + 0.5, girdle], [place + 1, waist], [place + 0.5, floor]),
  ]);
  // The sparkle sits on a corner where girdle faces meet, and is drawn last to lie over them. With
  // 6 faces, place 1.5 gives sin(-45°), about -0.71.
  const [x, y] = at(border(1.5, count), girdle);
  return `${faces.join('')}<path transform="translate(${fixed(x)} ${fixed(y)})" d="M0-56Q4-4 56 0Q4 4 0 56Q-4 4-56 0Q-4-4 0-56Z" fill="#fff"/>`;
}

/** Panes: each has its own shade, a bright edge, and the window where it leans towards it. */
function prism({ top, floor, at }: Surface, count: number, { light, deep }: Palette): Art {
  const depth = floor - top;
  // Takes 21 points down the glass, so that a line follows the curve of the profile.
  const upright = (round: number, from = top, to = floor) =>
    steps(from, to, 20).map((y) => at(round, y));
  // Down the left side and back up the right: without the reversal the outline would cross itself.
  const pane = (left: number, right: number, from: number, to: number) =>
    area([...upright(left, from, to), ...upright(right, from, to).reverse()]);

  return Array.from({ length: count }, (_, index) => {
    const [left, right] = [border(index, count), border(index + 1, count)];
    // From 0 in the middle to nearly 1 at the sides. With 6 panes the first has 0.83, which gives
    // it an opacity of 0.25.
    const side = Math.abs(((index + 0.5) / count) * 2 - 1);
    const light1 = left + (right - left) * 0.14;
    const light2 = left + (right - left) * (index === 0 ? 0.42 : 0.24);
    return [
      `<path d="${pane(left, right, top + depth * 0.06, floor)}" fill="${index % 2 ? deep : light}" fill-opacity="${(0.08 + side * 0.2).toFixed(2)}"/>`,
      `<path d="${pane(light1, light2, top + depth * 0.16, floor - depth * 0.16)}" fill="#fff" opacity="${index === 0 ? 0.75 : 0.22}"/>`,
      index === 0
        ? ''
        : `<path d="${line(upright(left))}" fill="none" stroke="#fff" stroke-width="6" opacity=".75"/><path d="${line(upright(left + 0.03))}" fill="none" stroke="${deep}" stroke-width="5" opacity=".6"/>`,
    ].join('');
  }).join('');
}
