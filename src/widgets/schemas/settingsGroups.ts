import type { LayerSchema, SettingsField } from './settingsSchema.ts';

/** Fields that a form shows under one heading. */
export interface SettingsGroup {
  readonly title: string;
  readonly fields: readonly SettingsField[];
}

/** The whole form of a layer. Behind the schema's own groups comes what only the service has, then the rare ones. */
export function settingsGroups(schema: LayerSchema): readonly SettingsGroup[] {
  const { settingsFields, groups = {} } = schema;
  const named = Object.entries(groups).map(([title, keys]) => ({
    title,
    fields: keys.flatMap((key) => settingsFields.find((field) => field.key === key) ?? []),
  }));
  const placed = new Set(named.flatMap(({ fields }) => fields));
  const others = settingsFields.filter((field) => !placed.has(field));
  return [
    ...named,
    { title: 'Khác', fields: others.filter(({ advanced }) => !advanced) },
    { title: 'Nâng cao', fields: others.filter(({ advanced }) => advanced) },
  ].filter(({ fields }) => fields.length > 0);
}
