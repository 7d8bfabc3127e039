/*
 * Renders the layers of each jar in the catalogue to small alpha maps and checks where their glass
 * covers. Before the tests, beforeAll fills one shared map with a look per style, and the tests
 * read it through seen, so several checks share one rendering. The surface that comes with a
 * drawing supplies the places to probe. The last test renders nothing: it searches the SVG text of
 * the drawings.
 */
import sharp from 'sharp';
import { beforeAll, expect, test } from 'vitest';
import { HEIGHT, type Point, WIDTH } from '../../src/gift-jar/art/curve.ts';
import { wallsOf } from '../../src/gift-jar/art/geometry.ts';
import { drawJar } from '../../src/gift-jar/art/jar.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../../src/widgets/schemas/jarStyles.ts';
import { accessoryDrawings, plainDrawings } from './plan.ts';

const STYLES = Object.entries(GIFT_JAR_STYLES_CATALOG);

/** How much a layer covers at each place, from 0 to 255, on a picture of a sixth the size. */
async function coverOf(svg: string) {
  const [width, height] = [WIDTH / 6, HEIGHT / 6];
  const cover = await sharp(Buffer.from(svg))
    .resize(width, height)
    .ensureAlpha()
    .extractChannel(3)
    .raw()
    .toBuffer();
  // Takes a point in drawing units: (60, 120) falls in column 10 of row 20, so index 20 * width +
  // 10. A point below the last row reads as 0, no cover.
  const at = ([x, y]: Point) => cover[Math.floor(y / 6) * width + Math.floor(x / 6)] ?? 0;
  const border = cover.filter(
    (_, index) =>
      index < width ||
      index >= cover.length - width ||
      index % width === 0 ||
      index % width === width - 1,
  );
  return { cover, at, border };
}

async function look(style: string) {
  const { back, front, surface } = drawJar(style, 'sakura');
  const [behind, over] = await Promise.all([coverOf(back), coverOf(front)]);
  return { behind, over, surface };
}

type Look = Awaited<ReturnType<typeof look>>;
const looks = new Map<string, Look>();

beforeAll(async () => {
  sharp.concurrency(1);
  for (const [style] of STYLES) looks.set(style, await look(style));
}, 60_000);

const seen = (style: string): Look => {
  const found = looks.get(style);
  if (!found) throw new Error(style);
  return found;
};

test.each(STYLES)('%s: both layers show its glass, which stands free', (style, { rimY }) => {
  const { behind, over, surface } = seen(style);
  for (const place of [-1, 1].flatMap((side) => surface.rail(side === 1 ? 1 : -1, 8, 0.1, 0.9))) {
    // The smaller cover has to pass, so glass in one layer alone is not enough.
    expect(Math.min(behind.at(place), over.at(place)), `${place}`).toBeGreaterThan(30);
  }
  expect(Math.max(...behind.border, ...over.border)).toBeLessThan(8);
  // Both are percentages of the height; 0 digits let them differ by less than 0.5.
  expect((surface.top / HEIGHT) * 100).toBeCloseTo(rimY, 0);
});

test('the whole picture is the two layers over each other', async () => {
  const { back, front, full } = drawJar('kawaii-fox');
  const [behind, over, whole] = await Promise.all([coverOf(back), coverOf(front), coverOf(full)]);
  // Light passes both layers in turn, so the shares they let through multiply: two alphas of 128
  // leave about 0.5 * 0.5 = 0.25, which the whole picture must show as an alpha near 191.
  const clear = (alpha = 0) => 1 - alpha / 255;
  const differing = whole.cover.filter(
    (alpha, index) =>
      Math.abs(clear(alpha) - clear(behind.cover[index]) * clear(over.cover[index])) > 0.05,
  );
  expect(differing).toHaveLength(0);
});

test.each(STYLES)('%s: gifts stay inside its glass', (style) => {
  const { behind, surface } = seen(style);
  const { left, right, floor } = wallsOf(surface);
  const inside = [...left, ...floor, ...right].filter(([, y]) => y >= 0);
  expect(inside.length).toBeLessThanOrEqual(128);
  for (const [x, y] of inside) {
    // Walls come in percent of the picture and are turned back into drawing units here, so (50,
    // 50) probes its middle.
    const cover = behind.at([(x / 100) * WIDTH, (y / 100) * HEIGHT]);
    expect(cover, `${x}, ${y}`).toBeGreaterThan(30);
  }
});

test('the belly belongs to the back layer, rim, walls and floor to the front', () => {
  // The fraction of places, over the styles together, where the front covers more than the back; a
  // tie counts for the back.
  const share = (places: (look: Look) => readonly Point[]) => {
    const front = [...looks.values()].flatMap((one) =>
      places(one).map((place) => one.over.at(place) > one.behind.at(place)),
    );
    return front.filter(Boolean).length / front.length;
  };
  // Twelve heights, both ends included: with a top of 100 and a floor of 500, 0.3 to 0.8 runs from
  // 220 to 420.
  const heights = ({ surface: { top, floor } }: Look, from: number, to: number) =>
    Array.from(
      { length: 12 },
      (_, index) => top + (floor - top) * (from + ((to - from) * index) / 11),
    );

  const belly = share((one) =>
    heights(one, 0.3, 0.8).flatMap((y) => [-0.4, 0, 0.4].map((round) => one.surface.at(round, y))),
  );
  const walls = share((one) =>
    heights(one, 0.1, 0.9).flatMap((y) => [-0.985, 0.985].map((round) => one.surface.at(round, y))),
  );
  const rim = share(({ surface }) => surface.neck(surface.top + 15).slice(4, -4));
  expect(belly).toBeLessThan(0.25);
  expect(walls).toBeGreaterThan(0.75);
  expect(rim).toBeGreaterThan(0.75);
});

test('the drawings need nothing but themselves', () => {
  const drawings = [...STYLES.flatMap(([style]) => plainDrawings(style)), ...accessoryDrawings()];
  const svg = drawings
    .map(({ source }) => source)
    .join('')
    .replaceAll('xmlns="http://www.w3.org/2000/svg"', '');
  // The namespace had to go first, as its http: would match. References that begin with # pass,
  // because they point into the same document.
  expect(
    svg.match(/https?:|<(image|text|script|style|foreignObject)\b|(href="|url\()[^#].{0,40}/g),
  ).toBeNull();
  expect(svg.match(/NaN|undefined|Infinity/g)).toBeNull();
});
