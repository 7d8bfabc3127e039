import type { Fields } from '../lib/read.ts';
import { actionCall, commandCall, readCall } from '../server/call.ts';
import type { ChatPageStatus } from './chatPage.ts';
import type { JarBounds, JarMouth, JarPoint } from './geometry.ts';
import type { CustomSkin, JarFit, JarSkin, TitleMode } from './skin.ts';
import type { JarConfig, JarStudioJob, JarStudioSnapshot, JobState } from './studio.ts';

const KIB = 1024;

/** The store of the coloured jars' pictures. It counts only when there is one. */
export interface JarAssetCounts {
  /** Pictures found on this machine, and those that had to be fetched. */
  readonly hits: number;
  readonly misses: number;
  readonly networkBytes: number;
  readonly retries: number;
  readonly errors: number;
  /** Downloads that run and that wait, and pictures that somebody waits for. */
  readonly active: number;
  readonly queued: number;
  readonly inflight: number;
  /** Of the signed list. */
  readonly version: string;
}

export const READ_JAR_ASSETS = readCall<Partial<JarAssetCounts>>('/local/jar-assets/status');

/**
 * Fetches the pictures of a jar, so that all of them are there when it shows. They stay until the next set, which
 * doesn't wait for this one.
 */
export const PREPARE_JAR_ASSETS = commandCall<
  { readonly paths: readonly string[] },
  { readonly ready: true; readonly count: number }
>('/local/jar-assets/prepare', { ofAccount: true, queue: undefined, maxBytes: 16 * KIB });

const STUDIO = '/local/gift-jar-studio';

export const READ_JAR_STUDIO = readCall<JarStudioSnapshot>(STUDIO, { ofAccount: true });

interface Snapshot {
  readonly snapshot: JarStudioSnapshot;
}

interface JarWish {
  readonly titleText?: string;
  readonly titleMode?: TitleMode;
  readonly prompt?: string;
  readonly styleSuggestion?: string;
  /** A data URL. */
  readonly referenceImage?: string;
  /** The service's images, those of the ChatGPT window, or the desk's own drawing. */
  readonly aiMode?: 'openai-api' | 'chatgpt-web' | 'procedural';
  /** The new jar takes the place of the present one, unless false. */
  readonly autoSelect?: boolean;
  /** The user has agreed that the desk works in their ChatGPT window. */
  readonly confirmedRisk?: boolean;
}

interface JobProgress {
  readonly jobId: string;
  readonly requestId: string;
  readonly state: JobState;
  readonly status: JobState;
  readonly progress: number;
  readonly progressPercent: number;
  readonly message: string;
  readonly job: JarStudioJob;
}

/** A jar that the user brings along. The three layers are PNG data URLs of one size. */
export interface SkinUpload {
  readonly imageDataUrl: string;
  readonly backImageDataUrl?: string;
  readonly frontImageDataUrl?: string;
  /** Where the service keeps the same layers: overlays on other machines find them only there. */
  readonly servedArtworkUrl?: string;
  readonly servedBackUrl?: string;
  readonly servedFrontUrl?: string;
  readonly titleText?: string;
  readonly titleMode?: TitleMode;
  readonly prompt?: string;
  readonly mouth?: JarMouth;
  readonly titleBounds?: JarBounds;
  readonly donorBounds?: JarBounds;
  readonly interiorPolygon?: readonly JarPoint[];
  readonly transparentRatio?: number;
  readonly interiorAreaRatio?: number;
  /** It takes the place of the present jar, unless false. */
  readonly autoSelect?: boolean;

  /** Of a variant that the service has painted: see `readVariantMetadata`. */
  readonly variantName?: string;
  readonly variantBaseStyle?: string;
  readonly variantGeometry?: object;
  readonly variantDescription?: string;
  /** The same variant is kept only once. */
  readonly variantRequestId?: string;
}

interface OneSkin {
  readonly skinId: string;
}

/** What the account does with its jars. Nothing else in the desk waits for it. */
export const JAR_STUDIO = actionCall<{
  list: [asked: object, answer: JarStudioSnapshot];
  /** Begins a new jar and answers at once. The same `requestId` never makes a second one, except as a `retry`. */
  generate: [
    asked: JarWish & { readonly requestId?: string; readonly retry?: boolean },
    answer: JobProgress &
      Partial<Snapshot> & { readonly deduplicated?: true; readonly skin?: CustomSkin | null },
  ];
  'job-status': [
    asked: { readonly jobId: string },
    answer: JobProgress & {
      readonly skinId: string | null;
      readonly skin: CustomSkin | null;
      readonly error: string | null;
      readonly errorCode: string | null;
      readonly errorText: string | null;
    },
  ];
  'job-cancel': [asked: { readonly jobId: string }, answer: { readonly cancelled: boolean }];
  'upload-custom-skin': [
    asked: SkinUpload,
    answer: Snapshot & { readonly skin: CustomSkin; readonly deduplicated?: true },
  ];
  select: [
    asked: OneSkin & { readonly config?: Partial<JarConfig> },
    answer: Snapshot & { readonly activeSkinId: string; readonly activeSkin: JarSkin },
  ];
  'save-config': [asked: { readonly config: Partial<JarConfig> }, answer: JarStudioSnapshot];
  'update-metadata': [
    asked: OneSkin & { readonly patch: Partial<JarFit> & { readonly name?: string } },
    answer: Snapshot & OneSkin & { readonly skin: JarSkin },
  ];
  /** Puts the jar away. Its pictures stay, so that it can come back. */
  delete: [
    asked: OneSkin,
    answer: Snapshot & {
      readonly archivedId: string;
      readonly wasActive: boolean;
      readonly switchedToDefault: string | null;
    },
  ];
  restore: [
    asked: OneSkin & { readonly reselect?: boolean },
    answer: Snapshot & { readonly restoredId: string },
  ];
  'record-gift': [
    asked: { readonly event: Fields },
    answer: { readonly result: Fields; readonly ledgerSnapshot: Fields },
  ];
  'clear-ledger': [
    asked: { readonly scope?: string },
    answer: Snapshot & { readonly scope: string; readonly ledgerSnapshot: Fields },
  ];
  'restore-ledger': [
    asked: { readonly snapshot: Fields },
    answer: { readonly ledgerSnapshot: Fields },
  ];
  'save-library-file': [
    asked: { readonly filename?: string; readonly data?: string },
    answer: { readonly filename: string; readonly url: string },
  ];
  /** Opens the window out of sight when it isn't there yet. */
  'chat-status': [asked: object, answer: ChatPageStatus & { readonly status: ChatPageStatus }];
  /** Shows the window, for the user to sign in. */
  'chat-open-login': [asked: object, answer: { readonly opened: true }];
  /** Whether the service can draw. */
  'ai-settings-get': [asked: object, answer: { readonly hasKey: boolean }];
}>(STUDIO, { ofAccount: true, queue: undefined, maxBytes: 26 * KIB * KIB });
