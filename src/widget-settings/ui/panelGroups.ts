import { findFolded } from '../../lib/foldVietnamese.ts';
import { getNativeLayerSchema } from '../../widgets/schemas/layerSchemas.ts';
import { settingsGroups } from '../../widgets/schemas/settingsGroups.ts';
import { keysOf, type SettingsField } from '../../widgets/schemas/settingsSchema.ts';
import { partsOf } from './layerParts.ts';
import type { SettingsBox } from './parts.ts';

/** One heading of the panel, with all that stands below it. */
export interface PanelGroup {
  readonly title: string;
  readonly fields: readonly SettingsField[];
  readonly box?: SettingsBox | undefined;
}

/** The widget's own lists come first, each behind the box that it follows. */
export function panelGroups(layerId: string): readonly PanelGroup[] {
  const { boxes = [] } = partsOf(layerId);
  const schema = getNativeLayerSchema(layerId);
  const groups = (schema ? settingsGroups(schema) : []).map((group) => ({
    ...group,
    box: boxes.find(({ title }) => title === group.title),
  }));
  return boxes.reduce<readonly PanelGroup[]>((all, box, index) => {
    if (groups.some((group) => group.box === box)) return all;
    const before = boxes[index - 1];
    const at = before ? all.findIndex((group) => group.box === before) + 1 : 0;
    return all.toSpliced(at, 0, { title: box.title, fields: [], box });
  }, groups);
}

/** What a search leaves of the groups: the fields whose label or key has it. */
export function foundGroups(groups: readonly PanelGroup[], query: string): readonly PanelGroup[] {
  if (!query.trim()) return groups;
  return groups.map(({ title, fields }) => ({
    title,
    fields: fields.filter(({ label, key }) => [label, key].some((text) => findFolded(text, query))),
  }));
}

/** How many entries a group has: its fields, or those of its own list. */
export const countOf = (group: PanelGroup): number | undefined =>
  fieldsBeside(group).length || group.box?.count?.();

/** What the group's own list does not edit itself. */
export const fieldsBeside = ({ box, fields }: PanelGroup): readonly SettingsField[] =>
  fields.filter(({ key }) => !box?.keys?.includes(key));

/** The settings that are edited in the group. */
export const settingsIn = ({ box, fields }: PanelGroup): readonly string[] => [
  ...fields.flatMap(keysOf),
  ...(box?.keys ?? []),
];
