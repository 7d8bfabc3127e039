/*
 * Fits a saved window to the attached displays. The display that shows most of the window becomes
 * its home; size and position are then limited to that area. Without a home, the saved size is
 * fitted to the primary display and the position is left out.
 */
import { type Fields, finiteNumberOf } from '../../../lib/read.ts';
import type { Rectangle, WorkAreas } from '../../../shell/shell.ts';

export interface Placement {
  readonly width: number;
  readonly height: number;
  /** Missing when the desktop is to place the window. */
  readonly position?: { readonly x: number; readonly y: number };
  readonly minWidth: number;
  readonly minHeight: number;
  readonly isMaximized: boolean;
}

const DEFAULT_SIZE = { width: 1380, height: 880 };
const SMALLEST = { width: 960, height: 600 };

/** Windows reports −32000 for a minimised window. */
export const OFF_SCREEN = -10_000;

/**
 * A size of NaN fails as well, since comparisons with it are false.
 */
const isUsable = (area: Rectangle) =>
  [area.x, area.y].every(Number.isFinite) && area.width >= 320 && area.height >= 240;

/** Where the saved window goes on the displays that are attached now. */
export function clampWindowBoundsToDisplays(saved: Fields, workAreas: WorkAreas): Placement {
  const areas = workAreas.all.filter(isUsable);
  // Ends in a made-up area when no display is usable, so the steps below have one to measure
  // against.
  const primary =
    workAreas.primary && isUsable(workAreas.primary)
      ? workAreas.primary
      : (areas[0] ?? { x: 0, y: 0, ...DEFAULT_SIZE });

  const size = {
    width: lengthOf(saved.width) ?? DEFAULT_SIZE.width,
    height: lengthOf(saved.height) ?? DEFAULT_SIZE.height,
  };
  const x = coordinateOf(saved.x);
  const y = coordinateOf(saved.y);
  // One coordinate alone gives no position, though the saved size still counts.
  const wanted = x === undefined || y === undefined ? undefined : { x, y, ...size };
  const home = wanted && areaOf(wanted, areas.length > 0 ? areas : [primary]);
  const area = home ?? primary;

  // Capped by the area first, so the least size can't exceed the largest one below. On a width of
  // 1920, a saved 2400 becomes 1920 and a saved 500 becomes 960.
  const minWidth = Math.min(SMALLEST.width, area.width);
  const minHeight = Math.min(SMALLEST.height, area.height);
  const width = between(minWidth, size.width, area.width);
  const height = between(minHeight, size.height, area.height);
  return {
    width,
    height,
    ...(wanted &&
      home && {
        position: {
          x: between(area.x, wanted.x, area.x + area.width - width),
          y: between(area.y, wanted.y, area.y + area.height - height),
        },
      }),
    minWidth,
    minHeight,
    isMaximized: saved.isMaximized === true,
  };
}

/** The area that shows most of the window, if one shows enough of it to take hold of. */
function areaOf(window: Rectangle, areas: readonly Rectangle[]): Rectangle | undefined {
  let best: Rectangle | undefined;
  let mostShown = 0;
  for (const area of areas) {
    const width = overlap(window.x, window.width, area.x, area.width);
    const height = overlap(window.y, window.height, area.y, area.height);
    // The sides are tested before the product counts, because two negative overlaps would multiply
    // to a positive area. On a tie the earlier display stays.
    if (width < 120 || height < 80 || width * height <= mostShown) continue;
    best = area;
    mostShown = width * height;
  }
  return best;
}

/**
 * Negative when the spans lie apart: a window that starts at 2000 and a display that ends at 1920
 * give −80.
 */
const overlap = (a: number, aLength: number, b: number, bLength: number) =>
  Math.min(a + aLength, b + bLength) - Math.max(a, b);

const between = (least: number, value: number, most: number) =>
  Math.max(least, Math.min(value, most));

/**
 * Zero and negative lengths come out as undefined, so the caller's default steps in.
 */
function lengthOf(value: unknown): number | undefined {
  const length = finiteNumberOf(value) ?? 0;
  return length > 0 ? length : undefined;
}

/**
 * Negative values above the limit are kept: a display may lie left of the primary one or above it.
 */
function coordinateOf(value: unknown): number | undefined {
  return typeof value === 'number' && Number.isFinite(value) && value > OFF_SCREEN
    ? value
    : undefined;
}
