import type { SourceSize } from '../sourceSize.ts';
import { STUDIO_DEFAULT_SIZE } from '../sourceSize.ts';
import { normalizeStudioUrl } from '../studioLink.ts';
import { isQuorvelaStudioUrl } from '../urlPolicy.ts';
import type { LiveScan } from './program/studioLive.ts';
import type { StudioSourceRow } from './sourceRows.ts';
import { type FitMode, type StudioSourceSettings, sourceKey } from './sourceSettings.ts';

/** A source that has lost its size, and the size that it should have. */
export interface DriftedSource extends SourceSize {
  readonly row: StudioSourceRow;
  readonly fitMode: FitMode;
}

const hasSize = (row: StudioSourceRow, { width, height }: SourceSize) =>
  row.Width === width && row.Height === height;

/** Also what LIVE Studio really draws. */
function isRight(row: StudioSourceRow, size: SourceSize): boolean {
  const { ActualWidth = row.Width, ActualHeight = row.Height } = row;
  const isDrawn = ActualWidth === size.width && ActualHeight === size.height;
  return row.Custom && hasSize(row, size) && isDrawn;
}

/**
 * What the desk puts right in the open scene by itself. A source whose size it keeps gets that back. Any other one of
 * its own is only lifted out of LIVE Studio's 800 × 600, to the size that the user applied last.
 */
export function findDriftedSources(
  { rows, openScene }: LiveScan,
  settings: StudioSourceSettings,
): readonly DriftedSource[] {
  const excluded = new Set(settings.ExcludedSources.map(sourceKey));
  return rows.flatMap((row) => {
    if (!row.Supported || row.SceneId !== openScene || excluded.has(row.Key)) return [];
    const kept = settings.Sources.find(
      (source) =>
        sourceKey(source) === row.Key || (row.Marker !== '' && source.Marker === row.Marker),
    );
    if (kept) {
      const size = { width: kept.Width, height: kept.Height };
      return isRight(row, size) ? [] : [{ row, ...size, fitMode: kept.FitMode }];
    }
    const isOurs = row.Marker !== '' || isQuorvelaStudioUrl(normalizeStudioUrl(row.Url));
    const isUntouched = !row.Custom || hasSize(row, STUDIO_DEFAULT_SIZE);
    if (!isOurs || !isUntouched) return [];
    const { TargetWidth: width, TargetHeight: height, FitMode: fitMode } = settings;
    return [{ row, width, height, fitMode }];
  });
}

/** One request changes sources to one size. */
export function groupBySize(drifted: readonly DriftedSource[]): readonly DriftedSource[][] {
  return Object.values(
    Object.groupBy(drifted, ({ width, height, fitMode }) => `${width}x${height}:${fitMode}`),
  ).filter((group) => group !== undefined);
}
