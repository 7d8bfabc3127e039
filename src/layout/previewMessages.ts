/**
 * What the desk tells the overlay pages in its own frames, so that they follow an edit long before it is saved. No page
 * answers. Every message has whole values, never a difference: a later one makes a lost one good.
 */
import type { Fields } from '../lib/read.ts';
import type { Rect } from '../widgets/geometry.ts';
import { mapOverlayPreviewWidgetId } from '../widgets/overlayLinks.ts';
import type { StudioWidget, WidgetPosition } from '../widgets/widget.ts';
import { completeConfigOf } from './configs.ts';
import type { GiftIconItem, JarDecorItem, StageItem, StudioLayout } from './layout.ts';

/** One layer alone, or all of them. */
interface IsolateMessage {
  readonly type: 'qv-studio-preview-isolate';
  readonly mode: 'single' | 'all';
  readonly widgetId: string;
}

type TransformMessage = { readonly type: 'qv-studio-preview-transform' } & (
  | (Rect & {
      readonly widgetId: string;
      readonly position: WidgetPosition;
      readonly enabled: true;
    })
  /** A widget as its settings show it, with all of them. */
  | (Partial<Rect> & {
      readonly widgetId: string;
      readonly enabled: boolean;
      readonly config: Fields;
    })
  | {
      readonly widgetId: string;
      readonly subType: 'gj-decor' | '';
      readonly config: Fields;
    }
  | (Pick<GiftIconItem, 'giftName' | 'giftId' | 'iconSize' | 'x' | 'y'> & {
      readonly widgetId: 'tg-icon';
      readonly subType: 'tg-icon';
      readonly stateKey: 'tg-icon';
    })
  | (Pick<JarDecorItem, 'layerId' | 'layerType' | 'text' | 'relX' | 'relY' | 'scale'> & {
      readonly widgetId: 'gift-jar';
      readonly subType: 'gj-decor';
      readonly config: Fields;
    })
);

export type PreviewMessage =
  | IsolateMessage
  | TransformMessage
  /** The layer's settings were saved: read them again. */
  | { readonly type: 'qv-studio-refresh-config'; readonly layerId: string }
  /** A gift that nobody has sent. */
  | { readonly type: 'qv-studio-preview-event'; readonly event: Fields }
  /** A donation that nobody has made. */
  | { readonly type: 'qv-studio-preview-donate' };

/** Without a layer, all of them show. */
export function isolateMessage(layerId = ''): IsolateMessage {
  const type = 'qv-studio-preview-isolate';
  return { type, mode: layerId ? 'single' : 'all', widgetId: mapOverlayPreviewWidgetId(layerId) };
}

/** Where the item is now. A widget that is off shows as long as it is worked on. */
export function placeMessage(item: StageItem, layout: StudioLayout): TransformMessage {
  const type = 'qv-studio-preview-transform';
  if (!('subType' in item)) {
    const { id, x, y, width, height } = item;
    const position = { preset: 'custom', x, y };
    const widgetId = mapOverlayPreviewWidgetId(id);
    return { type, widgetId, x, y, position, width, height, enabled: true };
  }
  const { subType } = item;
  if (subType === 'tg-icon') {
    const { giftName, giftId, iconSize, x, y } = item;
    return {
      type,
      widgetId: subType,
      subType,
      stateKey: subType,
      giftName,
      giftId,
      iconSize,
      x,
      y,
    };
  }
  const { layerId, layerType, text, relX, relY, scale } = item;
  const layer = { layerId, layerType, text, relX, relY, scale };
  return {
    type,
    widgetId: 'gift-jar',
    subType,
    ...layer,
    config: completeConfigOf(layout, 'gift-jar'),
  };
}

/** The widget with its switch and its settings. */
export function widgetMessage(
  { id, x, y, width, height, enabled }: StudioWidget,
  layout: StudioLayout,
): TransformMessage {
  const place = { x, y, width, height, enabled };
  const config = completeConfigOf(layout, id);
  return { type: 'qv-studio-preview-transform', widgetId: id, ...place, config };
}

/** All settings of the widget, the jar's decor among them. */
export function configMessage(widgetId: string, layout: StudioLayout): TransformMessage {
  const subType = widgetId === 'gift-jar' ? 'gj-decor' : '';
  const config = completeConfigOf(layout, widgetId);
  return { type: 'qv-studio-preview-transform', widgetId, subType, config };
}
