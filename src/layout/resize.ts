/** What a handle makes of an item. */
import {
  clamp,
  getCanvasDimensions,
  type Rect,
  type ResizeHandle,
  resizeRectByHandle,
  round1,
} from '../widgets/geometry.ts';
import { layerSettings } from '../widgets/layerSettings.ts';
import { iconBox, iconSizeIn } from './giftIcons.ts';
import { jarBoxOf } from './jarDecor.ts';
import type { StageItem, StudioLayout } from './layout.ts';
import type { Place } from './places.ts';

type Size = Pick<Rect, 'width' | 'height'>;

/** A decor layer's width, beside that of the jar. */
const DECOR_SCALES = [0.08, 2.5] as const;

/**
 * The item after its handle was moved by these canvas pixels; it is as it stood at the start. The opposite edges stay.
 * Widgets take any shape, sub-items keep theirs.
 */
export function resized(
  layout: StudioLayout,
  item: StageItem,
  handle: ResizeHandle,
  moveX: number,
  moveY: number,
): Place & Rect {
  if (!('subType' in item)) {
    const { x, y, width, height } = item;
    return resizeRectByHandle({ x, y, width, height }, handle, moveX, moveY, layout.ratio);
  }
  const width = item.width * growth(item, handle, moveX, moveY);
  if (item.subType === 'gj-decor') {
    const jar = jarBoxOf(layout);
    const [least, most] = DECOR_SCALES.map((scale) => scale * jar.width);
    const size = Math.round(clamp(width, Math.max(24, least ?? 0), most ?? width));
    const box = { width: size, height: Math.round((size * item.height) / item.width) };
    return { ...box, ...heldAt(item, box, handle, layout) };
  }
  const { legendBubbleEnabled } = layerSettings('time-game', layout);
  const iconSize = iconSizeIn(width, legendBubbleEnabled);
  const box = iconBox(iconSize, legendBubbleEnabled);
  return { ...box, ...heldAt(item, box, handle, layout), iconSize };
}

const signOf = (handle: ResizeHandle, far: string, near: string) =>
  Number(handle.includes(far)) - Number(handle.includes(near));

/** By how much the box grows when its corner follows the pointer along the diagonal. */
function growth({ width, height }: Size, handle: ResizeHandle, moveX: number, moveY: number) {
  const along =
    signOf(handle, 'e', 'w') * moveX * width + signOf(handle, 's', 'n') * moveY * height;
  return 1 + along / (width ** 2 + height ** 2);
}

/** The centre of the new box when the corner opposite to the handle stays. */
function heldAt(item: Rect, box: Size, handle: ResizeHandle, { ratio }: StudioLayout) {
  const { cw, ch } = getCanvasDimensions(ratio);
  const x = item.x + (signOf(handle, 'e', 'w') * (box.width - item.width) * 50) / cw;
  const y = item.y + (signOf(handle, 's', 'n') * (box.height - item.height) * 50) / ch;
  return { x: round1(clamp(x, 0, 100)), y: round1(clamp(y, 0, 100)) };
}
