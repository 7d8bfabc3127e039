/** Where one setting of a layer is kept: the form reads and writes it here, and nowhere else. */
import { own, textOf } from '../lib/read.ts';
import { donateEffectItem, donateSectionOf } from '../widgets/donateEffects.ts';
import { isDonateEffectOn, switchDonateEffect } from '../widgets/donateSwitches.ts';
import { storedSettings } from '../widgets/layerSettings.ts';
import type { AppConfigs, StudioLayout } from './layout.ts';

/** One setting with its value. */
export interface LayerSetting {
  readonly layerId: string;
  readonly key: string;
  readonly value: unknown;
}

export function storedSetting(layout: StudioLayout, layerId: string, key: string): unknown {
  const item = key === 'enabled' ? sectionItem(layerId) : undefined;
  return item ? isDonateEffectOn(item, layout) : own(storedSettings(layerId, layout), key);
}

/** The stage with another value in the setting. Nothing else of the layer is written. */
export function withSetting(
  layout: StudioLayout,
  { layerId, key, value }: LayerSetting,
): Partial<StudioLayout> {
  const { appConfigs, donateEffects } = layout;
  const section = donateSectionOf(layerId);
  if (!section) {
    const config = { ...own(appConfigs, layerId), [key]: value };
    return { appConfigs: { ...appConfigs, [layerId]: config } };
  }

  const item = key === 'enabled' && sectionItem(layerId);
  if (item) return switchDonateEffect(item, Boolean(value), layout);
  const isSentence = section === 'voiceDonate' && key === 'speechTemplate';
  return {
    donateEffects: {
      ...donateEffects,
      ...(isSentence
        ? { speechTemplate: textOf(value) }
        : { [section]: { ...donateEffects[section], [key]: value } }),
    },
  };
}

/** The edited settings of the widgets without this one, and without a widget of which nothing is left. */
export function withoutSetting(
  edits: AppConfigs,
  { layerId, key }: Omit<LayerSetting, 'value'>,
): AppConfigs {
  const { [layerId]: config = {}, ...others } = edits;
  const { [key]: _, ...rest } = config;
  return Object.keys(rest).length > 0 ? { ...others, [layerId]: rest } : others;
}

/** A donate effect has one switch, wherever it is shown. */
const sectionItem = (layerId: string) =>
  donateSectionOf(layerId) ? donateEffectItem(layerId) : undefined;
