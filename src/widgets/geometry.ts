import { clampOr, finiteOr, roundTo } from '../lib/numbers.ts';
import { fieldsOf, numberOf } from '../lib/read.ts';
import type { WidgetPosition } from './widget.ts';

export const PRESET_NAMES = [
  'top-left',
  'top-center',
  'top-right',
  'center-left',
  'center',
  'center-right',
  'bottom-left',
  'bottom-center',
  'bottom-right',
] as const;

export type PresetName = (typeof PRESET_NAMES)[number];

export const PRESET_LABELS: Readonly<Record<PresetName, string>> = {
  'top-left': '↖ Trên trái',
  'top-center': '↑ Trên giữa',
  'top-right': '↗ Trên phải',
  'center-left': '← Giữa trái',
  center: '🎯 Chính giữa',
  'center-right': '→ Giữa phải',
  'bottom-left': '↙ Dưới trái',
  'bottom-center': '↓ Dưới giữa',
  'bottom-right': '↘ Dưới phải',
};

/** A box on the stage: its centre in percent of the canvas, its size in the canvas's pixels. */
export interface Rect {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** A box as it comes from an entry or a stored record; whatever is missing takes its default. */
type UnreadRect = { readonly [Side in keyof Rect]?: unknown };

interface SizeBounds {
  readonly minWidth?: number;
  readonly maxWidth?: number;
  readonly minHeight?: number;
  readonly maxHeight?: number;
}

/** The handles of a selected box: the sides of the compass that the pointer moves. */
export type ResizeHandle = 'nw' | 'n' | 'ne' | 'e' | 'se' | 's' | 'sw' | 'w';

/** Between a preset box and the edge of the stage, as the overlay pages draw it. */
const MARGIN = 30;
/** The board of top donors stands higher, above the ticker. */
const TOP_DONATE_MARGIN = 80;

/** The value between both bounds; one that is no finite number is the lower bound. */
export function clamp(value: unknown, min: number, max: number): number {
  return clampOr(value, min, max, min);
}

/** To one decimal, halves up; what is no number is 0. */
export function round1(value: unknown): number {
  return roundTo(numberOf(value) || 0, 1);
}

export function getCanvasDimensions(ratio = '9:16'): { readonly cw: number; readonly ch: number } {
  return ratio === '16:9' ? { cw: 1920, ch: 1080 } : { cw: 1080, ch: 1920 };
}

/** The centre of a box of this size at a named place, in percent of the canvas. */
export function presetToCenterXY(
  preset: string,
  width: unknown,
  height: unknown,
  canvasWidth: unknown = 1080,
  canvasHeight: unknown = 1920,
  options: { readonly topDonateDefault?: boolean; readonly fallbackPreset?: string } = {},
): Pick<Rect, 'x' | 'y'> {
  const cw = Math.max(100, sizeOf(canvasWidth, 1080));
  const ch = Math.max(100, sizeOf(canvasHeight, 1920));
  const halfWidth = Math.max(10, sizeOf(width, 300)) / 2;
  const halfHeight = Math.max(10, sizeOf(height, 200)) / 2;

  if (options.topDonateDefault) {
    return {
      x: round1(((cw - MARGIN - halfWidth) / cw) * 100),
      y: round1(((ch - TOP_DONATE_MARGIN - halfHeight) / ch) * 100),
    };
  }

  const name = isPresetName(preset) ? preset : (options.fallbackPreset ?? 'bottom-right');
  return {
    x: alongAxis(name, 'left', 'right', halfWidth, cw),
    y: alongAxis(name, 'top', 'bottom', halfHeight, ch),
  };
}

/** The centre [x, y] that a position stored by the service stands for, in percent of the canvas. */
export function positionToXY(
  position: unknown,
  fallbackPreset: string | undefined,
  width: unknown,
  height: unknown,
  widgetId = '',
  ratio = '9:16',
): readonly [number, number] {
  // A bare preset name is stored here and there too; the overlays ignore it, and so does the desk.
  const { preset, x, y } = fieldsOf(position);
  if (preset === 'custom' && Number.isFinite(numberOf(x)) && Number.isFinite(numberOf(y))) {
    return [percent(x), percent(y)];
  }

  const { cw, ch } = getCanvasDimensions(ratio);
  const ownPlace = widgetId === 'popup' ? 'center' : 'bottom-right';
  const name = isPresetName(preset) ? preset : fallbackPreset || ownPlace;
  const centre = presetToCenterXY(name, width, height, cw, ch, {
    topDonateDefault: widgetId === 'topDonate' && !isPresetName(preset),
    fallbackPreset: name,
  });
  return [centre.x, centre.y];
}

/** The box with usable numbers: on the stage, no smaller and no larger than the bounds. */
export function clampRect<R extends UnreadRect>(rect: R, bounds: SizeBounds = {}): R & Rect {
  const width = clamp(rect.width ?? 300, bounds.minWidth || 40, bounds.maxWidth || 3000);
  const height = clamp(rect.height ?? 200, bounds.minHeight || 36, bounds.maxHeight || 3000);
  return {
    ...rect,
    x: percent(rect.x ?? 50),
    y: percent(rect.y ?? 50),
    width: Math.round(width),
    height: Math.round(height),
  };
}

/** The position as the service stores it. */
export function rectToPosition(rect: UnreadRect): WidgetPosition {
  const { x, y } = clampRect(rect);
  return { preset: 'custom', x, y };
}

interface Placed {
  readonly id?: string;
  readonly x?: unknown;
  readonly y?: unknown;
}

/** Where a dragged centre comes to rest, and the guide lines that it snapped to. */
export function snapTargets(
  target: Placed,
  others: readonly Placed[],
  guides: readonly number[] = [8, 50, 92],
  threshold = 1.4,
) {
  const neighbours = others.filter((other) => other.id !== target.id);
  const candidates = (axis: 'x' | 'y') =>
    [...guides, ...neighbours.map((other) => numberOf(other[axis]))].filter(Number.isFinite);

  const [x, snapV] = snap(coordinateOf(target.x), candidates('x'), threshold);
  const [y, snapH] = snap(coordinateOf(target.y), candidates('y'), threshold);
  return { x: percent(x), y: percent(y), snapV, snapH };
}

/** The box after a handle was moved by these canvas pixels. The opposite edge stays where it is. */
export function resizeRectByHandle<R extends UnreadRect>(
  start: R,
  handle: ResizeHandle | undefined,
  moveX: number,
  moveY: number,
  ratio = '9:16',
): R & Rect {
  const { cw, ch } = getCanvasDimensions(ratio);
  const startWidth = sizeOf(start.width, 300);
  const startHeight = sizeOf(start.height, 200);
  const sideX = side(handle, 'e', 'w');
  const sideY = side(handle, 's', 'n');

  const width = sideX ? clamp(Math.round(startWidth + sideX * moveX), 60, 3000) : startWidth;
  const height = sideY ? clamp(Math.round(startHeight + sideY * moveY), 40, 3000) : startHeight;
  const rect = {
    ...start,
    x: coordinateOf(start.x) + ((sideX * (width - startWidth)) / (2 * cw)) * 100,
    y: coordinateOf(start.y) + ((sideY * (height - startHeight)) / (2 * ch)) * 100,
    width,
    height,
  };
  return clampRect(rect, { minWidth: 60, minHeight: 40 });
}

function isPresetName(value: unknown): value is PresetName {
  return PRESET_NAMES.some((name) => name === value);
}

function percent(value: unknown): number {
  return round1(clamp(value, 0, 100));
}

/** A size of 0 counts as missing. */
function sizeOf(value: unknown, fallback: number): number {
  const size = numberOf(value);
  return Number.isFinite(size) && size !== 0 ? size : fallback;
}

/** A centre at 0 stays there; a missing one is the middle of the stage. */
function coordinateOf(value: unknown): number {
  return finiteOr(value ?? 50, 50);
}

function alongAxis(preset: string, start: string, end: string, half: number, length: number) {
  if (preset.includes(start)) return percent(((MARGIN + half) / length) * 100);
  if (preset.includes(end)) return percent(((length - MARGIN - half) / length) * 100);
  return 50;
}

/** Each step measures from where the last one led, so that one candidate can lead on to the next. */
function snap(start: number, candidates: readonly number[], threshold: number) {
  let value = start;
  let nearest = threshold;
  let guide: number | null = null;
  for (const candidate of candidates) {
    const distance = Math.abs(candidate - value);
    if (distance >= nearest) continue;
    nearest = distance;
    value = candidate;
    guide = round1(candidate);
  }
  return [value, guide] as const;
}

/** 1 when the handle moves the far edge, -1 for the near one, 0 for neither. */
function side(handle: ResizeHandle = 'se', far: string, near: string): -1 | 0 | 1 {
  if (handle.includes(far)) return 1;
  return handle.includes(near) ? -1 : 0;
}
