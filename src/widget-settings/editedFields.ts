import { diffAgainstBase } from '../layout/merge.ts';
import { layerSettings, type StoredSettings } from '../widgets/layerSettings.ts';
import type { LayerId } from '../widgets/schemas/layerSchemas.ts';

/** The settings of a layer that differ from what is saved. A default that was merely filled in is no edit. */
export function editedFields(
  layerId: LayerId,
  stage: StoredSettings,
  saved: StoredSettings,
): ReadonlySet<string> {
  const edits = diffAgainstBase(layerSettings(layerId, stage), layerSettings(layerId, saved));
  return new Set(Object.keys(edits));
}
