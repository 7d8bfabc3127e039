import { createStudioLayout } from '../../src/layout/edit.ts';
import type { StudioLayout } from '../../src/layout/layout.ts';
import { rebuildStudioSubItems } from '../../src/layout/subItems.ts';
import type { Fields } from '../../src/lib/read.ts';

const SAMPLE_RULE = {
  id: 'rose',
  sourceWidget: 'time-game',
  giftName: 'Rose',
  giftId: '5655',
  actions: [{ type: 'time_game_delta', seconds: 60, iconX: 40, iconY: 30, iconSize: 34 }],
};

/** For tests: the jar in the middle with a bow and a label, the clock with one gift icon. */
export function sampleStage(changes: Partial<StudioLayout> = {}): StudioLayout {
  const layout = createStudioLayout();
  const decorLayers: readonly Fields[] = [
    { id: 'bow', type: 'image', assetUrl: '/bow.svg', x: 0.5, y: 0.25, scale: 0.5 },
    { id: 'label', type: 'text', text: 'VIP', x: 0.5, y: 0.5, scale: 0.25 },
  ];
  const places: Readonly<Record<string, Fields>> = {
    'gift-jar': { x: 50, y: 50 },
    'time-game': { x: 50.3, y: 20, enabled: true },
    topDonate: { x: 49.5, y: 80 },
  };
  return rebuildStudioSubItems({
    ...layout,
    widgets: layout.widgets.map((widget) => ({
      ...widget,
      enabled: widget.id in places,
      ...places[widget.id],
    })),
    appConfigs: { 'gift-jar': { decorLayers } },
    timeGameRules: [SAMPLE_RULE],
    ...changes,
  });
}
