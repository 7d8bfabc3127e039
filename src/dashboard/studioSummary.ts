import type { StudioSourceView } from '../live-studio/state.ts';

export interface StudioSummary {
  /** The sources that the desk may change. */
  readonly count: number;
  /** Those that show the overlay sharply. */
  readonly ready: number;
  /** How large those are: "1080×1920". Empty without any. */
  readonly size: string;
}

const SHARP = ['1080×1920', '1920×1080'];

/** How many of the desk's own sources in LIVE Studio have the size of an overlay, upright or across. */
export function summarizeSources(sources: readonly StudioSourceView[]): StudioSummary {
  const sizes = sources
    .filter(({ supported }) => supported)
    .map(({ width, height }) => `${width}×${height}`);
  return {
    count: sizes.length,
    ready: sizes.filter((size) => SHARP.includes(size)).length,
    size: SHARP.filter((size) => sizes.includes(size)).join(' / '),
  };
}
