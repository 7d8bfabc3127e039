import { SIZE } from './aiVariant.ts';

/** Where a jar lies in the square that the service gets, in pixels. */
export function fitInSquare(aspect: number) {
  const width = Math.round(SIZE / Math.max(1, aspect));
  const height = Math.round(SIZE * Math.min(1, aspect));
  const [x, y] = [Math.floor((SIZE - width) / 2), Math.floor((SIZE - height) / 2)];
  return { x, y, width, height };
}

type Pixels = Uint8ClampedArray<ArrayBuffer>;

export interface JarLayers {
  readonly whole: Pixels;
  readonly front: Pixels;
  readonly back: Pixels;
  /** Parts of all pixels. */
  readonly transparentRatio: number;
  readonly interiorAreaRatio: number;
}

/** Below it, nobody sees a pixel. */
const UNSEEN = 4;

/** Cuts a painted jar into its layers, along those of the jar that it was painted from. */
export function splitPainted(painted: Pixels, frontMask: Pixels, backMask: Pixels): JarLayers {
  const whole = painted.slice();
  const [front, back] = [new Uint8ClampedArray(whole.length), new Uint8ClampedArray(whole.length)];
  const count = whole.length / 4;
  let [kept, interior] = [0, 0];
  for (let at = 0; at < whole.length; at += 4) {
    const [before = 0, behind = 0] = [frontMask[at + 3], backMask[at + 3]];
    const most = Math.max(before, behind);
    const alpha = most <= UNSEEN ? 0 : Math.min(whole[at + 3] ?? 0, most);
    whole[at + 3] = alpha;
    if (alpha <= UNSEEN) continue;

    kept++;
    if (before <= behind) interior++;
    (before > behind ? front : back).set(whole.subarray(at, at + 4), at);
  }
  if (kept < count * 0.08 || interior < count * 0.03) {
    throw new Error('Ảnh AI thiếu thân hoặc lòng bình. Hãy điều chỉnh yêu cầu.');
  }
  const ratios = { transparentRatio: 1 - kept / count, interiorAreaRatio: interior / count };
  return { whole, front, back, ...ratios };
}
