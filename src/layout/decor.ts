/** The gift jar's decor, edited from the stage: in the layers of the jar's settings, where the designer has it too. */
import { configOf } from './configs.ts';
import { decorLayerFromSubItem, decorLayersOf, jarBoxOf, withPostedDecor } from './jarDecor.ts';
import type { StudioLayout, SubItemPatch } from './layout.ts';

/** A piece as it is offered. Its place and width are relative to the jar. */
export interface DecorSpec {
  readonly type: 'image' | 'text';
  readonly name: string;
  readonly assetUrl?: string;
  readonly text?: string;
  readonly relX: number;
  readonly relY: number;
  readonly scale: number;
}

const ID = 'gj-decor-';

function withJar({ appConfigs }: StudioLayout, jar: object): Partial<StudioLayout> {
  return { appConfigs: { ...appConfigs, 'gift-jar': { ...appConfigs['gift-jar'], ...jar } } };
}

/** The item's id on the stage is that of the new layer with a prefix. */
export const decorItemId = (layerId: string) => ID + layerId;

export function withNewDecor(
  layout: StudioLayout,
  layerId: string,
  { type: layerType, ...spec }: DecorSpec,
): Partial<StudioLayout> {
  const layers = decorLayersOf(configOf(layout, 'gift-jar'));
  const entry = { ...spec, id: decorItemId(layerId), subType: 'gj-decor', layerType } as const;
  const layer = decorLayerFromSubItem(
    layerId,
    { ...entry, _keepRel: true },
    layers.length,
    jarBoxOf(layout),
  );
  return withJar(layout, { decorLayers: [...layers, layer], decorLayersEnabled: true });
}

export function withoutDecor(layout: StudioLayout, itemId: string): Partial<StudioLayout> {
  const layers = decorLayersOf(configOf(layout, 'gift-jar'));
  return withJar(layout, { decorLayers: layers.filter(({ id }) => decorItemId(id) !== itemId) });
}

/** Changes what the piece says, or its width beside that of the jar. */
export function withDecorSet(
  layout: StudioLayout,
  id: string,
  patch: Pick<SubItemPatch, 'name' | 'text' | 'scale'>,
): Partial<StudioLayout> {
  const item = layout.subItems.find((one) => one.id === id);
  if (item?.subType !== 'gj-decor') return {};
  const { relX, relY, scale } = item;
  const entry = { relX, relY, scale, ...patch, id, subType: 'gj-decor', _keepRel: true } as const;
  const posted = { entries: [entry], isComplete: false };
  const jar = configOf(layout, 'gift-jar');
  return withJar(layout, withPostedDecor(jar, posted, [], jarBoxOf(layout)));
}
