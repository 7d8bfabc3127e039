import { type Art, area, CENTRE, fixed, line, type Point, rows, steps, WIDTH } from '../curve.ts';
import { type Surface, surfaceOf, wall } from '../surface.ts';

/** A filled shape, with a line around it when it has one. */
export const shape = (d: string, fill: string, stroke = 'none', width = 5, more = ''): Art =>
  `<path d="${d}" fill="${fill}" stroke="${stroke}" stroke-width="${width}" stroke-linejoin="round" stroke-linecap="round" ${more}/>`;

export const stroke = (d: string, colour: string, width: number, opacity = 1): Art =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`;

export const oval = (
  x: number,
  y: number,
  rx: number,
  ry: number,
  fill: string,
  edge = 'none',
  width = 5,
): Art =>
  `<ellipse cx="${fixed(x)}" cy="${fixed(y)}" rx="${rx}" ry="${ry}" fill="${fill}" stroke="${edge}" stroke-width="${width}"/>`;

export const dot = (
  x: number,
  y: number,
  r: number,
  fill: string,
  edge?: string,
  width?: number,
): Art => oval(x, y, r, r, fill, edge, width);

/** Where a shape goes that is drawn around its own middle, how large, and turned by how much. */
type Place = readonly [x: number, y: number, size?: number, turn?: number];

export const put = ([x, y, size = 1, turn = 0]: Place, ...art: readonly Art[]): Art =>
  `<g transform="translate(${fixed(x)} ${fixed(y)}) rotate(${fixed(turn)}) scale(${Number(size.toFixed(2))})">${art.join('')}</g>`;

export const faded = (opacity: number, ...art: readonly Art[]): Art =>
  `<g opacity="${opacity}">${art.join('')}</g>`;

/** The same once more on the other side of the picture. */
export const both = (...art: readonly Art[]): Art => `${art.join('')}${flipped(...art)}`;

const flipped = (...art: readonly Art[]): Art =>
  `<g transform="translate(${WIDTH} 0) scale(-1 1)">${art.join('')}</g>`;

/** Copies in a circle around the middle of the shape. */
export const spin = (count: number, art: Art, start = 0): Art =>
  Array.from(
    { length: count },
    (_, index) => `<g transform="rotate(${fixed(start + (index * 360) / count)})">${art}</g>`,
  ).join('');

/** Something round and long: a handle, a tail, a cord. */
export const tube = (d: string, width: number, colour: string, edge: string, shine = '#fff'): Art =>
  stroke(d, edge, width) +
  stroke(d, colour, width - 9) +
  `<g transform="translate(${fixed(-width * 0.1)} ${fixed(-width * 0.12)})">${stroke(d, shine, width * 0.17, 0.75)}</g>`;

/** A solid body from the lathe: a stem, a foot, a lid. The lines are its turned edges. */
export function turned(heights: string, fill: string, edge: string): Art {
  const profile = wall(heights);
  const { outline, arc } = surfaceOf(profile);
  const grooves = profile
    .slice(1, -1)
    .map(([y]) => stroke(line(arc(y + 3)), '#fff', 3.5, 0.55) + stroke(line(arc(y)), edge, 3, 0.5));
  return shape(outline, fill, edge, 4) + grooves.join('');
}

/** A band around the vessel with a bright upper and a dark lower edge. */
export const belt = (
  { hoop, arc }: Surface,
  from: number,
  to: number,
  fill: string,
  edge: string,
): Art =>
  shape(hoop(from, to), fill) +
  stroke(line(arc(from + 2)), '#fff', 4, 0.75) +
  stroke(line(arc(to)), edge, 4, 0.8);

/** Copies side by side around the near side, narrower towards the walls. */
export function around(
  { at }: Surface,
  y: number,
  count: number,
  draw: (index: number) => Art,
  reach = 0.92,
): Art {
  return Array.from({ length: count }, (_, index) => {
    const round = Math.sin((((index + 0.5) / count) * 2 - 1) * reach * (Math.PI / 2));
    const [x, height] = at(round, y);
    const width = Math.max(0.25, Math.sqrt(1 - round * round));
    return `<g transform="translate(${fixed(x)} ${fixed(height)}) scale(${width.toFixed(2)} 1)">${draw(index)}</g>`;
  }).join('');
}

/** A line that runs around the vessel in waves. */
export function wave(surface: Surface, y: number, height: number, count: number): Art {
  const points = Array.from({ length: count * 8 + 1 }, (_, index): Point => {
    const angle = (index / (count * 8) - 0.5) * Math.PI;
    return surface.at(Math.sin(angle), y + Math.sin((index / 8) * 2 * Math.PI) * height);
  });
  return line(points);
}

/** Lace around the vessel: straight above, scalloped below. */
export function frill(
  { at }: Surface,
  y: number,
  depth: number,
  count: number,
  fill: string,
  edge: string,
): Art {
  const angles = steps(-Math.PI / 2, Math.PI / 2, count * 8);
  const below = angles.map((angle, index) =>
    at(Math.sin(angle), y + depth * (0.25 + Math.sin(((index % 8) / 8) * Math.PI))),
  );
  const above = angles.map((angle) => at(Math.sin(angle), y));
  return shape(area([...above, ...below.reverse()]), fill, edge, 5);
}

/** A polygon from its corners, mirrored: for shields, panels and facets. */
export const mirrored = (...half: readonly Point[]): Art =>
  area([...half, ...half.map(([x, y]): Point => [2 * CENTRE - x, y]).reverse()]);

/** The same at many places: a table of x, y and whatever else `draw` takes. */
export const places = (
  table: string,
  draw: (x: number, y: number, size: number, turn: number) => Art,
): Art =>
  rows(table)
    .map(([x = 0, y = 0, size = 1, turn = 0]) => draw(x, y, size, turn))
    .join('');

/** The same shape at many places. */
export const copies = (table: string, art: Art): Art =>
  places(table, (...place) => put(place, art));
