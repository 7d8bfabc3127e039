/** What the inspector turns inside a widget: the gift icons and the settings that one tries out by eye. */
import { clampOr } from '../lib/numbers.ts';
import type { StudioLayout } from './layout.ts';
import { withSetting } from './oneSetting.ts';
import { withPlaces } from './places.ts';

const ICON_SIZES = { min: 16, max: 96 } as const;

/** Every icon, also one with a size of its own, and those to come. */
export function withCommonIconSize(layout: StudioLayout, size: number): Partial<StudioLayout> {
  const iconSize = clampOr(size, ICON_SIZES.min, ICON_SIZES.max, 34);
  const icons = layout.subItems.filter(({ subType }) => subType === 'tg-icon');
  const places = new Map(icons.map(({ id }) => [id, { iconSize }]));
  const setting = { layerId: 'time-game', key: 'legendIconSize', value: iconSize };
  return { ...withPlaces(layout, places), ...withSetting(layout, setting) };
}

/** The words below a gift icon. */
export function withIconLabel(
  { subItems }: StudioLayout,
  id: string,
  labelText: string,
): Partial<StudioLayout> {
  return {
    subItems: subItems.map((item) =>
      item.id === id && item.subType === 'tg-icon'
        ? { ...item, labelText, name: `${item.giftName || 'Quà'} (${labelText})` }
        : item,
    ),
  };
}
