import { type DonateEffectItem, donateSectionOf } from './donateEffects.ts';
import { layerSettings, type StoredSettings } from './layerSettings.ts';
import type { StudioWidget } from './widget.ts';

interface DonateStage extends StoredSettings {
  readonly widgets: readonly StudioWidget[];
}

/** A widget on the stage knows best; the others have the switch among their settings. */
export function isDonateEffectOn({ layerId }: DonateEffectItem, stage: DonateStage): boolean {
  const widget = stage.widgets.find(({ id }) => id === layerId);
  if (widget) return widget.enabled;

  const settings = layerSettings(layerId, stage);
  return 'enabled' in settings && settings.enabled === true;
}

/**
 * The stage with a layer on or off. The popup and the board of top donors have one switch, as widgets and as donate
 * effects. What changed goes by the layer's id.
 */
export function switchDonateEffect(
  { layerId }: { readonly layerId: string },
  enabled: boolean,
  { widgets, donateEffects }: Pick<DonateStage, 'widgets' | 'donateEffects'>,
): Pick<DonateStage, 'widgets' | 'donateEffects'> {
  const section = donateSectionOf(layerId);
  return {
    widgets: widgets.map((widget) => (widget.id === layerId ? { ...widget, enabled } : widget)),
    donateEffects: {
      ...donateEffects,
      ...(section && { [section]: { ...donateEffects[section], enabled } }),
      ...(section === 'sakura' && { sakuraEnabled: enabled }),
    },
  };
}
