/** The overlay's own picture of the stage: what the service keeps, and what it hears of edits since. */
import { createStudioLayout } from '../../src/layout/edit.ts';
import { remoteBaseOf, withContent } from '../../src/layout/host/remoteBase.ts';
import { readRemoteSettings } from '../../src/layout/host/remoteSettings.ts';
import type { StudioLayout } from '../../src/layout/layout.ts';
import { findLayoutItem } from '../../src/layout/places.ts';
import { rebuildStudioSubItems } from '../../src/layout/subItems.ts';
import { type Fields, fieldsOf, isFields, listOf, numberOf, textOf } from '../../src/lib/read.ts';
import { donateEffectItem, layerIdOf } from '../../src/widgets/donateEffects.ts';
import { clampRect } from '../../src/widgets/geometry.ts';
import type { CanvasRatio } from '../../src/widgets/widget.ts';

export function storedStage({ settings, rules }: Fields, ratio: CanvasRatio): StudioLayout {
  const read = readRemoteSettings({ ...fieldsOf(settings), success: true });
  const layout = { ...createStudioLayout(), ratio };
  return read
    ? withContent(layout, remoteBaseOf(read, listOf(rules).filter(isFields), ratio))
    : layout;
}

/** A widget or its settings, as a window or the service tells them. */
function withWidget(layout: StudioLayout, told: Fields): StudioLayout {
  const id = layerIdOf(textOf(told.widgetId) || textOf(told.appId));
  const { x, y } = { ...told, ...fieldsOf(told.position) };
  const place = Object.entries({ x, y, width: told.width, height: told.height }).filter(
    ([, value]) => typeof value === 'number',
  );
  const { enabled, config, timeGameRules } = told;
  const changed = {
    ...layout,
    widgets: layout.widgets.map((widget) =>
      widget.id === id
        ? {
            ...widget,
            ...clampRect({ ...widget, ...Object.fromEntries(place) }),
            ...(typeof enabled === 'boolean' && { enabled }),
          }
        : widget,
    ),
    ...(isFields(config) && { appConfigs: { ...layout.appConfigs, [id]: config } }),
  };
  return Array.isArray(timeGameRules)
    ? rebuildStudioSubItems({ ...changed, timeGameRules: timeGameRules.filter(isFields) })
    : changed;
}

function withIcon(
  layout: StudioLayout,
  { giftId, giftName, x, y, iconSize }: Fields,
): StudioLayout {
  return {
    ...layout,
    subItems: layout.subItems.map((item) =>
      item.subType === 'tg-icon' && (giftId ? item.giftId === giftId : item.giftName === giftName)
        ? {
            ...item,
            x: numberOf(x),
            y: numberOf(y),
            iconSize: numberOf(iconSize ?? item.iconSize),
          }
        : item,
    ),
  };
}

/** After a message of the desk's own window. */
export function withPreview(layout: StudioLayout, message: Fields): StudioLayout {
  return message.subType === 'tg-icon' ? withIcon(layout, message) : withWidget(layout, message);
}

/** After a preview that went through the service. The popup and the board have their size in the gift's place. */
export function withMove(layout: StudioLayout, moved: Fields): StudioLayout {
  if (moved.stateKey === 'tg-icon') return withIcon(layout, moved);
  const [width, height] = textOf(moved.giftName).split('x').map(Number);
  const { x, y, stateKey: widgetId } = moved;
  return withWidget(layout, { widgetId, x, y, ...(height && { width, height }) });
}

/** What a page shows alone, by the name that overlay pages have for it. */
export function shownAlone(layout: StudioLayout, only: string): StudioLayout {
  if (!only) return layout;
  const id = findLayoutItem(layout, only)?.id ?? donateEffectItem(only)?.layerId;
  return {
    ...layout,
    widgets: layout.widgets.flatMap((widget) =>
      widget.id === id ? [{ ...widget, enabled: true }] : [],
    ),
    subItems: layout.subItems.filter(({ parentId }) => parentId === id),
  };
}
