/**
 * Lays jars with gifts in them side by side, on dark and light, to look at them:
 * npm run jars:sheet -- sheet.png [--size=180] [--columns=10] [--variants] [beginnings of their ids …]
 */
import { parseArgs } from 'node:util';
import sharp from 'sharp';
import { type Art, HEIGHT, WIDTH } from '../../src/gift-jar/art/curve.ts';
import { drawJar } from '../../src/gift-jar/art/jar.ts';
import { dot, put } from '../../src/gift-jar/art/parts/pen.ts';
import { VARIANT_IDS } from '../../src/gift-jar/art/variants.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../../src/widgets/schemas/jarStyles.ts';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    size: { type: 'string', default: '180' },
    columns: { type: 'string', default: '10' },
    variants: { type: 'boolean', default: false },
  },
});
/**
 * The first positional is the output file, so beginnings of ids can only be given after a file
 * name.
 */
const [file = 'jars.png', ...wanted] = positionals;
const [width, columns] = [Number(values.size), Number(values.columns)];
/**
 * A tile of 180 is 270 high, and its jar gets 168 by 258 inside the margins.
 */
const [height, margin] = [width * 1.5, 6];

const GROUNDS = ['#1a1730', '#ece7de'] as const;
const COLOURS = ['#f43f5e', '#22c55e', '#fb923c', '#facc15', '#a855f7'] as const;

/** A few balls that lie on a floor. */
function gifts(floor: number): Art {
  // Four balls to a row, odd rows shifted by 26: ball 5 is in row 1, column 1, at x = 260 + 58 +
  // 26 = 344 and 127 above the floor.
  const balls = Array.from({ length: 12 }, (_, index) => {
    const [row, column] = [Math.floor(index / 4), index % 4];
    const place = [260 + column * 58 + (row % 2) * 26, floor - 75 - row * 52] as const;
    return put(
      place,
      dot(0, 0, 30, COLOURS[index % COLOURS.length] ?? ''),
      dot(-9, -10, 8, '#fff'),
    );
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}">${balls.join('')}</svg>`;
}

/**
 * The three layers of a tile must go through the same resize, or the gifts would no longer lie
 * where the glass has its floor. The padding is transparent, so the ground shows through.
 */
const layer = (svg: Art) =>
  sharp(Buffer.from(svg))
    .resize(width - 2 * margin, height - 2 * margin, { fit: 'contain', background: '#0000' })
    .png()
    .toBuffer();

/**
 * Without --variants the list holds a single undefined, which still gives one drawing per style,
 * in the style's own colours.
 */
const jars = Object.keys(GIFT_JAR_STYLES_CATALOG)
  .filter((id) => wanted.length === 0 || wanted.some((beginning) => id.startsWith(beginning)))
  .flatMap((style) =>
    (values.variants ? VARIANT_IDS : [undefined]).map((variant) => drawJar(style, variant)),
  );

const tiles = await Promise.all(
  jars.map(async ({ back, front, surface }, index) => {
    const [column, row] = [index % columns, Math.floor(index / columns)];
    const background = GROUNDS[(column + row) % 2 === 0 ? 0 : 1];
    // The order is the stacking: back, then gifts, then front, so that the front glass covers the
    // balls.
    const layers = await Promise.all([back, gifts(surface.floor), front].map(layer));
    const input = await sharp({ create: { width, height, channels: 4, background } })
      .composite(layers.map((picture) => ({ input: picture, left: margin, top: margin })))
      .png()
      .toBuffer();
    return { input, left: column * width, top: row * height };
  }),
);

/**
 * Twelve jars in ten columns of 180 give 1800 by 540; three give 540 by 270. Places left over in
 * the last row keep the dark ground.
 */
const sheet = {
  width: Math.min(columns, jars.length) * width,
  height: Math.ceil(jars.length / columns) * height,
  channels: 3,
  background: GROUNDS[0],
} as const;
await sharp({ create: sheet }).composite(tiles).png({ palette: true, quality: 90 }).toFile(file);
