/** What the overlays on air hear of an edit before it is saved, through the web service. */
import type { Fields } from '../lib/read.ts';
import { completeConfigOf } from './configs.ts';
import type { EditedItems } from './editedItems.ts';
import type { StageItem, StudioLayout } from './layout.ts';
import { isStagedSection } from './stagedSections.ts';

/** The items after an edit. */
export function livePreviews(edited: EditedItems, layout: StudioLayout): readonly Fields[] {
  const { items, configs, hasNewIcons } = edited;
  return [
    ...items.map((item) => itemPreview(item, layout)),
    ...configs.map((id) => settingsPreview(id, layout)),
    // The rules say how icons look; they go with the clock's settings.
    ...(hasNewIcons ? [settingsPreview('time-game', layout)] : []),
  ];
}

function itemPreview(item: StageItem, layout: StudioLayout): Fields {
  if ('subType' in item) {
    const { subType: kind, x, y } = item;
    // Decor hangs in the jar: it moves with the jar's settings.
    if (kind === 'gj-decor') return settingsPreview(item.parentId, layout);
    const { giftName, giftId, iconSize } = item;
    return { kind, giftName, giftId, x, y, iconSize };
  }
  const { id, x, y, width, height, enabled } = item;
  const place = { x, y, width, height };
  return isStagedSection(id)
    ? { kind: 'core', widgetId: id, ...place }
    : { kind: 'widget', appId: id, ...place, enabled };
}

/** The layer with all of its settings. */
export function settingsPreview(id: string, layout: StudioLayout): Fields {
  const widget = layout.widgets.find((one) => one.id === id);
  const place = widget ? itemPreview(widget, layout) : { kind: 'widget', appId: id };
  return { ...place, config: completeConfigOf(layout, id) };
}
