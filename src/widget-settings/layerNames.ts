import type { SyncConflict } from '../layout/layout.ts';
import { byId } from '../widgets/catalogue.ts';
import { DONATE_EFFECT_ITEMS, donateSectionOf } from '../widgets/donateEffects.ts';
import { getNativeLayerSchema } from '../widgets/schemas/layerSchemas.ts';

export interface LayerName {
  readonly icon: string;
  readonly name: string;
}

/** What the users know a layer by. The service names some donate effects by their section. */
export function layerNameOf(id: string): LayerName {
  const effect = DONATE_EFFECT_ITEMS.find(
    (item) => item.layerId === id || donateSectionOf(item.layerId) === id,
  );
  const schema = getNativeLayerSchema(effect?.layerId ?? id);
  const widget = byId(id);
  return {
    icon: widget?.icon ?? schema?.icon ?? '🎛️',
    name: widget?.name ?? schema?.title ?? id,
  };
}

const PLACE_LABELS: Readonly<Record<string, string>> = {
  'geometry.x': 'Vị trí ngang (%)',
  'geometry.y': 'Vị trí dọc (%)',
  'geometry.width': 'Chiều rộng (px)',
  'geometry.height': 'Chiều cao (px)',
  'geometry.enabled': 'Bật / tắt trên màn hình LIVE',
};

/** What the users know a setting by that both sides have changed. Lists have no field. */
export function conflictLabel({ widgetId, key }: SyncConflict): string | undefined {
  const layer = DONATE_EFFECT_ITEMS.find(({ layerId }) => donateSectionOf(layerId) === widgetId);
  const fields = getNativeLayerSchema(layer?.layerId ?? widgetId)?.settingsFields ?? [];
  return fields.find((field) => field.key === key)?.label ?? PLACE_LABELS[key];
}
