/** What the desk asks its script inside LIVE Studio, and what that answers. */
import type { SourceFacts } from './sceneModel.ts';
import type { SourceSize } from './sourceSize.ts';
import type { StudioSceneRow } from './state.ts';

export interface RuntimeSource {
  readonly SceneId: string;
  readonly EntryId: string;
  /** What marks the source from now on. */
  readonly Marker: string;
}

interface OnSources {
  readonly sceneId: string;
  readonly sources: readonly RuntimeSource[];
}

/** What happens in LIVE Studio's main window. */
export type StudioOperation =
  /** Lists the sources of every scene, or of the open one alone. */
  | { readonly op: 'scan'; readonly everyScene: boolean }
  | ({ readonly op: 'resolution'; readonly fit: boolean } & OnSources & SourceSize)
  | ({ readonly op: 'fullscreen' } & OnSources & SourceSize)
  | ({ readonly op: 'show' | 'hide' | 'restore-resolution' } & OnSources)
  | ({
      readonly op: 'add';
      readonly sceneId: string;
      readonly name: string;
      readonly url: string;
      readonly visible: boolean;
      readonly audio: boolean;
      readonly fillScene: boolean;
      /** Of the new source, of its layer, and what marks it. */
      readonly entryId: string;
      readonly groupId: string;
      readonly marker: string;
    } & SourceSize);

/** What happens in one of LIVE Studio's windows while the pages follow a new size. */
export type StudioWindowTask =
  /** In a source's own page: its marker goes into the window's title. */
  | { readonly op: 'tag'; readonly marker: string }
  /** In the main window: runs a program of Windows with LIVE Studio's own rights. */
  | { readonly op: 'run'; readonly program: string; readonly args: readonly string[] }
  /** In the main window: fits the sources on wish, and tells whether all have the size. */
  | ({
      readonly op: 'check';
      readonly entryIds: readonly string[];
      readonly fit: 'contain' | 'fill' | '';
    } & SourceSize)
  /** In the service window: what LIVE Studio captures. A restart takes sources of another size up anew. */
  | {
      readonly op: 'visuals';
      readonly entryIds: readonly string[];
      readonly restart: SourceSize | null;
    };

export type StudioRuntimeRequest = (StudioOperation | StudioWindowTask) & {
  readonly jobId: string;
  /** Whether sources with other people's links may be changed. */
  readonly allowExternal: boolean;
};

/** A source that was changed or added, with its link as it is now. */
export interface RuntimeRef extends RuntimeSource {
  readonly Url: string;
}

/** The answer to an operation. */
export interface StudioRuntimeResult {
  readonly ok: boolean;
  /** A sentence for the user; when refused, the reason. */
  readonly message?: string;
  readonly refs?: readonly RuntimeRef[];
  readonly Rows?: readonly SourceFacts[];
  readonly CurrentScene?: string;
  readonly Scenes?: readonly StudioSceneRow[];
  /** LIVE Studio says that its scenes can't be loaded. */
  readonly CrashState?: boolean;
  /** Under which compatibility layer of Windows LIVE Studio runs. */
  readonly CompatLayer?: string;
}

/** What the service window captures of a source. */
export interface StudioVisual {
  readonly hasWin: boolean;
  readonly visualWidth: number;
  readonly visualHeight: number;
  readonly translateX: number;
  readonly translateY: number;
  readonly scaleX: number;
  readonly scaleY: number;
}

export interface ServiceWindowReading {
  readonly sceneLoaded: boolean;
  readonly sceneLoadPhase: string;
  readonly visuals: Readonly<Record<string, StudioVisual>>;
}

/** Stands in the script until the request takes its place. */
export const STUDIO_REQUEST_PLACEHOLDER = '/*QUORVELA_REQUEST*/';
