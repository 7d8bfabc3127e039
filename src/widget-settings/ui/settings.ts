/** The settings of a layer as the drawer shows, edits and saves them. */
import { editSetting, type Stage, stage } from '../../interface/ui/stage.ts';
import { createSlice } from '../../interface/ui/store.ts';
import { completeConfigOf } from '../../layout/configs.ts';
import { storedSetting } from '../../layout/oneSetting.ts';
import { type Fields, own } from '../../lib/read.ts';
import { type LayerId, NATIVE_LAYER_SCHEMAS } from '../../widgets/schemas/layerSchemas.ts';
import { readSetting } from '../../widgets/schemas/readSetting.ts';
import type { SettingField } from '../../widgets/schemas/settingsSchema.ts';
import { editedFields } from '../editedFields.ts';
import { withImplied } from '../impliedSettings.ts';
import { ownPlaceOf } from './ownPlaces.ts';
import { previewLayer } from './previews.ts';

interface Refused {
  readonly layerId: string;
  readonly reason: string;
  /** The setting that is at fault, or an entry of a list: "donateTimeRules.1.amount". */
  readonly at: string;
}

/** How the last save of the drawer went. */
export const settingsSave = createSlice<{
  /** A restart saves, too, also while another save is on its way. */
  readonly running: number;
  readonly refused: Refused | undefined;
}>({ running: 0, refused: undefined });

export const refusalOf = (layerId: string): Refused | undefined => {
  const { refused } = settingsSave.get();
  return refused?.layerId === layerId ? refused : undefined;
};

const isLayerId = (id: string): id is LayerId => Object.hasOwn(NATIVE_LAYER_SCHEMAS, id);

/** The value in force. */
export function settingOf<Field extends SettingField>(layerId: string, field: Field) {
  const { key } = field;
  const place = ownPlaceOf(layerId);
  const elsewhere = place?.holds(key) ? own(place.shown(), key) : undefined;
  return readSetting(field, elsewhere ?? storedSetting(stage.get().layout, layerId, key));
}

let known:
  | { readonly layerId: string; readonly of: Stage; readonly edited: ReadonlySet<string> }
  | undefined;

/** The settings that differ from what is saved. */
export function unsavedFields(layerId: string): ReadonlySet<string> {
  const of = stage.get();
  const isKnown =
    known?.layerId === layerId && known.of.layout === of.layout && known.of.saved === of.saved;
  if (!known || !isKnown) {
    const edited = isLayerId(layerId)
      ? editedFields(layerId, of.layout, of.saved)
      : new Set<string>();
    known = { layerId, of, edited };
  }
  const elsewhere = Object.keys(ownPlaceOf(layerId)?.unsaved() ?? {});
  return elsewhere.length > 0 ? new Set([...known.edited, ...elsewhere]) : known.edited;
}

/** Changes one setting: the stage and the overlays follow at once, the service with the next save. */
export function setWidgetField(layerId: string, key: string, value: unknown): void {
  applyConfigPatch(layerId, { [key]: value });
}

/** Changes several settings that belong together. */
export function applyConfigPatch(layerId: string, patch: Fields): void {
  const place = ownPlaceOf(layerId);
  const config = completeConfigOf(stage.get().layout, layerId);
  for (const [key, value] of Object.entries(withImplied(layerId, patch, config))) {
    if (!editSetting({ layerId, key, value })) return;
    if (place?.takes(key)) place.edit(key, value);
    if (refusalOf(layerId)?.at.split('.')[0] === key) settingsSave.set({ refused: undefined });
  }
  previewLayer(layerId);
}
