/** A jar of the catalogue, painted anew by the service while it keeps its shape: what both sides must agree on. */

import { type Fields, fieldsOf, listOf, textOf } from '../lib/read.ts';
import { Refusal } from '../lib/refusal.ts';
import type { JarMouth, JarPoint, JarWalls, WallPoint } from './geometry.ts';

/** The longest edge of a saved variant, in pixels. */
export const MAX_EDGE = 1080;

const MOST_POINTS = 128;
const STYLE_ID = /^[a-z][a-z0-9-]{0,79}$/;
const REQUEST_ID = /^[a-zA-Z0-9_-]{8,100}$/;

/** The shape of a jar, which its variants keep. */
export interface VariantGeometry {
  /** The picture's height over its width. */
  readonly aspect: number;
  /** The jar's mouth, in percent of the height from the top. */
  readonly rimY: number;
  readonly walls: JarWalls;
  readonly mouth: JarMouth;
  readonly interiorPolygon: readonly JarPoint[];
  /** A variant's own layers show as they are, without the glass colour. */
  readonly frontFactor: 1;
  readonly backOpacity: 1;
  readonly gloss: false;
  readonly keepFrontColors: true;
  readonly keepBackColors: true;
  /** No gift falls below it. */
  readonly safetyFloorY: number;
}

export interface VariantMetadata extends VariantGeometry {
  readonly variantName?: string;
  readonly name?: string;
  readonly variantBaseStyle: string;
  readonly variantDescription: string;
  readonly variantRequestId: string;
  readonly provider: 'central-image-api';
  readonly source: 'ai-variant';
  readonly badge: 'Biến thể AI';
}

/** The shape that a style's `geometry.json` or an earlier result of this tells; refuses any other. */
export function readVariantGeometry(skeleton: unknown): VariantGeometry {
  const { aspect, rimY, walls } = fieldsOf(skeleton);
  if (!isBetween(aspect, 0.5, 3) || !isBetween(rimY, 0, 70)) {
    throw new Refusal(400, 'Khung xương bình không hợp lệ.');
  }
  const { left, right, floor } = fieldsOf(walls);
  const own = { left: readWall(left), right: readWall(right), floor: readWall(floor) };
  const [leftSide, rightSide] = [belowTop(own.left), belowTop(own.right)];
  const [topLeft, topRight] = [leftSide[0], rightSide[0]];
  if (!topLeft || !topRight || leftSide.length < 2 || rightSide.length < 2) {
    throw new Refusal(400, 'Miệng bình không hợp lệ.');
  }
  const outline = [...leftSide, ...own.floor, ...rightSide.toReversed()];
  if (outline.length > MOST_POINTS) throw new Refusal(400, 'Vách bình có quá nhiều điểm.');

  return {
    aspect,
    rimY,
    walls: own,
    mouth: { left: topLeft[0] / 100, right: topRight[0] / 100, y: rimY / 100 },
    interiorPolygon: outline.map(([x, y]) => ({ x: withinPicture(x), y: withinPicture(y) })),
    frontFactor: 1,
    backOpacity: 1,
    gloss: false,
    keepFrontColors: true,
    keepBackColors: true,
    safetyFloorY: Math.max(...own.floor.map(([, y]) => y)) / 100,
  };
}

function isBetween(value: unknown, min: number, max: number): value is number {
  return typeof value === 'number' && value >= min && value <= max;
}

function readWall(wall: unknown): readonly WallPoint[] {
  const points = listOf(wall).map((point): WallPoint => {
    const [x, y, ...more] = listOf(point);
    if (!isBetween(x, -100, 200) || !isBetween(y, -100, 200) || more.length > 0) throw badWall();
    return [x, y];
  });
  if (points.length < 2 || points.length > MOST_POINTS) throw badWall();
  return points;
}

const badWall = () => new Refusal(400, 'Vách bình không hợp lệ.');

/** The walls begin above the picture, where the gifts come from. */
const belowTop = (wall: readonly WallPoint[]) => wall.filter(([, y]) => y >= 0);

const withinPicture = (percent: number) => Math.min(1, Math.max(0, percent / 100));

/** What a brought-along jar says of the variant that it is; nothing for any other jar. Refuses a variant that fits no style. */
export function readVariantMetadata(
  upload: Fields,
  width: number,
  height: number,
): VariantMetadata | undefined {
  const { variantBaseStyle, variantRequestId } = upload;
  if (!variantBaseStyle) return;

  const isSmall = width > 0 && height > 0 && Math.max(width, height) <= MAX_EDGE;
  if (!matches(variantBaseStyle, STYLE_ID) || !isSmall) {
    throw new Refusal(400, 'Biến thể phải theo mẫu bình và có cạnh tối đa 1080 pixel.');
  }
  const geometry = readVariantGeometry(upload.variantGeometry);
  if (Math.abs(height / width - geometry.aspect) > 0.015) {
    throw new Refusal(400, 'Ảnh biến thể không khớp tỷ lệ khung bình.');
  }
  if (!matches(variantRequestId, REQUEST_ID)) {
    throw new Refusal(400, 'Thiếu mã yêu cầu biến thể.');
  }
  if (![upload.backImageDataUrl, upload.frontImageDataUrl].every(isPngUrl)) {
    throw new Refusal(400, 'Biến thể cần đủ lớp trước và sau.');
  }
  const name = readVariantName(upload.variantName);
  return {
    ...geometry,
    ...(name !== undefined && { variantName: name, name }),
    variantBaseStyle,
    variantDescription: textOf(upload.variantDescription).slice(0, 1200),
    variantRequestId,
    provider: 'central-image-api',
    source: 'ai-variant',
    badge: 'Biến thể AI',
  };
}

function matches(value: unknown, form: RegExp): value is string {
  return typeof value === 'string' && form.test(value);
}

const isPngUrl = (value: unknown) => matches(value, /^data:image\/png;base64,/);

function readVariantName(given: unknown): string | undefined {
  if (given === undefined || given === null) return;
  if (typeof given !== 'string') throw new Refusal(400, 'Tên biến thể không hợp lệ.');
  const name = given.normalize('NFC').trim();
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what it looks for.
  if (!name || name.length > 64 || /[\u0000-\u001f\u007f]/.test(name)) {
    throw new Refusal(400, 'Tên biến thể cần từ 1 đến 64 ký tự.');
  }
  return name;
}

/** The edge of the square in which the service gets and gives its pictures, in pixels. */
export const SIZE = 1024;

interface VariantWish {
  readonly baseStyle: string;
  readonly description: string;
  readonly variantGeometry: unknown;
}

/** What the image AI is told. The description can't add a line of its own. */
export function variantPrompt({ baseStyle, description, variantGeometry }: VariantWish): string {
  const wish = textOf(description).trim();
  if (!wish || wish.length > 1200) {
    throw new Refusal(400, 'Nhập yêu cầu biến thể, tối đa 1.200 ký tự.');
  }
  if (!matches(baseStyle, STYLE_ID)) throw new Refusal(400, 'Chưa chọn mẫu bình.');
  const { aspect, rimY } = readVariantGeometry(variantGeometry);
  return [
    'Precise object edit for a Quorvela gift jar game asset. Produce ONE complete premium jar, PNG RGBA, square 1024x1024 canvas.',
    'The attached image is the exact edit target, centered and letterboxed to this square. LOCK its silhouette, position, scale, open mouth, aspect ratio, handles, ears, wings, frame, solid pedestal and sculpted identity. Preserve every opening and narrow passage (both gourd lobes and hourglass waist). Do not crop, zoom, move, close the mouth or replace this jar with another vessel.',
    'Re-render the WHOLE jar coherently in the requested color/material/style: glass or ceramic body, mouth rim, border, ornaments, handles and pedestal. It must be a new artistic variant, not a tint or small insert. For ceramic, keep an open visible cavity for falling gifts. Interior art belongs on the rear wall. Keep the near rim, frame and pedestal clearly defined so the existing back/front masks remain valid. Do not draw live gifts, names, text, logos, watermarks, ground plane, checkerboard or an outside background rectangle. Genuine alpha=0 outside the object. No contact shadow outside the silhouette.',
    `Target family: ${baseStyle}; original height/width=${aspect.toFixed(4)}; rim y=${rimY}% of the fitted object. The supplied skeleton and image alignment take priority over any requested shape change.`,
    `User material/color request (style only): ${JSON.stringify(wish)}`,
    'Return only the edited full jar image at the original placement. Transparent PNG, 1024x1024, no extra objects.',
  ].join('\n');
}
