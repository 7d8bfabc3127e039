import { type Fields, own } from '../lib/read.ts';
import {
  DEFAULT_DONATE_EFFECTS_STATE,
  type DonateEffects,
  donateSectionOf,
} from './donateEffects.ts';
import { getNativeLayerSchema, NATIVE_LAYER_SCHEMAS } from './schemas/layerSchemas.ts';
import { WEB_WIDGET_FIELDS } from './schemas/webWidgets.ts';

const DEFAULTS: Readonly<Record<string, Fields>> = Object.fromEntries(
  Object.keys({ ...NATIVE_LAYER_SCHEMAS, ...WEB_WIDGET_FIELDS }).map((id) => [
    id,
    getNativeLayerSchema(id)?.defaultConfig ?? {},
  ]),
);

/** What a layer's settings are until somebody changes them. */
export function layerDefaults(layerId: string): Fields {
  return own(DEFAULTS, layerId) ?? {};
}

/** A setting that is missing or null counts as its default. */
export function withDefaults(config: Fields, defaults: Fields): Fields {
  const missing = Object.entries(defaults).filter(([key]) => (own(config, key) ?? null) === null);
  return { ...config, ...Object.fromEntries(missing) };
}

/** The settings in force on a layer: what is stored for it, over its defaults. */
export function layerSettings(
  layerId: string,
  appConfigs: Readonly<Record<string, Fields>>,
  donateEffects: DonateEffects,
): Fields {
  const section = donateSectionOf(layerId);
  const stored = section ? donateEffects[section] : (own(appConfigs, layerId) ?? {});
  const settings = withDefaults(stored, layerDefaults(layerId));

  // Two settings are kept beside their sections, since the service has them as settings of their own.
  const { sakuraEnabled, speechTemplate } = donateEffects;
  if (section === 'sakura') return { ...settings, enabled: sakuraEnabled };
  if (section !== 'voiceDonate') return settings;
  const otherwise = DEFAULT_DONATE_EFFECTS_STATE.speechTemplate;
  return { ...settings, speechTemplate: speechTemplate || otherwise };
}
