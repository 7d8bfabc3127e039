import { type Fields, own } from '../lib/read.ts';
import {
  DEFAULT_DONATE_EFFECTS_STATE,
  type DonateEffects,
  donateSectionOf,
} from './donateEffects.ts';
import {
  getNativeLayerSchema,
  type LayerId,
  NATIVE_LAYER_SCHEMAS,
} from './schemas/layerSchemas.ts';
import { readLike, readSetting, type SettingsOf } from './schemas/readSetting.ts';
import type { LayerSchema } from './schemas/settingsSchema.ts';
import { WEB_WIDGET_FIELDS } from './schemas/webWidgets.ts';

const SCHEMAS: Readonly<Record<string, LayerSchema>> = Object.fromEntries(
  Object.keys({ ...NATIVE_LAYER_SCHEMAS, ...WEB_WIDGET_FIELDS }).flatMap((id) => {
    const schema = getNativeLayerSchema(id);
    return schema ? [[id, schema]] : [];
  }),
);

/** What a layer's settings are until somebody changes them. */
export function layerDefaults(layerId: string): Fields {
  return own(SCHEMAS, layerId)?.defaultConfig ?? {};
}

/** A setting that is missing or null counts as its default. */
export function withDefaults(config: Fields, defaults: Fields): Fields {
  const missing = Object.entries(defaults).filter(([key]) => (own(config, key) ?? null) === null);
  return { ...config, ...Object.fromEntries(missing) };
}

export type LayerSettings<Id extends LayerId> = Id extends LayerId
  ? SettingsOf<(typeof NATIVE_LAYER_SCHEMAS)[Id]>
  : never;

/** The settings that a stored record means. What no schema knows comes along as it is. */
export function readSettings<Id extends LayerId>(layerId: Id, stored: Fields): LayerSettings<Id>;
export function readSettings(layerId: LayerId, stored: Fields): Fields {
  const { defaultConfig = {}, settingsFields = [] } = own(SCHEMAS, layerId) ?? {};
  const others = Object.entries(defaultConfig).map(([key, otherwise]) => [
    key,
    readLike(otherwise, own(stored, key)),
  ]);
  const values = settingsFields.flatMap((field) =>
    field.type === 'button' ? [] : [[field.key, readSetting(field, own(stored, field.key))]],
  );
  return { ...stored, ...Object.fromEntries([...others, ...values]) };
}

/** Where the settings of all layers are stored. */
export interface StoredSettings {
  readonly appConfigs: Readonly<Record<string, Fields>>;
  readonly donateEffects: DonateEffects;
}

/** What is stored of a layer's settings, in one record. */
export function storedSettings(
  layerId: string,
  { appConfigs, donateEffects }: StoredSettings,
): Fields {
  const section = donateSectionOf(layerId);
  if (!section) return own(appConfigs, layerId) ?? {};

  // Two settings are kept beside their sections, since the service has them as settings of their own.
  const { sakuraEnabled, speechTemplate } = donateEffects;
  const otherwise = DEFAULT_DONATE_EFFECTS_STATE.speechTemplate;
  return {
    ...donateEffects[section],
    ...(section === 'sakura' && { enabled: sakuraEnabled }),
    ...(section === 'voiceDonate' && { speechTemplate: speechTemplate || otherwise }),
  };
}

/** The settings in force on a layer. */
export function layerSettings<Id extends LayerId>(
  layerId: Id,
  stored: StoredSettings,
): LayerSettings<Id> {
  return readSettings(layerId, storedSettings(layerId, stored));
}
