/*
 * Prepares a stored jar as the picture that a variant is painted from, and later cuts the painted
 * answer into layers. `prepareReference` reads the style's geometry and three pictures, and
 * returns a square PNG together with the box of the jar in it and the front and back pixels at
 * that box's size. `cutLayers` needs that same object, because it cuts the answer along these
 * pixels. No state is kept here between the two calls.
 */
import { parseJson } from '../../../lib/read.ts';
import { MAX_EDGE, readVariantGeometry, SIZE, type VariantGeometry } from '../../aiVariant.ts';
import { find } from '../../jarVariants.ts';
import { fitInSquare, splitPainted } from '../../variantLayers.ts';
import { dataUrlOf, decode, inSquare, pixelsOf, pngOf } from '../pixels.ts';

type Pixels = Uint8ClampedArray<ArrayBuffer>;

/** The jar that a variant is painted from. */
export interface VariantReference {
  readonly variantGeometry: VariantGeometry;
  readonly box: ReturnType<typeof fitInSquare>;
  /** PNG, as a data URL. */
  readonly reference: string;
  readonly front: Pixels;
  readonly back: Pixels;
}

const folderOf = (style: string) => `/shared/jars/variants/v3/${style}/`;

/** The pictures of a style in the colour that its variants are painted from. */
export function referencePictures(style: string, variantId: string) {
  // An id that `find` does not know falls back to `sakura`, so the three paths still belong to one
  // colour.
  const base = folderOf(style) + (find(variantId)?.id ?? 'sakura');
  return { whole: `${base}.webp`, back: `${base}-back.webp`, front: `${base}-front.webp` };
}

async function load(path: string, signal: AbortSignal): Promise<ImageBitmap> {
  const answer = await fetch(path, { signal });
  if (!answer.ok) throw new Error('Không mở được ảnh Hũ; hãy thử lại.');
  return decode(await answer.blob());
}

export async function prepareReference(
  style: string,
  variantId: string,
  signal: AbortSignal,
): Promise<VariantReference> {
  const answer = await fetch(`${folderOf(style)}geometry.json`, { signal });
  if (!answer.ok) throw new Error('Không đọc được khung xương bình.');
  const skeleton = parseJson(await answer.text());
  const variantGeometry = readVariantGeometry(skeleton);
  const { whole, back, front } = referencePictures(style, variantId);
  // `masks` takes the rest in this order, front before back; swapping the loads would swap the
  // layers. One failed load rejects them all.
  const [picture, ...masks] = await Promise.all([
    load(whole, signal),
    load(front, signal),
    load(back, signal),
  ]);
  const box = fitInSquare(variantGeometry.aspect);
  // Both masks get the size of the box, so that one index means the same pixel in them and in the
  // painted jar.
  const [frontMask, backMask] = masks.map((mask) => pixelsOf(mask, box.width, box.height));
  if (!frontMask || !backMask) throw new Error('Không mở được ảnh Hũ; hãy thử lại.');
  const reference = await dataUrlOf(await inSquare(picture, SIZE, box));
  return { variantGeometry, box, reference, front: frontMask, back: backMask };
}

/** The layers of a variant, as pictures. */
export interface PaintedLayers {
  readonly whole: Blob;
  readonly front: Blob;
  readonly back: Blob;
  readonly transparentRatio: number;
  readonly interiorAreaRatio: number;
}

export async function cutLayers(
  answer: Blob,
  { box, front, back }: VariantReference,
): Promise<PaintedLayers> {
  const picture = await decode(answer);
  const { width: edge, height } = picture;
  if (edge !== height || edge > MAX_EDGE || edge < 256) {
    throw new Error('API phải trả ảnh vuông 1K, tối đa 1080 × 1080.');
  }
  // The box is measured in a square of `SIZE`, the answer may be smaller or larger. With a `SIZE`
  // of 1024, an answer of 512 gives 0.5, and a box at x 170 is read from x 85.
  const scale = edge / SIZE;
  const part = {
    x: box.x * scale,
    y: box.y * scale,
    width: box.width * scale,
    height: box.height * scale,
  };
  // Cropped and scaled in one step to the size of the masks, whatever the size of the answer.
  const painted = pixelsOf(picture, box.width, box.height, part);
  const layers = splitPainted(painted, front, back);
  const png = (pixels: Pixels) => pngOf(pixels, box.width);
  // The spread carries the two ratios over; the pixel arrays are replaced by PNGs.
  return {
    ...layers,
    whole: await png(layers.whole),
    front: await png(layers.front),
    back: await png(layers.back),
  };
}
