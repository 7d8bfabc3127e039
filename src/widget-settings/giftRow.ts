/** Lines the gift icons of the time game up, on the canvas that phones show. */
import { iconSide, withIconFields } from '../layout/giftIcons.ts';
import type { GiftIconItem } from '../layout/layout.ts';
import { clampOr, roundTo } from '../lib/numbers.ts';
import { Refusal } from '../lib/refusal.ts';
import { type EventRule, keyedRules } from '../rules/rule.ts';

export type RowDirection = 'horizontal' | 'vertical';

type Icon = Pick<GiftIconItem, 'ruleId' | 'x' | 'y' | 'iconSize'>;

interface IconPlace {
  readonly iconX: number;
  readonly iconY: number;
}

export const MAX_GAP = 500;
/**
 * In pixels. Icon positions are percentages of these sides, so they are turned into pixels for the
 * layout and back at the end.
 */
const CANVAS = { horizontal: 1080, vertical: 1920 };

const mean = (values: readonly number[]) =>
  values.reduce((sum, value) => sum + value, 0) / values.length;

/** Where each icon comes to stand, by the key of its rule: in their order, around the middle of where they were. */
export function giftRow(
  icons: readonly Icon[],
  direction: RowDirection,
  gap: number,
  inBubbles: boolean,
): ReadonlyMap<string, IconPlace> {
  // Also keeps an empty list away from `mean`, which would divide by zero.
  if (icons.length < 2) {
    throw new Refusal(400, 'Hãy tích chọn ít nhất 2 mốc quà để xếp thẳng hàng!');
  }
  const isFlat = direction === 'horizontal';
  const along = isFlat ? CANVAS.horizontal : CANVAS.vertical;
  const across = isFlat ? CANVAS.vertical : CANVAS.horizontal;
  const extents = icons.map(({ iconSize }) => iconSide(iconSize, inBubbles));
  // The sum starts with the gaps, one fewer than the icons: three of 63px with a gap of 16 give 32
  // + 189 = 221px.
  const length = extents.reduce((sum, extent) => sum + extent, gap * (icons.length - 1));
  // Past this check `along - length` is never negative, which the range for `at` below relies on.
  if (length > along) {
    throw new Refusal(400, `Hàng quá dài (${length}px > ${along}px). Hãy giảm khoảng cách px!`);
  }

  const middle = (mean(icons.map(({ x, y }) => (isFlat ? x : y))) * along) / 100;
  const line = (mean(icons.map(({ x, y }) => (isFlat ? y : x))) * across) / 100;
  // Half of the largest icon, so that no icon sticks out sideways from the shared line.
  const margin = Math.max(...extents) / 2;
  const offLine = clampOr(line, margin, across - margin, across / 2);
  // Start of the row, moved inwards when it would cross an edge. Around 5% of 1080 it would begin
  // at 54 - 110.5 = -56.5px, so it begins at 0.
  let at = clampOr(middle - length / 2, 0, along - length, 0);

  const percent = (pixels: number, side: number) => roundTo((pixels / side) * 100, 3);
  const places = icons.map(({ ruleId }, index) => {
    const extent = extents[index] ?? 0;
    const [own, shared] = [percent(at + extent / 2, along), percent(offLine, across)];
    // Moves on to the start of the next icon, so the places must be worked out in the order of the
    // list.
    at += extent + gap;
    const place = isFlat ? { iconX: own, iconY: shared } : { iconX: shared, iconY: own };
    return [ruleId, place] as const;
  });
  return new Map(places);
}

/** The whole list with the icons in their new places. */
export function withPlaces(
  rules: readonly EventRule[],
  places: ReadonlyMap<string, IconPlace>,
): readonly EventRule[] {
  // A rule without a new place gets an empty set of fields here.
  return keyedRules(rules).map(([key, rule]) => withIconFields(rule, { ...places.get(key) }));
}
