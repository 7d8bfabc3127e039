import type { Fields } from '../lib/read.ts';
import type { CustomSkin, JarSkin, TitleMode } from './skin.ts';

/** What a full jar does. */
export const FULL_JAR_ANSWERS = ['none', 'overflow', 'confetti', 'shake', 'reset'] as const;

/** How the studio sets the jar up. */
export interface JarConfig {
  /** In pixels of the overlay. */
  readonly jarWidth: number;
  readonly titleText: string;
  readonly titleMode: TitleMode;
  readonly giftSizePercent: number;
  readonly giftContrastPercent: number;
  readonly showTop3: boolean;
  readonly showTop10: boolean;
  readonly onFullBehavior: (typeof FULL_JAR_ANSWERS)[number];
  readonly soundEnabled: boolean;
  /** The most gifts in the jar. */
  readonly maxObjects: number;
  /** The most that fall for one gift of a viewer. */
  readonly maxDropsPerEvent: number;
  /** What emptying the jar clears. */
  readonly emptyJarScope: 'all' | 'balls';
}

/** One account's studio. */
export interface JarStudioSnapshot {
  readonly demoMode: boolean;
  /** Whether the live jar follows the studio. */
  readonly appliedToLive: boolean;
  readonly provider: string;
  readonly activeSkinId: string;
  readonly activeSkin: JarSkin;
  readonly config: JarConfig & { readonly jarStyle: string; readonly artworkSkin: JarSkin };
  /** The jars that come with the desk, then the account's own, newest first. */
  readonly items: readonly JarSkin[];
  readonly archivedItems: readonly CustomSkin[];
  /** The last twenty. */
  readonly jobs: readonly JarStudioJob[];
  readonly styleSuggestions: readonly string[];
  readonly designerCallouts: readonly string[];
  readonly ledgerSnapshot: Fields;
}

/** Accepted, waiting, running, done, failed. */
export const JOB_STATES = ['GIU', 'CHO', 'DANG_CHAY', 'XONG', 'LOI'] as const;
export type JobState = (typeof JOB_STATES)[number];

/** The making of one jar. */
export interface JarStudioJob {
  /** The caller's own id: the same one again gives the same job. */
  readonly requestId: string;
  readonly jobId: string;
  readonly state: JobState;
  readonly status: JobState;
  readonly history: readonly JobState[];
  readonly createdAt: number;
  readonly updatedAt: number;
  readonly demoMode: boolean;
  readonly retryCount: number;
  readonly progress: number;
  readonly progressPercent: number;
  /** What happens right now, or why it has failed. */
  readonly message: string;
  readonly payloadSummary: {
    readonly titleText: string;
    readonly prompt: string;
    readonly styleSuggestion: string;
  };
  readonly error: string | null;
  readonly errorCode: string | null;
  readonly errorText: string | null;
  readonly skinId?: string;
  readonly skin: CustomSkin | null;
  readonly cancelled: boolean;
}
