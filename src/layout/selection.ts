/** What is selected on the stage. The latest choice comes first: it is the one that is worked on. */
import type { StudioWidget } from '../widgets/widget.ts';
import type { StageItem, StudioLayout, StudioSubItem } from './layout.ts';

export interface Focus {
  /** Whose settings show: a widget, or a layer that has no place on the stage. */
  readonly activeLayerId: string;
  /** What moves and is measured. Nothing while a layer without a place is selected. */
  readonly item: StageItem | undefined;
  readonly subItem: StudioSubItem | undefined;
  /** The widget itself, or that to which the sub-item belongs. */
  readonly widget: StudioWidget | undefined;
}

export function focusOf(
  { widgets, subItems }: Pick<StudioLayout, 'widgets' | 'subItems'>,
  [id = 'gift-jar']: readonly string[],
): Focus {
  const subItem = subItems.find((item) => item.id === id);
  const activeLayerId = subItem?.parentId ?? id;
  const widget = widgets.find((one) => one.id === activeLayerId);
  return { activeLayerId, item: subItem ?? widget, subItem, widget };
}

const withFirst = (ids: readonly string[], id: string) => [id, ...ids.filter((one) => one !== id)];
const without = (ids: readonly string[], id: string) => ids.filter((one) => one !== id);

/** After a click with Ctrl on an entry of a list. Something always stays selected. */
export function toggled(ids: readonly string[], id: string): readonly string[] {
  return ids.includes(id) && ids.length > 1 ? without(ids, id) : withFirst(ids, id);
}

export interface Press {
  readonly id: string;
  /** With Ctrl: one more, or one less. */
  readonly adds: boolean;
  readonly onHandle: boolean;
}

/** After a press on the stage, and again when it was a click and no drag. */
export function pressed(ids: readonly string[], { id, adds, onHandle }: Press) {
  const isMember = ids.includes(id) && ids.length > 1;
  if (onHandle) return { now: [id], ifClick: [id] };
  if (adds)
    return { now: withFirst(ids, id), ifClick: isMember ? without(ids, id) : withFirst(ids, id) };
  return { now: isMember ? withFirst(ids, id) : [id], ifClick: [id] };
}
