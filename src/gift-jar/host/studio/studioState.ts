import {
  type Fields,
  fieldsOf,
  isFields,
  listOf,
  own,
  parseJson,
  textOf,
} from '../../../lib/read.ts';
import { DEFAULT_JAR, STOCK_JAR_SKINS } from '../../engine/stockSkins.ts';
import type { CustomSkin, JarFit } from '../../skin.ts';
import type { JarConfig } from '../../studio.ts';
import { FRESH_CONFIG, readConfig } from './jarConfig.ts';
import { type Job, readJob } from './job.ts';
import { readCustomSkin, readFit } from './storedSkin.ts';

/** What an account's studio keeps. */
export interface StudioState extends JarConfig {
  /** Whether the live jar follows the studio. */
  readonly appliedToLive: boolean;
  readonly activeSkinId: string;
  /** Newest first. Their pictures are files of the account's folder. */
  readonly customSkins: readonly CustomSkin[];
  /** What the streamer has corrected of the jars that come with the desk. */
  readonly skinOverrides: Readonly<Record<string, JarFit>>;
}

export interface StoredStudio {
  readonly state: StudioState;
  readonly jobs: readonly Job[];
  readonly ledger: unknown;
  /** Whether nothing of it is lost when it is written again. */
  readonly isWhole: boolean;
}

export const FRESH_STATE: StudioState = {
  appliedToLive: false,
  activeSkinId: DEFAULT_JAR.id,
  ...FRESH_CONFIG,
  customSkins: [],
  skinOverrides: {},
};

/** The studio that a file tells of, as far as it can be read; a fresh one without a file. */
export function readStudio(
  text: string | undefined,
  addressOf: (file: string) => string,
): StoredStudio {
  if (text === undefined) return { state: FRESH_STATE, jobs: [], ledger: {}, isWhole: true };
  const stored = parseJson(text);
  if (!isFields(stored)) return { state: FRESH_STATE, jobs: [], ledger: {}, isWhole: false };

  const customSkins = listOf(stored.customSkins).flatMap(
    (skin) => readCustomSkin(skin, addressOf) ?? [],
  );
  const state: StudioState = {
    appliedToLive: stored.appliedToLive !== false,
    activeSkinId: textOf(stored.activeSkinId) || DEFAULT_JAR.id,
    ...readConfig(stored),
    customSkins,
    skinOverrides: readOverrides(fieldsOf(stored.skinOverrides)),
  };
  return {
    state,
    jobs: listOf(stored.jobs).flatMap((job) => readJob(job) ?? []),
    ledger: stored.ledgerSnapshot,
    isWhole:
      customSkins.length === (Array.isArray(stored.customSkins) ? stored.customSkins.length : -1),
  };
}

function readOverrides(stored: Fields): Readonly<Record<string, JarFit>> {
  const entries = Object.entries(stored).flatMap(([id, override]) => {
    const jar = own(STOCK_JAR_SKINS, id);
    return jar ? [[id, readFit(fieldsOf(override), jar)] as const] : [];
  });
  return Object.fromEntries(entries);
}
