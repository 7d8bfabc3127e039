import type { RuntimeSource } from '../runtime.ts';
import type { SourceFacts } from '../sceneModel.ts';
import { STUDIO_DEFAULT_SIZE } from '../sourceSize.ts';
import type { StudioSourceView } from '../state.ts';
import {
  displayStudioUrl,
  extractStudioMarker,
  newStudioMarker,
  studioLinkStatus,
} from '../studioLink.ts';
import { sourceKey } from './sourceSettings.ts';

/** One browser source as the host sees it. */
export interface StudioSourceRow extends SourceFacts {
  readonly Key: string;
  readonly Marker: string;
  /** While LIVE Studio is connected: the size at which it really draws the page; 0 when it doesn't tell. */
  readonly ActualWidth?: number;
  readonly ActualHeight?: number;
  readonly HasWindow?: boolean;
  readonly TranslateY?: number;
}

export const toSourceRow = (facts: SourceFacts): StudioSourceRow => ({
  ...facts,
  Key: sourceKey(facts),
  Marker: extractStudioMarker(facts.Url),
});

/** What the interface gets to see of a source. `openScene` is the one that a connected LIVE Studio shows. */
export function rowToSource(row: StudioSourceRow, openScene?: string): StudioSourceView {
  const displayUrl = displayStudioUrl(row.Url);
  return {
    id: row.EntryId,
    key: row.Key,
    sceneId: row.SceneId,
    entryId: row.EntryId,
    sceneName: row.SceneName,
    name: row.Name,
    type: 'link',
    url: displayUrl,
    displayUrl,
    width: row.Width,
    height: row.Height,
    actualWidth: row.ActualWidth || row.Width || STUDIO_DEFAULT_SIZE.width,
    actualHeight: row.ActualHeight || row.Height || STUDIO_DEFAULT_SIZE.height,
    translateY: row.TranslateY ?? 0,
    hasWindow: row.HasWindow !== false,
    custom: row.Custom,
    visible: row.Visible,
    supported: row.Supported,
    available: row.Supported && (!openScene || row.SceneId === openScene),
    marker: row.Marker,
    linkStatus: studioLinkStatus(row.Url, row.Supported),
  };
}

/** Which sources are meant: by their keys, or by their ids in whichever scene. Without any, all that may be changed. */
export interface SourceChoice {
  readonly sceneId: string;
  readonly selected: readonly string[];
}

/** Sources that may not be changed, or stand in another scene than the named one, are never chosen. */
export function chooseSources(
  rows: readonly StudioSourceRow[],
  { sceneId, selected }: SourceChoice,
): readonly StudioSourceRow[] {
  const chosen = new Set(selected);
  return rows.filter(
    (row) =>
      row.Supported &&
      (!sceneId || row.SceneId === sceneId) &&
      (chosen.size === 0 || chosen.has(row.Key) || chosen.has(row.EntryId)),
  );
}

/** The chosen sources with the markers that they get: a copy of a source has brought the original's along. */
export function withOwnMarkers(
  chosen: readonly StudioSourceRow[],
  rows: readonly StudioSourceRow[],
): readonly StudioSourceRow[] {
  const carriers = new Map<string, number>();
  for (const { Marker } of rows) carriers.set(Marker, (carriers.get(Marker) ?? 0) + 1);
  return chosen.map((row) => {
    const isOwn = row.Marker && carriers.get(row.Marker) === 1;
    return isOwn ? row : { ...row, Marker: newStudioMarker() };
  });
}

/** What LIVE Studio needs of them: the rest holds their links. */
export const toRuntimeSources = (rows: readonly StudioSourceRow[]): readonly RuntimeSource[] =>
  rows.map(({ SceneId, EntryId, Marker }) => ({ SceneId, EntryId, Marker }));
