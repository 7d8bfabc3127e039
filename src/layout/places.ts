/** Puts items of the stage somewhere else. Everything that moves or resizes them ends here. */
import { type Rect, round1 } from '../widgets/geometry.ts';
import { layerSettings } from '../widgets/layerSettings.ts';
import { configOf } from './configs.ts';
import { placed } from './edit.ts';
import { iconBox, iconSizeIn } from './giftIcons.ts';
import { jarBoxOf, withPostedDecor } from './jarDecor.ts';
import type { GiftIconItem, StageItem, StudioLayout } from './layout.ts';

/** What is left out stays. A gift icon has one size: that of its picture, or else its width tells it. */
export type Place = Partial<Rect> & Partial<Pick<GiftIconItem, 'iconSize'>>;

type Items = Pick<StudioLayout, 'widgets' | 'subItems'>;

/** By the ids of the items. */
export type Places = ReadonlyMap<string, Place>;

/** The decor is written where it hangs in the jar: its items on the stage follow from there. */
export function withPlaces(layout: StudioLayout, places: Places): Partial<StudioLayout> {
  const widgets = layout.widgets.map((widget) => {
    const place = places.get(widget.id);
    return place ? placed(widget, place) : widget;
  });
  const subItems = layout.subItems.map((item) => {
    const place = places.get(item.id);
    return place && item.subType === 'tg-icon' ? placedIcon(item, place, layout) : item;
  });

  const entries = layout.subItems.flatMap(({ id, subType }) => {
    const place = places.get(id);
    return place && subType === 'gj-decor' ? [{ ...place, id, subType }] : [];
  });
  if (entries.length === 0) return { widgets, subItems };
  const jar = jarBoxOf({ ...layout, widgets });
  const config = configOf(layout, 'gift-jar');
  const decorated = withPostedDecor(config, { entries, isComplete: false }, [], jar);
  return { widgets, subItems, appConfigs: { ...layout.appConfigs, 'gift-jar': decorated } };
}

function placedIcon(icon: GiftIconItem, place: Place, layout: StudioLayout): GiftIconItem {
  const { x = icon.x, y = icon.y, width } = place;
  const moved = { ...icon, x: round1(x), y: round1(y) };
  if (width === undefined && place.iconSize === undefined) return moved;

  const { legendBubbleEnabled } = layerSettings('time-game', layout);
  const iconSize = place.iconSize ?? iconSizeIn(width ?? icon.width, legendBubbleEnabled);
  return { ...moved, iconSize, ...iconBox(iconSize, legendBubbleEnabled) };
}

const known = new WeakMap<object, ReadonlyMap<string, StageItem>>();

/** Every item asks for itself at every move: the ids of a layout are read once. */
export function findLayoutItem(layout: Items, id: string): StageItem | undefined {
  const { widgets, subItems } = layout;
  const items =
    known.get(layout) ?? new Map([...widgets, ...subItems].map((item) => [item.id, item]));
  known.set(layout, items);
  return items.get(id);
}
