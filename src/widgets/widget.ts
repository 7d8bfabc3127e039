export type CanvasRatio = '9:16' | '16:9';

/** One widget on the stage. */
export interface StudioWidget {
  readonly id: string;
  readonly icon: string;
  readonly name: string;
  /** The centre, in percent of the reference canvas, to one decimal. */
  readonly x: number;
  readonly y: number;
  /** In pixels of the reference canvas. */
  readonly width: number;
  readonly height: number;
  readonly enabled: boolean;
  readonly category: string;
}

/** A position as the service stores it; x and y count only when the preset is "custom". */
export interface WidgetPosition {
  readonly preset: string;
  readonly x?: number;
  readonly y?: number;
}
