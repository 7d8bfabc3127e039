/** What the layers have beside the fields of their schemas. */
import type { LayerParts } from './parts.ts';
import { timeGame } from './time-game/timeGame.ts';

const PARTS: Readonly<Record<string, LayerParts>> = {
  'time-game': timeGame,
};

export const partsOf = (layerId: string): LayerParts => PARTS[layerId] ?? {};
