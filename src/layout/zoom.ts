import { getCanvasDimensions } from '../widgets/geometry.ts';
import type { CanvasRatio } from '../widgets/widget.ts';

export interface Room {
  readonly width: number;
  readonly height: number;
}

/** How large the canvas is shown so that it fits into the room, to a tenth of a percent. */
export function fitStageScale({ width, height }: Room, ratio: CanvasRatio): number {
  const { cw, ch } = getCanvasDimensions(ratio);
  const scale = Math.min(width / cw, height / ch);
  return Math.max(0.1, Math.floor(scale * 1000) / 1000);
}
