import { choiceOr, countOr, firstText } from '../lib/otherwise.ts';
import { type Fields, fieldsOf, finiteNumberOf, listOf } from '../lib/read.ts';
import { KEYING_MODES, type KeyingMode } from '../rules/vip/captionFrames.ts';

/** The rocket's stages, as they are when the user restores them. */
export const DEFAULT_ROCKET_LEVELS = [
  {
    name: 'Cấp 1 — Tên Lửa Mini',
    targetDiamonds: 500,
    flameColor: '#38bdf8',
    effectKey: 'confetti',
  },
  {
    name: 'Cấp 2 — Tàu Siêu Thanh',
    targetDiamonds: 2000,
    flameColor: '#f59e0b',
    effectKey: 'fireworks',
  },
  {
    name: 'Cấp 3 — Trạm Vũ Trụ',
    targetDiamonds: 5000,
    flameColor: '#ec4899',
    effectKey: 'giftExplosion',
  },
] as const satisfies readonly Partial<RocketLevel>[];

/** A stage that gifts fill; it launches when its target is reached. */
export interface RocketLevel {
  readonly name: string;
  readonly targetDiamonds: number;
  readonly flameColor: string;
  readonly effectKey: string;
  readonly rocketImageUrl: string;
  readonly videoUrl: string;
  readonly backgroundMode: KeyingMode;
  readonly soundUrl: string;
  readonly musicUrl: string;
  readonly launchDurationMs: number;
  /** In percent. */
  readonly smokeIntensity: number;
  readonly fireIntensity: number;
  readonly cameraShakeEnabled: boolean;
  readonly screenFlashEnabled: boolean;
}

/** The stages as their form shows them; an edit goes into the stored list, whose entries may hold more. */
export function rocketLevelsOf(levels: unknown): readonly RocketLevel[] {
  return listOf(levels).map((entry, index) => levelOf(fieldsOf(entry), index + 1));
}

function levelOf(level: Fields, position: number): RocketLevel {
  const { targetDiamonds, targetDiamond, diamonds } = level;
  return {
    name: firstText(level.name, `Cấp ${position}`),
    // Older versions had other names for it.
    targetDiamonds: [targetDiamonds, targetDiamond, diamonds].reduceRight<number>(
      (otherwise, value) => countOr(value, otherwise),
      1000,
    ),
    flameColor: firstText(level.flameColor, '#38bdf8'),
    effectKey: firstText(level.effectKey),
    rocketImageUrl: firstText(level.rocketImageUrl),
    videoUrl: firstText(level.videoUrl),
    backgroundMode: choiceOr(
      level.backgroundMode,
      KEYING_MODES,
      level.chromaKey === false ? 'none' : 'alpha',
    ),
    soundUrl: firstText(level.soundUrl),
    musicUrl: firstText(level.musicUrl),
    launchDurationMs: countOr(level.launchDurationMs, 5000),
    smokeIntensity: finiteNumberOf(level.smokeIntensity) ?? 35,
    fireIntensity: finiteNumberOf(level.fireIntensity) ?? 35,
    cameraShakeEnabled: level.cameraShakeEnabled !== false,
    screenFlashEnabled: level.screenFlashEnabled === true,
  };
}
