/** A scene of TikTok LIVE Studio. */
export interface StudioSceneRow {
  readonly Id: string;
  readonly Name: string;
  readonly Orientation: 'vertical' | 'horizontal' | 'dual';
  /** The canvas, in pixels. */
  readonly Width: number;
  readonly Height: number;
  readonly Locked: boolean;
}

/** A browser source as the interface shows it. Its link never comes along: the key in it opens the overlay. */
export interface StudioSourceView {
  /** Its id in its scene: the same one can stand in several scenes. */
  readonly id: string;
  /** Tells it from every other source: what a choice of sources goes by. */
  readonly key: string;
  readonly sceneId: string;
  readonly entryId: string;
  readonly sceneName: string;
  readonly name: string;
  readonly type: 'link';
  /** The link without its query and its key. */
  readonly url: string;
  readonly displayUrl: string;
  /** The resolution that is set, in pixels. */
  readonly width: number;
  readonly height: number;
  /** The size at which LIVE Studio really draws the page. */
  readonly actualWidth: number;
  readonly actualHeight: number;
  readonly translateY: number;
  readonly hasWindow: boolean;
  /** Whether LIVE Studio draws the page at the resolution that is set. */
  readonly custom: boolean;
  readonly visible: boolean;
  /** Whether the desk may change it. */
  readonly supported: boolean;
  /** Whether it can be changed now: while LIVE Studio is connected, only in the scene that is open there. */
  readonly available: boolean;
  /** 16 hex digits of a source that the desk added or took over, else empty. */
  readonly marker: string;
  /** What kind of link it is, in a few words. */
  readonly linkStatus: string;
}

/** How the desk reaches LIVE Studio: itself while it runs, its scene file, or not at all. */
export type StudioMode = 'live-cdp' | 'file' | 'unconfigured';

/** TikTok LIVE Studio as the desk last found it. */
export interface StudioState {
  readonly ok: boolean;
  /** Whether there are scenes to work on. */
  readonly found: boolean;
  readonly mode: StudioMode;
  readonly studioRunning: boolean;
  /** While connected: whether the open scene is ready. The user may still have to press "Mở tiếp". */
  readonly sceneLoaded?: boolean;
  /** While connected: whether LIVE Studio failed to load its scenes. Opening it again through the desk mends that. */
  readonly crashState?: boolean;
  /** The port on which LIVE Studio is reached; 0 for none. */
  readonly controlPort: number;
  readonly currentScene: string;
  readonly sceneCount: number;
  readonly scenes: readonly StudioSceneRow[];
  readonly sources: readonly StudioSourceView[];
  readonly supportedCount: number;
  /** Whether the sources keep their size by themselves. */
  readonly watch: boolean;
  readonly watcherRunning: boolean;
  /** Whether sources with other links may be changed as well. */
  readonly allowExternal: boolean;
  /** How many changes of the scene file can be undone. */
  readonly backupCount: number;
  readonly toolExeAvailable: boolean;
  /** How things stand, or what has just been done: a sentence for the user. */
  readonly message: string;
}
