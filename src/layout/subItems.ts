import { layerSettings } from '../widgets/layerSettings.ts';
import { configOf } from './configs.ts';
import { giftIcons } from './giftIcons.ts';
import { jarBoxOf, jarDecorItems } from './jarDecor.ts';
import type { StudioLayout } from './layout.ts';

/** The layout with the items that follow from its rules and its jar. */
export function rebuildStudioSubItems(layout: StudioLayout): StudioLayout {
  return {
    ...layout,
    subItems: [
      ...giftIcons(layout.timeGameRules, layerSettings('time-game', layout)),
      ...jarDecorItems(configOf(layout, 'gift-jar'), jarBoxOf(layout)),
    ],
  };
}
