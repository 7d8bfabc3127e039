import type { SourceSize } from '../sourceSize.ts';

export const sizeText = ({ width, height }: SourceSize) => `${width}×${height}`;

/** The overlay upright, and across. */
export const PORTRAIT: SourceSize = { width: 1080, height: 1920 };
export const LANDSCAPE: SourceSize = { width: 1920, height: 1080 };

/** At these the overlay is sharp. */
export const isOverlaySize = (size: SourceSize) =>
  [PORTRAIT, LANDSCAPE].some((one) => sizeText(one) === sizeText(size));
