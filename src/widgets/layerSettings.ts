import { type Fields, own } from '../lib/read.ts';
import { type DonateEffects, donateSectionOf } from './donateEffects.ts';
import { getNativeLayerSchema } from './layerSchemas.ts';

/** The settings in force on a layer: what is stored for it, over its defaults. */
export function layerSettings(
  layerId: string,
  appConfigs: Readonly<Record<string, Fields>>,
  donateEffects: DonateEffects,
): Fields {
  const section = donateSectionOf(layerId);
  const stored = section ? donateEffects[section] : (own(appConfigs, layerId) ?? {});
  const settings = {
    ...getNativeLayerSchema(layerId)?.defaultConfig,
    ...Object.fromEntries(Object.entries(stored).filter(([, value]) => value != null)),
  };

  // Two settings are kept beside their sections, since the service has them as settings of their own.
  if (section === 'sakura') return { ...settings, enabled: donateEffects.sakuraEnabled };
  if (section !== 'voiceDonate' || !donateEffects.speechTemplate) return settings;
  return { ...settings, speechTemplate: donateEffects.speechTemplate };
}
