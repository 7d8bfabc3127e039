import type { StageItem, StudioLayout } from './layout.ts';
import { focusOf } from './selection.ts';

/** How the window looks at the stage. */
export interface StageLook {
  readonly selectedIds: readonly string[];
  readonly previewMode: 'all' | 'isolate';
  readonly showAll: boolean;
  readonly showSubItems: boolean;
}

/** What can be taken hold of on the stage, from below to above. What is selected always can. */
export function shownItems(
  { widgets, subItems }: Pick<StudioLayout, 'widgets' | 'subItems'>,
  { selectedIds, previewMode, showAll, showSubItems }: StageLook,
): readonly StageItem[] {
  const { activeLayerId } = focusOf({ widgets, subItems }, selectedIds);
  const shown = widgets.filter(
    ({ id, enabled }) =>
      id === activeLayerId ||
      selectedIds.includes(id) ||
      (previewMode === 'all' && (enabled || showAll)),
  );
  const parents = new Set(shown.map(({ id }) => id));
  const children = subItems.filter(
    ({ id, parentId, enabled }) => enabled && (parents.has(parentId) || selectedIds.includes(id)),
  );
  return showSubItems ? [...shown, ...children] : shown;
}
