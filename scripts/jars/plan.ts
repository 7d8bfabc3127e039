import sharp from 'sharp';
import { ACCESSORIES } from '../../src/gift-jar/art/accessories.ts';
import { HEIGHT, WIDTH } from '../../src/gift-jar/art/curve.ts';
import { wallsOf } from '../../src/gift-jar/art/geometry.ts';
import { drawJar } from '../../src/gift-jar/art/jar.ts';
import { VARIANT_IDS, type VariantId } from '../../src/gift-jar/art/variants.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../../src/widgets/schemas/jarStyles.ts';

/** Files that are made together, from one drawing. */
export interface Drawing {
  readonly names: readonly string[];
  /** What they are made from: while it stays the same, so do they. */
  readonly source: string;
  /** The contents, in the order of the names. */
  readonly make: () => Promise<readonly (string | Buffer)[]>;
}

type Size = readonly [width: number, height: number];

const WHOLE: Size = [WIDTH, HEIGHT];
/** The oldest jar keeps the size that it always had. */
const OLDEST: Size = [682, 1024];
const THUMB_WIDTH = 160;

const sizeOf = (style: string) => (style === 'glass' ? OLDEST : WHOLE);

const text = (name: string, source: string): Drawing => ({
  names: [name],
  source,
  make: async () => [source],
});

const pixels = (svg: string, [width, height]: Size) =>
  sharp(Buffer.from(svg)).resize(width, height, { fit: 'fill' }).ensureAlpha();

/** How the pictures are packed; part of what they are made from. */
const PACKING = {
  picture: { quality: 86, alphaQuality: 90, effort: 2 },
  thumb: { quality: 84 },
} as const;

const photographed = (back: string, front: string) => JSON.stringify(PACKING) + back + front;

/** Picture, back, front and thumbnail of a jar. */
async function photograph(back: string, front: string, size: Size): Promise<readonly Buffer[]> {
  const [width, height] = size;
  const raw = { width, height, channels: 4 } as const;
  const layers = await Promise.all([back, front].map((svg) => pixels(svg, size).raw().toBuffer()));
  const [behind = Buffer.alloc(0), over = Buffer.alloc(0)] = layers;
  const whole = await sharp(behind, { raw })
    .composite([{ input: over, raw }])
    .raw()
    .toBuffer();
  return Promise.all([
    ...[whole, behind, over].map((layer) => sharp(layer, { raw }).webp(PACKING.picture).toBuffer()),
    sharp(whole, { raw }).resize(THUMB_WIDTH).webp(PACKING.thumb).toBuffer(),
  ]);
}

/** Only the alpha of the oldest jar shows, in one colour: the light on it has to be there, too. */
async function shadeAlpha(webp: Buffer): Promise<Buffer> {
  const { data, info } = await sharp(webp)
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  for (let at = 0; at < data.length; at += 4) {
    const [red = 0, green = 0, blue = 0, alpha = 0] = data.subarray(at, at + 4);
    const light = (red * 0.3 + green * 0.6 + blue * 0.1) / 255;
    data[at + 3] = 255 * (alpha / 255) ** 1.7 * (0.5 + 0.5 * light);
  }
  return sharp(data, { raw: { ...info, channels: 4 } })
    .webp(PACKING.picture)
    .toBuffer();
}

/** The style as it comes, and its skeleton: quick to make. */
export function plainDrawings(style: string): readonly Drawing[] {
  const row = GIFT_JAR_STYLES_CATALOG[style];
  if (!row) throw new Error(`The catalogue has no jar "${style}".`);

  const { full, back, front, surface } = drawJar(style);
  const geometry = {
    baseStyle: style,
    aspect: row.aspect,
    rimY: row.rimY,
    walls: wallsOf(surface),
  };
  const names = [row.image, row.backImage, row.frontImage].map((path) =>
    path.replace('/shared/jars/', ''),
  );
  const pictures: Drawing = row.image.endsWith('.svg')
    ? { names, source: full + back + front, make: async () => [full, back, front] }
    : {
        names: [...new Set(names)],
        source: photographed(back, front),
        make: async () => {
          const photographs = await photograph(back, front, sizeOf(style));
          return row.tint === 'mask'
            ? Promise.all(photographs.slice(0, 3).map(shadeAlpha))
            : photographs.slice(0, 1);
        },
      };
  return [pictures, text(`variants/v3/${style}/geometry.json`, `${JSON.stringify(geometry)}\n`)];
}

const variantFiles = (style: string, variant: VariantId) =>
  ['', '-back', '-front', '-thumb'].map((layer) => `variants/v3/${style}/${variant}${layer}.webp`);

export const variantNames = (style: string): readonly string[] =>
  VARIANT_IDS.flatMap((variant) => variantFiles(style, variant));

/** The style in its five colours. */
export function variantDrawings(style: string): readonly Drawing[] {
  return VARIANT_IDS.map((variant) => {
    const { back, front } = drawJar(style, variant);
    return {
      names: variantFiles(style, variant),
      source: photographed(back, front),
      make: () => photograph(back, front, sizeOf(style)),
    };
  });
}

export const accessoryDrawings = (): readonly Drawing[] =>
  Object.entries(ACCESSORIES).map(([id, svg]) => text(`accessories/${id}.svg`, svg));
