/** Which layers the list beside the stage shows, and in which order they are drawn. */
import { foldVietnamese } from '../lib/foldVietnamese.ts';
import type { StudioWidget } from '../widgets/widget.ts';
import type { StudioLayout, StudioSubItem } from './layout.ts';

export type LayerFilter = 'all' | 'enabled' | 'tiktok' | 'interactive' | 'engage';

function passes({ enabled, category }: StudioWidget, filter: LayerFilter): boolean {
  if (filter === 'all') return true;
  if (filter === 'enabled') return enabled;
  return category === filter || (filter === 'tiktok' && category === 'core');
}

/** The widgets of a group whose name or id has what was typed, also without its marks. */
export function listedWidgets(
  widgets: readonly StudioWidget[],
  filter: LayerFilter,
  query: string,
): readonly StudioWidget[] {
  const wanted = foldVietnamese(query);
  return widgets.filter(
    (widget) =>
      passes(widget, filter) && foldVietnamese(`${widget.name}\n${widget.id}`).includes(wanted),
  );
}

/** What is listed below a widget. One that is off shows it only while it is worked on. */
export function listedChildren(
  { widgets, subItems }: Pick<StudioLayout, 'widgets' | 'subItems'>,
  widgetId: string,
  selectedIds: readonly string[],
): readonly StudioSubItem[] {
  const children = subItems.filter(({ parentId }) => parentId === widgetId);
  const isOn = widgets.some(({ id, enabled }) => id === widgetId && enabled);
  const isWorkedOn = [widgetId, ...children.map(({ id }) => id)].some((id) =>
    selectedIds.includes(id),
  );
  return isOn || isWorkedOn ? children : [];
}

/** The widget one place further up on the stage: what comes later is drawn above. */
export function raised(widgets: readonly StudioWidget[], id: string): readonly StudioWidget[] {
  const at = widgets.findIndex((widget) => widget.id === id);
  const [widget, above] = widgets.slice(at, at + 2);
  if (at < 0 || !widget || !above) return widgets;
  return widgets.with(at, above).with(at + 1, widget);
}
