/*
 * Draws the picture behind a variant and fits it to the vessel. Each scene is painted from back to
 * front on a fixed sheet of 720 by 1080, without knowing the vessel. The function sceneOf picks
 * one, scales and moves it, and puts the gradients that the scenes name in front of it.
 */
import { type Art, dice, fixed, HEIGHT, WIDTH } from './curve.ts';
import { ball, down } from './paint.ts';
import { blossom, leaf, snowflake, sparkle } from './parts/nature.ts';
import { dot, faded, put, shape, stroke } from './parts/pen.ts';
import type { Surface } from './surface.ts';
import type { VariantId } from './variants.ts';

function scatter(
  count: number,
  seed: number,
  draw: (x: number, y: number, size: number, turn: number) => Art,
): Art {
  const roll = dice(seed);
  // Each copy takes four rolls in the order x, y, size, turn, even if draw ignores some. An added
  // or swapped roll changes the whole layout for that seed.
  return Array.from({ length: count }, () =>
    draw(90 + roll() * 540, 210 + roll() * 700, 0.45 + roll() * 0.75, roll() * 360),
  ).join('');
}

function sakura(): Art {
  // Each row is x, y and size. The turn is 31 degrees times the index, and since a blossom repeats
  // every 72 degrees, all seven stand differently.
  const flowers = [
    [190, 330, 1.3],
    [300, 385, 1],
    [400, 470, 1.2],
    [430, 320, 1.5],
    [560, 275, 1.1],
    [600, 400, 1.3],
    [330, 300, 0.8],
  ] as const;
  return faded(
    0.9,
    `<rect width="720" height="1080" fill="url(#haze)"/>`,
    stroke('M40 330C190 300 260 400 420 330S620 250 700 270', '#b3627f', 13),
    stroke('M250 362C300 430 330 450 400 470M470 312C500 380 560 400 600 400', '#b3627f', 8),
    ...flowers.map(([x, y, size], index) => put([x, y, size, index * 31], blossom())),
    scatter(18, 7, (x, y, size, turn) =>
      put([x, y, size, turn], shape('M0 0C-16-8-14-28 0-32C14-28 16-8 0 0Z', '#ffc2dd')),
    ),
  );
}

function jade(): Art {
  const canes = [
    [176, 24],
    [286, 17],
    [566, 26],
  ] as const;
  // Each x is that of a cane, so the leaves grow from it. A negative size mirrors only sideways:
  // -1.15 becomes a scale of -1.15 by 1.15, and the leaves point left.
  const twigs = [
    [286, 300, 1],
    [176, 450, 1.1],
    [566, 290, -1.15],
    [566, 520, -1],
    [286, 560, 0.9],
  ] as const;
  return faded(
    0.88,
    `<rect width="720" height="1080" fill="url(#haze)"/>`,
    dot(430, 400, 92, '#f7ffe0'),
    ...canes.map(([x, thick]) =>
      [
        stroke(`M${x} 130V1000`, '#0f9468', thick),
        stroke(`M${x - thick / 4} 130V1000`, '#a7f3d0', thick / 5),
        ...[270, 420, 570, 720, 870].map((y) =>
          stroke(`M${x - thick * 0.65} ${y + thick}h${thick * 1.3}`, '#dcfce7', 6),
        ),
      ].join(''),
    ),
    ...twigs.map(
      ([x, y, size]) =>
        `<g transform="translate(${x} ${y}) scale(${size} ${Math.abs(size)})">${[-28, 8, 42].map((turn) => put([0, 0, 1, turn], leaf())).join('')}</g>`,
    ),
  );
}

/**
 * Squaring the size spreads the stars out: 0.45 shrinks to about 0.18, while 1.2 grows to about
 * 1.3.
 */
const galaxy = (): Art =>
  `<rect width="720" height="1080" fill="#1e1b5e" opacity=".72"/>
  <ellipse cx="390" cy="500" rx="330" ry="200" transform="rotate(-32 390 500)" fill="url(#nebula)"/>
  <circle cx="470" cy="385" r="66" fill="url(#planet)"/>
  <ellipse cx="470" cy="385" rx="118" ry="24" transform="rotate(-18 470 385)" fill="none" stroke="#ffe3a3" stroke-width="9" opacity=".85"/>
  ${scatter(46, 3, (x, y, size) => put([x, y, size * size * 0.9], sparkle('#fff8d6')))}`;

function sunset(): Art {
  const hills = ['#c2365e', '#a92a58', '#8f2250', '#751b49', '#5c1540'];
  const gulls = 'M150 370q26-26 52 0q26-26 52 0M430 300q20-20 40 0q20-20 40 0';
  return faded(
    0.88,
    `<rect width="720" height="1080" fill="url(#sky)"/>`,
    dot(360, 560, 128, 'url(#sun)'),
    ...hills.map((colour, index) => {
      // One height for each colour in hills, from the farthest to the nearest. A colour without a
      // height would write undefined into the path.
      const y = [600, 645, 700, 770, 850][index];
      // One curve and five smooth repeats of 120 make up the 720 of the sheet, with crests and
      // troughs in turns.
      return `<path d="M0 ${y}q60-22 120 0t120 0t120 0t120 0t120 0t120 0V1080H0Z" fill="${colour}" opacity=".55"/>`;
    }),
    stroke(gulls, '#5c1540', 8),
  );
}

function ice(): Art {
  const peaks = [
    [120, 900, 250],
    [215, 930, 380],
    [330, 950, 300],
    [450, 930, 430],
    [560, 920, 280],
    [640, 900, 200],
  ] as const;
  // The pale and the dark half of a peak share the edge at x, and the tip lies 60 above the given
  // height: 900 - 250 - 60 = 590. The flakes' heights are squeezed, so 910 becomes about 624 and
  // they stay in the upper part.
  return faded(
    0.88,
    `<rect width="720" height="1080" fill="url(#haze)"/>`,
    ...peaks.map(
      ([x, y, tall]) =>
        `<path d="M${x - 48} ${y}L${x - 30} ${y - tall}L${x} ${y - tall - 60}L${x} ${y}Z" fill="#d8f6ff" opacity=".85"/><path d="M${x} ${y}V${y - tall - 60}L${x + 34} ${y - tall + 10}L${x + 48} ${y}Z" fill="#58c4f2" opacity=".8"/>`,
    ),
    scatter(15, 21, (x, y, size, turn) => put([x, y * 0.62 + 60, size, turn], snowflake())),
  );
}

/**
 * The record type demands a scene for each variant. They are kept as functions, so only the chosen
 * one is drawn.
 */
const SCENES: Readonly<Record<VariantId, () => Art>> = { sakura, jade, galaxy, sunset, ice };

/** Only the scenes need these. */
const PAINTS = `<defs>
  ${down('haze', [0, '#ffffff', 0.1], [1, '#ffffff', 0.34])}
  ${ball('nebula', [0, '#ff9df2', 0.9], [0.5, '#6d28d9', 0.55], [1, '#312e81', 0])}
  ${ball('planet', [0, '#fff1c9'], [0.5, '#f0a35a'], [1, '#7c2d6b'])}
  ${down('sky', [0, '#7c2d92', 0.75], [0.45, '#f4587a', 0.75], [0.7, '#ffb35c', 0.8], [1, '#b4420f', 0.6])}
  ${ball('sun', [0, '#fffbe0'], [0.7, '#ffd257'], [1, '#ff9a3c'])}
</defs>`;

/** What a variant shows on its rear wall, as large as the glass is. */
export function sceneOf(
  variant: VariantId,
  { highest, floor, outlineWidth, middle }: Surface,
): Art {
  // The larger ratio wins, so the scene covers the glass both ways: a height of 720 gives 0.837, a
  // width of 540 gives 0.9, and 0.9 is used.
  const size = Math.max((floor - highest) / 860, outlineWidth / 600);
  const left = middle((highest + floor) / 2) - (WIDTH / 2) * size;
  // The shift is multiplied by size because the points are scaled before they are moved. The spot
  // 20 below the middle of the sheet lands at half the vessel's height.
  const top = (highest + floor) / 2 - (HEIGHT / 2 + 20) * size;
  return `${PAINTS}<g transform="translate(${fixed(left)} ${fixed(top)}) scale(${size.toFixed(3)})">${SCENES[variant]()}</g>`;
}
