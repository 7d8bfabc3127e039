/*
 * Builds a complete jar setup from loose fields, falling back field by field to a setup that is
 * already complete. patchConfig does this for a change to a given setup; readConfig first drops
 * empty values from a stored one and then patches the fresh setup with the rest. Neither changes
 * its arguments, and numbers out of range are pulled to the nearest limit rather than refused.
 */
import { choiceOr } from '../../../lib/otherwise.ts';
import { type Fields, numberOf } from '../../../lib/read.ts';
import { clamp } from '../../../widgets/geometry.ts';
import { normalizeJarTitle } from '../../engine/texts.ts';
import type { TitleMode } from '../../skin.ts';
import { FULL_JAR_ANSWERS, type JarConfig } from '../../studio.ts';

export const FRESH_CONFIG: JarConfig = {
  jarWidth: 280,
  titleText: 'Hũ Quà Tặng',
  titleMode: 'editable',
  giftSizePercent: 140,
  giftContrastPercent: 100,
  showTop3: true,
  showTop10: true,
  onFullBehavior: 'overflow',
  soundEnabled: true,
  maxObjects: 300,
  maxDropsPerEvent: 40,
  emptyJarScope: 'all',
};

const MODES: readonly TitleMode[] = ['editable', 'baked'];
const SCOPES = ['all', 'balls'] as const;

/** The setup with the fields of a patch that can be read; the others stay as they are. */
export function patchConfig(config: JarConfig, patch: Fields): JarConfig {
  // Rounds before it clamps: for giftSizePercent, 139.6 becomes 140 and 900 becomes 300, while a
  // value that gives no finite number keeps the old one.
  const number = (value: unknown, min: number, max: number, otherwise: number) => {
    const asked = numberOf(value);
    return Number.isFinite(asked) ? clamp(Math.round(asked), min, max) : otherwise;
  };
  // Takes real booleans alone: the text 'false' or a 0 changes nothing.
  const flag = (value: unknown, otherwise: boolean) =>
    typeof value === 'boolean' ? value : otherwise;
  const { jarWidth, titleText } = patch;
  return {
    jarWidth: Number.isFinite(numberOf(jarWidth)) ? clamp(jarWidth, 200, 400) : config.jarWidth,
    titleText: titleText === undefined ? config.titleText : normalizeJarTitle(titleText, ''),
    titleMode: choiceOr(patch.titleMode, MODES, config.titleMode),
    giftSizePercent: number(patch.giftSizePercent, 60, 300, config.giftSizePercent),
    giftContrastPercent: number(patch.giftContrastPercent, 50, 200, config.giftContrastPercent),
    showTop3: flag(patch.showTop3, config.showTop3),
    showTop10: flag(patch.showTop10, config.showTop10),
    onFullBehavior: choiceOr(patch.onFullBehavior, FULL_JAR_ANSWERS, config.onFullBehavior),
    soundEnabled: flag(patch.soundEnabled, config.soundEnabled),
    maxObjects: number(patch.maxObjects, 50, 500, config.maxObjects),
    maxDropsPerEvent: number(patch.maxDropsPerEvent, 5, 100, config.maxDropsPerEvent),
    emptyJarScope: choiceOr(patch.emptyJarScope, SCOPES, config.emptyJarScope),
  };
}

/** The setup as it was stored: a zero there is as good as nothing, and an empty title, too. */
export function readConfig(stored: Fields): JarConfig {
  // `false` has to be kept by name, or a stored soundEnabled of false would be dropped and come
  // back as true. A maxObjects of 0 is dropped and becomes 300 instead of being clamped to 50.
  const meant = Object.entries(stored).filter(([, value]) => value === false || Boolean(value));
  const config = patchConfig(FRESH_CONFIG, Object.fromEntries(meant));
  // patchConfig can leave a title empty, so the fresh one is put in here.
  return { ...config, titleText: config.titleText || FRESH_CONFIG.titleText };
}
