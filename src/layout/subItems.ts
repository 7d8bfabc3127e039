import { type Fields, own } from '../lib/read.ts';
import { giftIcons } from './giftIcons.ts';
import { jarBoxOf, jarDecorItems } from './jarDecor.ts';
import type { StudioLayout } from './layout.ts';

/** The settings of a widget; empty when there are none. */
export function configOf({ appConfigs }: Pick<StudioLayout, 'appConfigs'>, id: string): Fields {
  return own(appConfigs, id) ?? {};
}

/** The layout with the items that follow from its rules and its jar. */
export function rebuildStudioSubItems(layout: StudioLayout): StudioLayout {
  return {
    ...layout,
    subItems: [
      ...giftIcons(layout.timeGameRules, configOf(layout, 'time-game')),
      ...jarDecorItems(configOf(layout, 'gift-jar'), jarBoxOf(layout)),
    ],
  };
}
