import { clamp, type Rect } from '../widgets/geometry.ts';
import type { StageItem } from './layout.ts';
import type { Place } from './places.ts';

/** What a typed value makes of the item. A sub-item keeps its shape: its height tells the width. */
export function typedPlace(item: StageItem, side: keyof Rect, value: number): Place {
  if (side === 'x' || side === 'y') return { [side]: clamp(value, 0, 100) };

  const size = Math.round(clamp(value, 24, 3000));
  const isHeight = side === 'height' && 'subType' in item;
  return isHeight ? { width: Math.round((size * item.width) / item.height) } : { [side]: size };
}
