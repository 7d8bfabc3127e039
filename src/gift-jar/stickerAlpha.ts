/** Cuts a sticker out of the flat ground that an image AI has painted behind it. */

/** The longest edge of a sticker, in pixels. */
export const MAX_EDGE = 1080;

/**
 * Alpha up to 8 counts as transparent and from 32 as visible. What lies between is in neither, so
 * the ratios need not add up to 1.
 */
export interface StickerAlphaStats {
  /** Parts of all pixels, and of those along the edges. */
  readonly transparentRatio: number;
  readonly visibleRatio: number;
  readonly edgeTransparentRatio: number;
}

export interface StickerAlphaResult extends StickerAlphaStats {
  /**
   * Shares its memory with the input when that was a Uint8ClampedArray on a plain ArrayBuffer.
   */
  readonly data: Uint8ClampedArray<ArrayBuffer>;
  readonly width: number;
  readonly height: number;
  /** "native-alpha" was clean as it came. */
  readonly mode: 'native-alpha' | 'border-color';
}

type Pixels = Uint8ClampedArray;
type Colour = readonly [red: number, green: number, blue: number];

/** The pixels along the edges: top and bottom by columns, then the sides. */
function borderOf(width: number, height: number): readonly number[] {
  // Both full rows are taken here, so the sides below leave out the corners and no pixel counts
  // twice. A 40 × 40 picture gives 80 + 76 = 156 entries.
  const columns = Array.from({ length: width }, (_, x) => [x, (height - 1) * width + x]);
  const rows = Array.from({ length: height - 2 }, (_, y) => [(y + 1) * width, (y + 2) * width - 1]);
  return [...columns, ...rows].flat();
}

const alphaOf = (pixels: Pixels, at: number) => pixels[at * 4 + 3] ?? 0;

export function stats(pixels: Pixels, width: number, height: number): StickerAlphaStats {
  const count = width * height;
  let [transparent, visible] = [0, 0];
  for (let at = 0; at < count; at++) {
    const alpha = alphaOf(pixels, at);
    if (alpha <= 8) transparent++;
    else if (alpha >= 32) visible++;
  }
  const border = borderOf(width, height);
  const clear = border.filter((at) => alphaOf(pixels, at) <= 8);
  return {
    transparentRatio: transparent / count,
    visibleRatio: visible / count,
    edgeTransparentRatio: clear.length / border.length,
  };
}

/**
 * Both must hold: a hole in the middle doesn't make a cut-out while the edges are still painted,
 * and clear edges alone don't while hardly anything is transparent.
 */
const isCutOut = ({ transparentRatio, edgeTransparentRatio }: StickerAlphaStats) =>
  transparentRatio >= 0.05 && edgeTransparentRatio >= 0.92;

/** The colour that most of the border has, roughly: the mean of those in the fullest of 512 bins. */
function groundOf(pixels: Pixels, border: readonly number[]): Colour | undefined {
  // Sums are kept with the counts so that the result is the mean of real pixels rather than the
  // middle of a bin.
  const bins = new Map<number, { count: number; sums: [number, number, number] }>();
  for (const at of border) {
    // See-through border pixels have no say in the colour. If there are no others, no bin is made
    // and the result is undefined.
    if (alphaOf(pixels, at) < 240) continue;
    const [red = 0, green = 0, blue = 0] = pixels.subarray(at * 4, at * 4 + 3);
    // Three bits for each channel, so a bin spans 32 levels: white gives 7, 7, 7 and thus key 511.
    const key = ((red >> 5) << 6) | ((green >> 5) << 3) | (blue >> 5);
    const bin = bins.get(key) ?? { count: 0, sums: [0, 0, 0] };
    bin.count++;
    bin.sums = [bin.sums[0] + red, bin.sums[1] + green, bin.sums[2] + blue];
    bins.set(key, bin);
  }
  // With no bins this is -Infinity, and the search below finds nothing. On a tie, the bin met
  // first along the border wins.
  const most = Math.max(...[...bins.values()].map(({ count }) => count));
  const fullest = [...bins.values()].find(({ count }) => count === most);
  if (!fullest) return;
  const [red, green, blue] = fullest.sums;
  return [red / most, green / most, blue / most];
}

/**
 * Left squared so that limits can be compared without a root; callers square their limit instead.
 */
function squaredDistance(pixels: Pixels, at: number, [red, green, blue]: Colour): number {
  return (
    ((pixels[at * 4] ?? 0) - red) ** 2 +
    ((pixels[at * 4 + 1] ?? 0) - green) ** 2 +
    ((pixels[at * 4 + 2] ?? 0) - blue) ** 2
  );
}

/** Marks the ground as far as it reaches in from the border. What the sticker encloses stays. */
function markGround(pixels: Pixels, width: number, border: readonly number[], ground: Colour) {
  const count = pixels.length / 4;
  const marks = new Uint8Array(count);
  // One slot for each pixel is enough, because tryOut marks a pixel when it queues it and never
  // queues it again.
  const queue = new Uint32Array(count);
  let length = 0;
  const tryOut = (at: number) => {
    if (marks[at]) return;
    // Nearly clear pixels pass whatever their colour. Others are measured against the ground and
    // not against their neighbour, so the fill can't creep along a slow gradient into the sticker.
    if (alphaOf(pixels, at) > 8 && squaredDistance(pixels, at, ground) > 24 ** 2) return;
    marks[at] = 1;
    queue[length++] = at;
  };
  for (const at of border) tryOut(at);
  for (let next = 0; next < length; next++) {
    const at = queue[next] ?? 0;
    const x = at % width;
    // The column checks keep the fill from wrapping round to the neighbouring row. Diagonal steps
    // are left out, so an outline that touches only at corners still holds it back.
    if (x > 0) tryOut(at - 1);
    if (x < width - 1) tryOut(at + 1);
    if (at >= width) tryOut(at - width);
    if (at + width < count) tryOut(at + width);
  }
  return marks;
}

/** Takes the ground's share out of a pixel at the sticker's outline. */
function soften(pixels: Pixels, at: number, ground: Colour): void {
  // Pixels within 24 of the ground were marked if they touch it, so those that come here lie
  // beyond that. From 60 on, a pixel counts as all sticker and is left alone.
  const distance = Math.sqrt(squaredDistance(pixels, at, ground));
  if (distance >= 60) return;
  // Rises from 0 at distance 24 to 1 at 60. The floor of 0.01 keeps the division below from
  // blowing up just past 24.
  const share = Math.min(1, Math.max(0.01, (distance - 24) / 36));
  ground.forEach((colour, channel) => {
    const mixed = pixels[at * 4 + channel] ?? 0;
    // Solves mixed = sticker × share + ground × (1 - share) for the sticker. The clamped array
    // rounds the result and holds it within 0 to 255.
    pixels[at * 4 + channel] = (mixed - colour * (1 - share)) / share;
  });
  // Takes the smaller of the two and doesn't multiply them, so a pixel that was already fainter
  // than its share keeps its alpha.
  pixels[at * 4 + 3] = Math.round(Math.min(alphaOf(pixels, at) / 255, share) * 255);
}

/** Refuses what can't be cut out cleanly, with a sentence that says what to ask the AI for. */
export function removeBackground(
  given: ArrayLike<number>,
  width: number,
  height: number,
): StickerAlphaResult {
  const isEdge = (edge: number) => Number.isInteger(edge) && edge >= 16 && edge <= MAX_EDGE;
  if (!isEdge(width) || !isEdge(height) || given.length !== width * height * 4) {
    throw new Error('Sticker phải là ảnh tối đa 1080 × 1080.');
  }
  // Such an input is worked on in place, and it may already be changed when the last check below
  // throws. Anything else is copied first.
  const isOwn = given instanceof Uint8ClampedArray && given.buffer instanceof ArrayBuffer;
  const data = isOwn
    ? new Uint8ClampedArray(given.buffer, given.byteOffset, given.length)
    : Uint8ClampedArray.from(given);
  const before = stats(data, width, height);
  if (before.visibleRatio < 0.005) throw new Error('Ảnh AI quá trống, chưa có sticker để thêm.');
  if (isCutOut(before)) return { data, width, height, mode: 'native-alpha', ...before };

  const border = borderOf(width, height);
  const ground = groundOf(data, border);
  if (!ground) {
    throw new Error(
      'Ảnh AI chưa có nền trong suốt rõ ràng. Hãy yêu cầu một sticker riêng, không có cảnh nền.',
    );
  }
  // Wider than the 24 of the fill: this only judges whether the border is of one colour. Of the
  // 156 border pixels of a 40 × 40 picture, at least 144 must pass.
  const flat = border.filter(
    (at) => alphaOf(data, at) < 240 || squaredDistance(data, at, ground) <= 32 ** 2,
  );
  if (flat.length / border.length < 0.92) {
    throw new Error(
      'Ảnh AI có nền phức tạp, chưa thể xóa nền sạch. Hãy tạo một sticker đơn trên nền trong suốt.',
    );
  }

  const marks = markGround(data, width, border, ground);
  // Marks are complete before any pixel is changed, and soften reads only its own pixel, so the
  // order of this loop doesn't affect the result. Rows above the first and below the last read as
  // undefined and count as unmarked.
  for (let at = 0; at < marks.length; at++) {
    const x = at % width;
    if (marks[at]) data.fill(0, at * 4, at * 4 + 4);
    else if (
      (x > 0 && marks[at - 1]) ||
      (x < width - 1 && marks[at + 1]) ||
      marks[at - width] ||
      marks[at + width]
    ) {
      soften(data, at, ground);
    }
  }
  // Measured again because the fill may have eaten the whole sticker, as with a picture of one
  // colour, or may have cleared too little.
  const after = stats(data, width, height);
  if (after.visibleRatio < 0.005 || !isCutOut(after)) {
    throw new Error(
      'Không tách được sticker khỏi nền sạch. Hãy tạo lại với chủ thể rõ và nền trong suốt.',
    );
  }
  return { data, width, height, mode: 'border-color', ...after };
}
