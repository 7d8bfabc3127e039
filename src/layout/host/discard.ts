/*
 * Takes chosen fields of a layout back to the values in a base snapshot. Each field is handled in
 * turn on the result of the one before, and its key and widget id decide whether it belongs to a
 * widget's geometry, a donate section or a layer's settings. The sub-items are rebuilt once at the
 * end, since they follow from the settings.
 */
import { type Fields, own } from '../../lib/read.ts';
import { DONATE_SECTIONS } from '../../widgets/donateEffects.ts';
import { configOf } from '../configs.ts';
import type { StudioLayout, SyncConflict } from '../layout.ts';
import { rebuildStudioSubItems } from '../subItems.ts';
import type { RemoteBaseSnapshot } from './remoteBase.ts';

/** The layout with these fields as the service last had them: whoever was asked chose the web's values. */
export function discardEdits(
  layout: StudioLayout,
  fields: readonly SyncConflict[],
  base: RemoteBaseSnapshot,
): StudioLayout {
  // With nothing to discard, the same object comes back and no rebuild runs.
  if (fields.length === 0) return layout;
  return rebuildStudioSubItems(
    fields.reduce((edited, field) => discardEdit(edited, field, base), layout),
  );
}

function discardEdit(
  layout: StudioLayout,
  { widgetId, key }: SyncConflict,
  base: RemoteBaseSnapshot,
): StudioLayout {
  if (key.startsWith('geometry.')) {
    // A widget that the base does not know gives an empty place, and the check below then leaves
    // the layout's widget as it is.
    const place: Fields = { ...own(base.widgets, widgetId) };
    // The key "geometry.x" names the widget's field "x".
    const name = key.slice('geometry.'.length);
    const widgets = layout.widgets.map((widget) =>
      widget.id === widgetId && Object.hasOwn(place, name)
        ? { ...widget, [name]: place[name] }
        : widget,
    );
    return { ...layout, widgets };
  }

  const { donateEffects, appConfigs } = layout;
  const section = DONATE_SECTIONS.find((name) => name === widgetId);
  if (section) {
    const { speechTemplate } = base.donateEffects;
    // This sentence is held both in the section and beside the sections, so both copies have to go
    // back together.
    const isSentence = section === 'voiceDonate' && key === 'speechTemplate';
    const settings = withFieldOf(donateEffects[section], key, base.donateEffects[section]);
    return {
      ...layout,
      donateEffects: {
        ...donateEffects,
        [section]: settings,
        ...(isSentence && { speechTemplate }),
      },
    };
  }

  const config = own(appConfigs, widgetId);
  if (!config) return layout;
  const settings = withFieldOf(config, key, configOf(base, widgetId));
  return { ...layout, appConfigs: { ...appConfigs, [widgetId]: settings } };
}

/** A field that the other record lacks is removed. */
function withFieldOf(record: Fields, key: string, other: Fields): Fields {
  // For key "a" and a record { a: 1, b: 2 }, a base of { a: 3 } gives { a: 3, b: 2 } and an empty
  // base gives { b: 2 }.
  const { [key]: _, ...rest } = record;
  return Object.hasOwn(other, key) ? { ...record, [key]: other[key] } : rest;
}
