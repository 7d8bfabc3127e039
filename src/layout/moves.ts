/** Where items come to stand when they are moved together: by hand, by key, or to a named place. */
import {
  clamp,
  getCanvasDimensions,
  type PresetName,
  presetToCenterXY,
  type Rect,
  round1,
  snapTargets,
} from '../widgets/geometry.ts';
import type { StageItem, StudioLayout } from './layout.ts';
import { findLayoutItem, type Place, type Places } from './places.ts';

/** Keeps an item where it is, whoever drags it. */
export type Locks = ReadonlySet<string>;

type Point = Pick<Rect, 'x' | 'y'>;

const percent = (value: number) => round1(clamp(value, 0, 100));

/** The items that a move takes along, in this order. The jar takes its decor along by itself. */
export function moversAmong(
  layout: StudioLayout,
  ids: readonly string[],
  locks: Locks,
): readonly StageItem[] {
  const items = ids.flatMap((id) => (locks.has(id) ? [] : (findLayoutItem(layout, id) ?? [])));
  const isJarMoved = items.some(({ id }) => id === 'gift-jar');
  return items.filter(
    (item) => !(isJarMoved && 'parentId' in item && item.parentId === 'gift-jar'),
  );
}

function movedBy(items: readonly StageItem[], { x, y }: Point): Places {
  return new Map(
    items.map((item) => [item.id, { x: percent(item.x + x), y: percent(item.y + y) }]),
  );
}

export interface Dragged {
  readonly places: Places;
  /** How far the item under the pointer has come. */
  readonly by: Point;
  /** The lines that it has snapped to. */
  readonly guides: { readonly v: number | null; readonly h: number | null };
}

/**
 * The movers after a drag by this share of the canvas, in percent. They are as they stood at its start, the one under the
 * pointer first: where it meets the edge, the others stop too.
 */
export function dragged(
  layout: StudioLayout,
  movers: readonly [StageItem, ...StageItem[]],
  { x, y }: Point,
  { snaps }: { readonly snaps: boolean },
): Dragged {
  const [held] = movers;
  const aim = { id: held.id, x: held.x + x, y: held.y + y };
  const others = layout.widgets.filter(({ enabled }) => enabled);
  const snapped =
    snaps && movers.length === 1 && !('subType' in held) ? snapTargets(aim, others) : undefined;
  const end = snapped ?? { x: percent(aim.x), y: percent(aim.y) };
  const by = { x: round1(end.x - held.x), y: round1(end.y - held.y) };
  return {
    places: new Map<string, Place>([...movedBy(movers, by), [held.id, { x: end.x, y: end.y }]]),
    by,
    guides: { v: snapped?.snapV ?? null, h: snapped?.snapH ?? null },
  };
}

/** One step with an arrow key, in canvas pixels. */
export function nudged(layout: StudioLayout, movers: readonly StageItem[], by: Point): Places {
  const { cw, ch } = getCanvasDimensions(layout.ratio);
  return movedBy(movers, { x: (by.x / cw) * 100, y: (by.y / ch) * 100 });
}

/** The item at a named place, also when it is locked; the others go the same way. */
export function alignedTo(
  preset: PresetName,
  layout: StudioLayout,
  item: StageItem,
  movers: readonly StageItem[],
): Places {
  const { cw, ch } = getCanvasDimensions(layout.ratio);
  const end = presetToCenterXY(preset, item.width, item.height, cw, ch);
  const by = { x: round1(end.x - item.x), y: round1(end.y - item.y) };
  return new Map<string, Place>([...movedBy(movers, by), [item.id, end]]);
}

/** Everything on one of the canvas's middle lines. */
export function centred(movers: readonly StageItem[], axis: 'x' | 'y'): Places {
  return new Map(movers.map(({ id }) => [id, { [axis]: 50 }]));
}
