/*
 * Draws simple pictures for the service's shared image paths. A route takes a number from the
 * requested name, a drawing function turns it into SVG strokes, and `picture` renders and caches
 * them as PNG. The same name therefore gives the same picture, and the answer is PNG even when the
 * name ends in ".webp".
 */
import sharp from 'sharp';
import {
  LEADERBOARD_FRAME_CELLS,
  type LeaderboardMetric,
} from '../../../src/widget-settings/leaderboardFrames.ts';
import type { StandinRoute } from '../route.ts';

/**
 * Keyed by the whole SVG text, so different names that lead to the same drawing share one entry.
 */
const drawn = new Map<string, Promise<Buffer>>();

/** Drawn in a few strokes, under the service's own names. Browsers take each SVG for a page of its own: a hundred are slow. */
async function picture(width: number, height: number, content: string): Promise<Response> {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}" font-family="sans-serif" font-weight="700" text-anchor="middle">${content}</svg>`;
  const png = drawn.get(svg) ?? sharp(Buffer.from(svg)).png().toBuffer();
  // Stored before the await, so a second request during the rendering joins it instead of starting
  // another.
  drawn.set(svg, png);
  return new Response(new Uint8Array(await png), { headers: { 'content-type': 'image/png' } });
}

/** The number in a name like "tree-07-small.webp". */
const numberIn = (name = '') => Number(/\d+/.exec(name)?.[0] ?? 0);

/**
 * Steps 47 degrees per number: 1 gives 47, and 8 gives 376 % 360 = 16. Neighbouring numbers thus
 * get clearly different colours.
 */
const hueOf = (number: number) => `hsl(${(number * 47) % 360} 70% 60%)`;

const gift = (number: number) =>
  `<path d="M10 30h52v34H10z" fill="${hueOf(number)}"/><path d="M6 20h60v14H6z" fill="${hueOf(number)}"/>
    <path d="M6 32h60v3H6z" fill="#0003"/><path d="M31 20h10v44H31zM36 20q-24-2-18-12 9-8 18 12 9-20 18-12 6 10-18 12z" fill="#ffe9a8"/>`;

function tree(number: number): string {
  // Number 7 gives a lean of 2 * 8 - 16 = 0 and a crown of 46 + 3 * 6 = 64. Lean stays within -16
  // to 16, crown within 46 to 64.
  const [lean, crown] = [(number % 5) * 8 - 16, 46 + (number % 4) * 6];
  // 1.26 radians is about a fifth of a turn, which spreads the five fruits around the crown; the
  // factors 0.6 and 0.5 keep them inside it.
  const fruits = [0, 1, 2, 3, 4].map(
    (fruit) =>
      `<circle cx="${100 + lean + Math.cos(fruit * 1.26) * crown * 0.6}" cy="${80 + Math.sin(fruit * 1.26) * crown * 0.5}" r="6" fill="#ffd54a"/>`,
  );
  return `<path d="M92 190q${lean} -60 ${lean + 6} -110h10q4 60 0 110z" fill="#8d5a34"/>
    <ellipse cx="${100 + lean}" cy="80" rx="${crown}" ry="${crown * 0.85}" fill="hsl(${110 + number * 6} 45% 42%)"/>${fruits.join('')}`;
}

/** Ten frames to a sheet, in two rows. */
function frames(metric: LeaderboardMetric, color: string): string {
  const { columns, rows } = LEADERBOARD_FRAME_CELLS[metric];
  const cells = rows.flatMap(([y, height], row) =>
    columns.map(([x, width], column) => {
      // Counts on through the rows at five columns each: the first cell of the second row is 1 * 5
      // + 0 + 1 = 6.
      const [number, middle] = [row * 5 + column + 1, x + width / 2];
      // The inset of 14 is half the widest border, 8 + 10 * 2 = 28, so even frame 10 stays within
      // its cell.
      return `<rect x="${x + 14}" y="${y + 14}" width="${width - 28}" height="${height - 28}" rx="${10 + number * 8}" fill="#0b0e1d99" stroke="${color}" stroke-width="${8 + number * 2}"/>
      <circle cx="${middle}" cy="${y + 50}" r="46" fill="${hueOf(number)}"/><text x="${middle}" y="${y + 66}" font-size="44" fill="#0b0e1d">${number}</text>`;
    }),
  );
  return cells.join('');
}

/**
 * A team banner takes the colour four numbers on, so team 1 looks like 5. The even-odd fill leaves
 * the inner circle open, making a ring.
 */
const banner = (number: number, isTeam: boolean) =>
  `<path d="M90 40h740l50 105-50 105H90z" fill="${hueOf(number + (isTeam ? 4 : 0))}" opacity=".85"/>
    <path d="M250 70h500v95H250z" fill="#0b0e1daa"/>
    <path fill-rule="evenodd" d="M175 20a125 125 0 1 0 1 0zm0 28a97 97 0 1 1-1 0z" fill="#ffd54a"/>`;

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /shared/tiktok/gift-icons/:name',
    auth: 'none',
    // A name without digits counts as 0 and still gets a picture.
    handle: ({ params }) => picture(72, 72, gift(numberIn(params.name))),
  },
  {
    route: 'GET /shared/trees/:name',
    auth: 'none',
    handle: ({ params }) => picture(200, 200, tree(numberIn(params.name))),
  },
  {
    route: 'GET /shared/leaderboard-frames/:name',
    auth: 'none',
    handle({ params }) {
      // Any name without "hearts" gets the coins sheet.
      const isLikes = params.name?.includes('hearts');
      return picture(1536, 1024, isLikes ? frames('likes', '#ff5b8d') : frames('coins', '#ffc65c'));
    },
  },
  {
    route: 'GET /shared/level-up-templates/:name',
    auth: 'none',
    handle: ({ params: { name = '' } }) =>
      picture(895, 291, banner(numberIn(name), name.startsWith('team'))),
  },
  {
    route: 'GET /shared/avatars/:name',
    auth: 'none',
    handle: () =>
      picture(
        96,
        96,
        '<path d="M0 0h96v96H0z" fill="#8ecbff"/><circle cx="48" cy="40" r="20" fill="#ffd9b8"/><path d="M12 96q36-52 72 0z" fill="#5566f2"/>',
      ),
  },
];
