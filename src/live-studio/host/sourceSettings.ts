import { createHash } from 'node:crypto';
import { finiteOr } from '../../lib/numbers.ts';
import { choiceOr } from '../../lib/otherwise.ts';
import { type Fields, fieldsOf, listOf, textOf } from '../../lib/read.ts';
import { normalizeDim, type SourceSize } from '../sourceSize.ts';

/** How a source lies in its scene: fitted whole, stretched over it, or as the streamer has it. */
export type FitMode = 'contain' | 'fill' | 'none';

/** A source's place in LIVE Studio. */
export interface SourcePlace {
  readonly SceneId: string;
  readonly EntryId: string;
}

/** A source whose size the desk keeps. */
export interface ManagedSource extends SourcePlace {
  readonly Marker: string;
  /** Of the link that the desk has left in it: the link itself holds a key. */
  readonly UrlHash: string;
  readonly Width: number;
  readonly Height: number;
  readonly FitMode: FitMode;
}

/** What `settings.json` holds. */
export interface StudioSourceSettings {
  readonly Version: 1;
  /** Whether managed sources keep their size by themselves. */
  readonly Watch: boolean;
  /** On which LIVE Studio was last reached; 0 for none. */
  readonly ControlPort: number;
  /** What the user applied last. */
  readonly TargetWidth: number;
  readonly TargetHeight: number;
  readonly FitMode: FitMode;
  /** Sources that the user has given back to LIVE Studio's own size. */
  readonly ExcludedSources: readonly SourcePlace[];
  readonly Sources: readonly ManagedSource[];
}

const FIT_MODES: readonly FitMode[] = ['contain', 'fill', 'none'];

export function readStudioSettings(stored: Fields): StudioSourceSettings {
  const TargetWidth = normalizeDim(stored.TargetWidth, 1080);
  const TargetHeight = normalizeDim(stored.TargetHeight, 1920);
  const FitMode = choiceOr(stored.FitMode, FIT_MODES, 'contain');
  const placeOf = (source: Fields) => ({
    SceneId: textOf(source.SceneId),
    EntryId: textOf(source.EntryId),
  });
  return {
    Version: 1,
    Watch: stored.Watch !== false,
    ControlPort: finiteOr(stored.ControlPort, 0),
    TargetWidth,
    TargetHeight,
    FitMode,
    ExcludedSources: listOf(stored.ExcludedSources).map(fieldsOf).map(placeOf),
    Sources: listOf(stored.Sources)
      .map(fieldsOf)
      .map((source) => ({
        ...placeOf(source),
        Marker: textOf(source.Marker),
        UrlHash: textOf(source.UrlHash),
        Width: normalizeDim(source.Width ?? TargetWidth, 1080),
        Height: normalizeDim(source.Height ?? TargetHeight, 1920),
        FitMode: choiceOr(source.FitMode, FIT_MODES, FitMode),
      })),
  };
}

/** Tells a source from every other in all scenes. */
export const sourceKey = ({ SceneId, EntryId }: SourcePlace) => `${SceneId}/${EntryId}`;

/** The list without the sources of the other. */
function without<Place extends SourcePlace>(
  sources: readonly Place[],
  others: readonly SourcePlace[],
): readonly Place[] {
  const left = new Set(others.map(sourceKey));
  return sources.filter((source) => !left.has(sourceKey(source)));
}

/** A source as LIVE Studio holds it now, with the size to keep. */
export function managedFrom(
  {
    SceneId,
    EntryId,
    Marker,
    Url,
  }: SourcePlace & { readonly Marker: string; readonly Url: string },
  { width, height }: SourceSize,
  FitMode: FitMode,
): ManagedSource {
  return {
    SceneId,
    EntryId,
    Marker,
    UrlHash: sha256Hex(Url),
    Width: width,
    Height: height,
    FitMode,
  };
}

/** From now on the desk keeps the size of these. */
export function manageSources(
  settings: StudioSourceSettings,
  sources: readonly ManagedSource[],
): StudioSourceSettings {
  return {
    ...settings,
    ExcludedSources: without(settings.ExcludedSources, sources),
    Sources: [...without(settings.Sources, sources), ...sources],
  };
}

/** What the user applies becomes the size for sources that have none of their own yet. */
export function chooseTarget(
  settings: StudioSourceSettings,
  { width, height }: SourceSize,
  FitMode: FitMode,
): StudioSourceSettings {
  return { ...settings, TargetWidth: width, TargetHeight: height, FitMode };
}

/** The desk leaves these alone, also where their links are the service's own. */
export function releaseSources(
  settings: StudioSourceSettings,
  sources: readonly SourcePlace[],
): StudioSourceSettings {
  const Sources = without(settings.Sources, sources);
  const released = sources.map(({ SceneId, EntryId }) => ({ SceneId, EntryId }));
  return {
    ...settings,
    Watch: settings.Watch && Sources.length > 0,
    ExcludedSources: [...without(settings.ExcludedSources, sources), ...released],
    Sources,
  };
}

/** Makes these sources managed, excluded or neither, as they were before; everything else stays as it is now. */
export function revertSources(
  settings: StudioSourceSettings,
  before: StudioSourceSettings,
  sources: readonly SourcePlace[],
): StudioSourceSettings {
  const keys = new Set(sources.map(sourceKey));
  const isOne = (source: SourcePlace) => keys.has(sourceKey(source));
  return {
    ...settings,
    ExcludedSources: [
      ...without(settings.ExcludedSources, sources),
      ...before.ExcludedSources.filter(isOne),
    ],
    Sources: [...without(settings.Sources, sources), ...before.Sources.filter(isOne)],
  };
}

/** Names a link that must not be kept: 64 hex digits. */
export function sha256Hex(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}
