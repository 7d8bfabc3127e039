/** What an edit has changed on the stage, as far as an overlay shows it. */
import type { GiftIconItem, StageItem, StudioLayout, StudioSubItem } from './layout.ts';
import { diffAgainstBase, pickGeometry, valueEqual } from './merge.ts';

export interface EditedItems {
  /** What has another place, size or switch. The jar's decor counts by its place in the jar. */
  readonly items: readonly StageItem[];
  /** Layers with other settings. */
  readonly configs: readonly string[];
  /** Gift icons look different. */
  readonly hasNewIcons: boolean;
}

export function editedItems(before: StudioLayout, after: StudioLayout): EditedItems {
  const changed = <T extends StageItem>(items: readonly T[], known: readonly T[], of: View<T>) =>
    items.filter((item, at) => !valueEqual(of(item), of(ofId(known, item, at))));

  const configs = Object.keys(diffAgainstBase(after.appConfigs, before.appConfigs)).filter(
    (id) => id !== 'gift-jar' || !hasOnlyMovedDecor(before, after),
  );
  const subItems = changed(after.subItems, before.subItems, ownPlace);
  return {
    items: [
      ...changed(after.widgets, before.widgets, pickGeometry),
      // With the jar's settings, all of its decor is told.
      ...subItems.filter(({ parentId }) => parentId !== 'gift-jar' || !configs.includes(parentId)),
    ],
    configs,
    hasNewIcons: changed(iconsOf(after), iconsOf(before), iconLook).length > 0,
  };
}

type View<T> = (item: T | undefined) => unknown;

/** Mostly it stands where it stood. */
function ofId<T extends StageItem>(items: readonly T[], { id }: T, at: number): T | undefined {
  const likely = items[at];
  return likely?.id === id ? likely : items.find((item) => item.id === id);
}

function ownPlace(item: StudioSubItem | undefined): unknown {
  if (!item) return;
  return item.subType === 'tg-icon'
    ? [item.x, item.y, item.iconSize]
    : [item.relX, item.relY, item.scale];
}

const iconsOf = ({ subItems }: StudioLayout) =>
  subItems.filter((item) => item.subType === 'tg-icon');

const iconLook = (icon: GiftIconItem | undefined) => icon && [icon.iconSize, icon.labelText];

/** Whether the jar differs by nothing but where its decor hangs. */
function hasOnlyMovedDecor(before: StudioLayout, after: StudioLayout): boolean {
  const [known, now] = [before, after].map(({ appConfigs, subItems }) => ({
    ...appConfigs['gift-jar'],
    decorLayers: subItems.flatMap((item) => {
      if (item.subType !== 'gj-decor') return [];
      const { x, y, width, height, relX, relY, scale, ...layer } = item;
      return [layer];
    }),
  }));
  return valueEqual(known, now);
}
