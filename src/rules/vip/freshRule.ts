/** The rule that a row alone makes, without anything that a stored one may hold besides. */

import { boundedOr, choiceOr, countOr, firstText } from '../../lib/otherwise.ts';
import { fieldsOf, finiteNumberOf, textOf } from '../../lib/read.ts';
import type { EventRule, EventRuleAction, EventRuleCondition } from '../rule.ts';
import { captionFrameKeys, frameSizeOf, KEYING_MODES, MOST_FRAMES } from './captionFrames.ts';
import { isForOneViewer, type VipRuleRow } from './row.ts';
import {
  centerFontSizeOf,
  HANDLE_PREFIX,
  vgvClampPercent,
  vgvHexColor,
  vgvLevelBound,
  vgvVolume,
} from './values.ts';

/** A gift that TikTok knows: its id stands for its name. */
export interface CatalogGift {
  readonly id: string | number;
  readonly nameEn: string;
}

export interface FreshRule extends EventRule {
  readonly trigger: NonNullable<EventRule['trigger']>;
  readonly conditions: readonly EventRuleCondition[];
  /** The effect, and for a level-up perhaps the sentence that is read with it. */
  readonly actions:
    | readonly [effect: EventRuleAction]
    | readonly [effect: EventRuleAction, speech: EventRuleAction];
}

export function freshRule(
  row: VipRuleRow,
  source: string,
  giftCatalog: readonly CatalogGift[],
): FreshRule {
  // Later parts win where two set the same key, so captionFrameKeys has the last word over the
  // single frame that captionOf writes.
  const action = { ...effectOf(row, source), ...captionOf(row), ...captionFrameKeys(row) };
  // Only a level-up gets the sentence as a second action; elsewhere effectOf can make the voice an
  // effect of its own. Text of nothing but spaces counts as none.
  const speech = source === 'vip-level-up' ? textOf(row.aiVoiceText).trim() : '';
  return {
    id: row.id,
    sourceWidget: source,
    enabled: row.enabled !== false,
    trigger: triggerOf(row, source),
    conditions: conditionsOf(row, source, giftCatalog),
    actions: speech
      ? [
          action,
          {
            type: 'tts',
            text: speech,
            ruleId: row.id,
            levelUpCooldownSeconds: levelUpWaitOf(row),
          },
        ]
      : [action],
  };
}

/**
 * The welcome widget ignores the row's trigger type, and a level-up knows just two: whatever is
 * not team_level_up becomes gifter_level_up. For other widgets the type passes as it is, with gift
 * for an empty one.
 */
function triggerOf({ triggerType, levelSourceMode }: VipRuleRow, source: string) {
  if (source === 'vip-join-effect') return { type: 'join' } as const;
  if (source !== 'vip-level-up') return { type: triggerType || 'gift' };
  return {
    type: triggerType === 'team_level_up' ? triggerType : 'gifter_level_up',
    levelSourceMode: levelSourceMode === 'tiktok_only' ? levelSourceMode : 'both',
  } as const;
}

/** Each stands by itself: all of them must hold. */
function conditionsOf(
  row: VipRuleRow,
  source: string,
  giftCatalog: readonly CatalogGift[],
): readonly EventRuleCondition[] {
  const isForGifts = !isForOneViewer(source);
  // A helper answers with an empty object when its field is not set, and the filter below takes
  // those out. With just giftId '7' and minCount 3 filled in, a gift rule ends up with [{
  // giftIdIn: ['7'] }, { minGiftCount: 3 }].
  const conditions = [
    isForGifts ? listedAudience(row) : oneHandle(row),
    levelRange(row, source),
    ...(isForGifts ? giftFilters(row, giftCatalog) : []),
  ];
  return conditions.filter((condition) => Object.keys(condition).length > 0);
}

const withoutAt = (name: string) => name.trim().replace(HANDLE_PREFIX, '');

/**
 * A username row whose handle is blank gives no condition, so the rule is then not limited to one
 * viewer.
 */
function oneHandle({ userType, userValue }: VipRuleRow): EventRuleCondition {
  const handle = withoutAt(textOf(userValue));
  return userType === 'username' && handle ? { uniqueIdIn: [handle] } : {};
}

function listedAudience({ userType, userValue }: VipRuleRow): EventRuleCondition {
  if (userType === 'top1' || userType === 'top3' || userType === 'top10') {
    // The rank is what follows 'top': 'top10' becomes 10. audienceOf in readRule.ts puts the word
    // back in front.
    return { topRank: Number(userType.slice(3)) };
  }
  if (!['userIdOrName', 'vipList', 'username'].includes(userType)) return {};

  // Blank parts between commas drop out: 'x, , y' gives ['x', 'y']. If none is left, the audience
  // is not limited by name.
  const usernameIn = textOf(userValue).split(',').map(withoutAt).filter(Boolean);
  return usernameIn.length > 0 ? { usernameIn } : {};
}

function levelRange(row: VipRuleRow, source: string): EventRuleCondition {
  const bounds = {
    minTeamMemberLevel: row.teamLevelFrom,
    maxTeamMemberLevel: row.teamLevelTo,
    minGifterLevel: row.userLevelFrom,
    maxGifterLevel: row.userLevelTo,
    ...(source === 'vip-level-up' && { minLevel: row.levelFrom, maxLevel: row.levelTo }),
  };
  // A bound for which vgvLevelBound gives 0 or nothing is left out, so a range may be open at one
  // end: a lower level of 10 without an upper one gives just the min key.
  const set = Object.entries(bounds)
    .map(([key, bound]) => [key, vgvLevelBound(bound)] as const)
    .filter(([, level]) => level);
  return {
    ...Object.fromEntries(set),
    ...(row.requireGuardian === true && { requireGuardian: true }),
  };
}

function giftFilters(
  row: VipRuleRow,
  giftCatalog: readonly CatalogGift[],
): readonly EventRuleCondition[] {
  const atLeast = (key: string, value: unknown) => {
    const least = countOr(value, 0);
    return least > 0 ? { [key]: least } : {};
  };
  // Gift fields may still be filled in when the trigger is a join or likes; leaving early keeps
  // them out of the rule, where they would have to hold as well.
  if (row.triggerType === 'join') return [];
  if (row.triggerType === 'like') return [atLeast('minTotalLikeCount', row.minTotalLike)];

  const [name, id] = [textOf(row.giftName), textOf(row.giftId)];
  // The name is dropped only when id and name belong to the same catalogue entry. With { id: 7,
  // nameEn: 'Rose' }, a row of '7' and 'Rose' writes the id alone; with 'Roses' it writes both,
  // and both must hold.
  const isKnown = giftCatalog.some((gift) => textOf(gift.id) === id && gift.nameEn === name);
  return [
    name.trim() && !isKnown ? { giftNameIn: [name.trim()] } : {},
    id.trim() ? { giftIdIn: [id.trim()] } : {},
    atLeast('minGiftValue', row.minDiamond),
    atLeast('minGiftCount', row.minCount),
  ];
}

const MOTIONS = ['left', 'right', 'top', 'bottom', 'spin', 'fade', 'none'] as const;
const DAY_IN_SECONDS = 86_400;

/**
 * The two banner widgets return early without looking at actionType; the switch serves the
 * remaining ones.
 */
function effectOf(row: VipRuleRow, source: string): EventRuleAction {
  if (source === 'vip-level-up') return levelUpBanner(row);

  const isForJoins = source === 'vip-join-effect' || row.triggerType === 'join';
  // False for rows without joins, and spreading false adds no keys. A join row outside the welcome
  // widget gets these two keys beside its own effect.
  const joinPart = isForJoins && {
    ruleId: row.id,
    joinCooldownSeconds: wholeSeconds(row.joinCooldownSeconds),
  };
  if (source === 'vip-join-effect') {
    return {
      type: 'vip_join_banner',
      priority: firstText(row.priority, 'queue'),
      vipJoinHoldSeconds: holdSecondsOf(row),
      vipJoinMotion: choiceOr(row.vipJoinMotion, MOTIONS, 'left'),
      ...joinPart,
    };
  }

  // A join waits by joinCooldownSeconds, so its general cooldown is written as 0.
  const cooldown = isForJoins ? 0 : countOr(row.cooldownSeconds, 0);
  const queued = {
    ruleId: row.id,
    priority: firstText(row.priority, 'queue'),
    cooldownSeconds: cooldown,
    ...joinPart,
  };
  const url = textOf(row.mediaUrl).trim();
  switch (row.actionType) {
    case 'play_gif':
      return {
        type: 'play_gif',
        url,
        durationMs: countOr(row.durationMs, 4000),
        ...placeOf(row),
        ...queued,
      };
    // The sound counts its wait in milliseconds: 3 seconds are written as 3000, and waitsOf in
    // readRule.ts divides them again.
    case 'play_mp3':
      return {
        type: 'sound',
        url,
        volume: vgvVolume(row.volume),
        cooldownKey: row.id,
        cooldownMs: cooldown * 1000,
        ...joinPart,
      };
    case 'popup':
      return { type: 'popup', text: textOf(row.popupText), ...joinPart };
    case 'particle':
      return { type: 'effect', key: firstText(row.particleKey, 'confetti'), ...joinPart };
    case 'firework':
      return { type: 'effect', key: 'fireworks', ...joinPart };
    case 'confetti':
    case 'glow':
      return { type: 'effect', key: row.actionType, ...joinPart };
    case 'camera_shake':
      return { type: 'camera_shake', ...queued };
    case 'ai_voice':
      return { type: 'tts', text: textOf(row.aiVoiceText), ...joinPart };
    case 'avatar_burst':
      return { type: 'avatar_burst', ...burstOf(row), ...queued };
    // An action type without a case of its own is written as a video too.
    default:
      return {
        type: 'play_video',
        url,
        loop: Boolean(row.loop),
        volume: vgvVolume(row.volume),
        ...placeOf(row),
        ...keyingOf(row),
        ...queued,
      };
  }
}

/**
 * levelType goes by the same test as triggerOf, so the banner and the trigger name the same kind
 * of level. Here alone 'zoom' is a motion to choose, and it is also the default.
 */
function levelUpBanner(row: VipRuleRow): EventRuleAction {
  return {
    type: 'vip_level_up_banner',
    ruleId: row.id,
    levelType: row.triggerType === 'team_level_up' ? 'team' : 'gifter',
    levelUpPreset: firstText(row.levelUpPreset, '01'),
    priority: firstText(row.priority, 'queue'),
    vipJoinHoldSeconds: holdSecondsOf(row),
    vipJoinMotion: choiceOr(row.vipJoinMotion, [...MOTIONS, 'zoom'], 'zoom'),
    levelUpCooldownSeconds: levelUpWaitOf(row),
    url: textOf(row.mediaUrl).trim(),
    ...keyingOf(row),
    volume: vgvVolume(row.volume),
    nameOffsetX: boundedOr(row.nameOffsetX, -45, 45, 0),
    nameOffsetY: boundedOr(row.nameOffsetY, -45, 45, 0),
  };
}

/**
 * Fractions are cut off, not rounded: 12.9 becomes 12. The range is 0 to one day.
 */
function wholeSeconds(value: unknown): number {
  return Math.floor(boundedOr(value, 0, DAY_IN_SECONDS, 0));
}

/**
 * A missing value means 15 seconds, while an entered 0 stays 0, as ?? replaces only null and
 * undefined.
 */
const levelUpWaitOf = (row: VipRuleRow) => wholeSeconds(row.levelUpCooldownSeconds ?? 15);

const holdSecondsOf = (row: VipRuleRow) =>
  boundedOr(countOr(row.vipJoinHoldSeconds, 5), 0.5, 60, 5);

/**
 * chromaKey decides only when no backgroundMode is set. Both keys are then written from the one
 * mode, so they cannot disagree: 'green' beside a chromaKey of false gives chromaKey true.
 */
function keyingOf({ backgroundMode, chromaKey }: VipRuleRow) {
  const mode = firstText(backgroundMode, chromaKey === false ? 'none' : 'alpha');
  return { backgroundMode: mode, chromaKey: mode !== 'none' };
}

/**
 * The ?? keeps an opacity of 0, which || would turn into 100.
 */
function placeOf(row: VipRuleRow) {
  return {
    opacity: finiteNumberOf(row.opacity) ?? 100,
    position: firstText(row.position, 'center'),
    x: vgvClampPercent(row.posX),
    y: vgvClampPercent(row.posY),
    scale: countOr(row.scale, 100),
    rotation: countOr(row.rotation, 0),
  };
}

/**
 * A burst does not get smaller than 10: a scale of 4 is written as 10.
 */
function burstOf(row: VipRuleRow) {
  return {
    centerText: textOf(row.centerText),
    centerFont: firstText(row.centerFont, 'sans-serif'),
    centerColor: firstText(row.centerColor, '#ffffff'),
    centerFontSize: centerFontSizeOf(row.centerFontSize),
    centerImageUrl: textOf(row.centerImageUrl),
    position: firstText(row.position, 'center'),
    x: countOr(row.posX, 50),
    y: countOr(row.posY, 50),
    burstShape: firstText(row.burstShape, 'circle'),
    burstScale: Math.max(10, countOr(row.burstScale, 100)),
  };
}

const WEIGHTS = [400, 600, 700, 800, 900];
const CAPTION_EFFECTS = ['none', 'fade', 'slide', 'zoom', 'glow'] as const;

function captionOf(row: VipRuleRow) {
  if (row.captionEnabled !== true) return {};

  // A row without the newer layout gets text and colours alone. readRule.ts fills in version 2
  // where a rule names none, so that happens only to a row that holds a lower number.
  const hasLayout = countOr(row.captionLayoutVersion, 0) >= 2 || row.captionFrameEnabled === true;
  return {
    captionEnabled: true,
    captionText: textOf(row.captionText),
    captionTextColor: vgvHexColor(row.captionTextColor),
    captionNameColor: vgvHexColor(row.captionNameColor),
    captionGiftColor: vgvHexColor(row.captionGiftColor),
    captionComboColor: vgvHexColor(row.captionComboColor),
    ...(hasLayout && captionLayoutOf(row)),
  };
}

function captionLayoutOf(row: VipRuleRow) {
  // Clamped up front because the frame takes the avatar's place when it has none of its own.
  const avatar = {
    x: vgvClampPercent(row.captionAvatarX),
    y: vgvClampPercent(row.captionAvatarY, 47),
  };
  const weight = finiteNumberOf(row.captionFontWeight) ?? 0;
  // The design width is how the preview ratio is stored: 1080 for 9/16 and 800 otherwise, and
  // captionOf in readRule.ts turns 1080 back into 9/16. A weight outside the list, such as 500,
  // becomes 800. The other keys of the single frame are written only while it is switched on.
  return {
    captionLayoutVersion: 2,
    captionDesignWidth: row._previewRatio === '9/16' ? 1080 : 800,
    captionAvatarX: avatar.x,
    captionAvatarY: avatar.y,
    captionAvatarSize: boundedOr(countOr(row.captionAvatarSize, 112), 16, 800, 112),
    captionTextX: vgvClampPercent(row.captionTextX),
    captionTextY: vgvClampPercent(row.captionTextY, 56),
    captionExtraLines: extraLinesOf(row),
    captionFont: firstText(row.captionFont, 'sans-serif'),
    captionFontSize: captionFontSizeOf(row.captionFontSize, 28),
    captionFontWeight: WEIGHTS.includes(weight) ? weight : 800,
    captionEffect: choiceOr(row.captionEffect, CAPTION_EFFECTS, 'none'),
    captionFrameEnabled: row.captionFrameEnabled === true,
    ...(row.captionFrameEnabled === true && {
      captionFrameUrl: textOf(row.captionFrameUrl).trim(),
      captionFrameMode: choiceOr(row.captionFrameMode, KEYING_MODES, 'none'),
      captionFrameSize: frameSizeOf(row.captionFrameSize),
      captionFrameX: vgvClampPercent(row.captionFrameX, avatar.x),
      captionFrameY: vgvClampPercent(row.captionFrameY, avatar.y),
    }),
  };
}

const captionFontSizeOf = (value: unknown, otherwise: number) =>
  boundedOr(countOr(value, otherwise), 12, 120, otherwise);

function extraLinesOf({ captionExtraLines }: VipRuleRow) {
  const lines = Array.isArray(captionExtraLines) ? captionExtraLines : [];
  // The cut comes before blank lines are dropped, so a blank line among the first ones takes up a
  // place.
  return lines.slice(0, MOST_FRAMES).flatMap((entry: unknown) => {
    const { text, x, y, fontSize } = fieldsOf(entry);
    const size = countOr(fontSize, 0);
    // Without a size above 0 the fontSize key is absent instead of 0. Text is cut at 500
    // characters.
    const line = {
      text: textOf(text).slice(0, 500),
      x: vgvClampPercent(x),
      y: vgvClampPercent(y, 56),
      ...(size > 0 && { fontSize: Math.round(captionFontSizeOf(size, size)) }),
    };
    return line.text.trim() ? [line] : [];
  });
}
