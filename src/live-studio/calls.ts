import { actionCall, readCall } from '../server/call.ts';
import type { StudioPresetLink } from '../widgets/overlayLinks.ts';
import type { StudioState } from './state.ts';

/** LIVE Studio as it stands, and the links that the account can add. `live: '0'` asks the scene file alone. */
export const READ_STUDIO = readCall<
  StudioState & { readonly presetLinks: readonly StudioPresetLink[] },
  { readonly live?: '0' | '1' }
>('/local/studio-source', { ofAccount: true, asksService: true });

/** Which sources are meant. */
interface Chosen {
  /** All scenes, or while LIVE Studio is connected the open one, unless named. */
  readonly sceneId?: string;
  /** By `key`. Without any, all sources are meant that the desk may change. */
  readonly selectedKeys?: readonly string[];
  /** By the id in their scene, whichever that is. */
  readonly selectedIds?: readonly string[];
}

interface Size {
  /** In pixels: 1080 × 1920 unless both bounds, 100 and 4096, are kept. */
  readonly width?: number;
  readonly height?: number;
}

interface Changed extends StudioState {
  readonly changedCount: number;
}

/**
 * What the desk does in LIVE Studio. Every answer tells how things stand afterwards, with what was done as its message.
 * It can take half a minute, so that these commands have a line of their own.
 */
export const STUDIO = actionCall<{
  scan: [asked: { readonly preferLive?: boolean }, answer: StudioState];
  /** Connects to a LIVE Studio that runs, or starts it. */
  'open-connect': [asked: object, answer: StudioState];
  /** Unless `fit` is false, each source is also fitted into its scene. */
  resolution: [asked: Chosen & Size & { readonly fit?: boolean }, answer: Changed];
  /** Back to LIVE Studio's own size. Here nothing chosen means nothing, and is refused. */
  'restore-default': [asked: Chosen, answer: Changed];
  fullscreen: [asked: Chosen & Size, answer: Changed];
  show: [asked: Chosen, answer: Changed];
  hide: [asked: Chosen, answer: Changed];
  /** Without a scene: the open one, or the first of the scene file. */
  add: [
    asked: Size & {
      readonly url: string;
      readonly name?: string;
      readonly sceneId?: string;
      readonly visible?: boolean;
      readonly audio?: boolean;
      readonly fillScene?: boolean;
    },
    answer: StudioState,
  ];
  /** Whether sources keep their size by themselves. Answers with the scene file's view, also while connected. */
  'set-watch': [asked: { readonly watch: boolean }, answer: StudioState];
  'set-allow-external': [asked: { readonly allowExternal: boolean }, answer: StudioState];
  /** Takes back the last change of the scene file. */
  undo: [asked: object, answer: StudioState];
  'launch-tool': [asked: { readonly background?: boolean }, answer: { readonly message: string }];
}>('/local/studio-source', { ofAccount: true, maxBytes: 32 * 1024, queue: 'live-studio' });
