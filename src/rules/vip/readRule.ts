/*
 * Turns a stored rule into the flat row that a form edits, filling in defaults where the rule has
 * no value. vgvRowFromRule converts an older rule first, then readRow spreads together what the
 * helpers find in the trigger, the conditions and the actions. The finished row carries copies of
 * itself and of its rule; editedRows.ts measures edits against the first and writes the second
 * back when nothing was edited. freshRule.ts goes the other way, so a field renamed here has to be
 * renamed there too.
 */
import { choiceOr, countOr, type Entered, enteredOr, firstText } from '../../lib/otherwise.ts';
import {
  type Fields,
  fieldsOf,
  finiteNumberOf,
  isFields,
  listOf,
  numberOf,
  textOf,
} from '../../lib/read.ts';
import { type EventRule, entriesOf, firstListed } from '../rule.ts';
import { KEYING_MODES, MOST_FRAMES, vgvCaptionFrameRows } from './captionFrames.ts';
import { newId } from './createRow.ts';
import { migratedRule } from './legacyRules.ts';
import {
  isForOneViewer,
  type VipAction,
  type VipCaptionLine,
  type VipRuleRow,
  type VipTrigger,
} from './row.ts';
import { centerFontSizeOf, vgvStudioScale } from './values.ts';

/** The rule as its form shows it, closed. */
export function vgvRowFromRule(stored?: EventRule): VipRuleRow {
  // Anything but an object is read as an empty rule, which gives a row of defaults.
  const rule = migratedRule(isFields(stored) ? stored : {});
  const row = readRow(rule);
  // The clone is deep, so a change in a nested list such as captionExtraLines does not reach the
  // copy and still shows as an edit. _originalRule is the rule after conversion: an untouched row
  // of an older rule is written back converted.
  return {
    ...row,
    _originalRow: structuredClone(row),
    _originalRule: copyOfRule(rule),
  };
}

/** The rule as the service will hold it: keys without a value are gone. */
export function copyOfRule(rule: Fields): EventRule {
  return JSON.parse(JSON.stringify(rule));
}

function readRow(rule: EventRule): VipRuleRow {
  const source = firstText(rule.sourceWidget, 'vip-gift-video');
  const [first] = entriesOf(rule.actions);
  const action = fieldsOf(first);
  const triggerType = triggerOf(source, rule);
  const isStudioRule = Boolean(rule.effectStudioModule);
  // A rule without an id gets one from newId. For studio rules position is an object whose scale
  // is a factor, so 0.5 goes to vgvStudioScale as 50, and a missing one as 100.
  return {
    id: textOf(rule.id) || newId('vgv'),
    _sourceWidget: source,
    _migratedFromLegacyApp: Boolean(rule._migratedFromLegacyApp),
    enabled: rule.enabled !== false,
    triggerType,
    ...filterOf(source, rule),
    ...effectOf(source, rule, action),
    ...waitsOf(rule, action, triggerType),
    ...placeOf(action),
    ...burstOf(action),
    ...captionOf(action),
    studioProjectId: textOf(action.effectProjectId),
    studioVersionId: textOf(action.effectVersionId),
    studioAudioEnabled: action.audioEnabled !== false,
    studioScale: isStudioRule
      ? vgvStudioScale(100 * numberOf(fieldsOf(action.position).scale ?? 1))
      : 100,
    _collapsed: true,
    ...(isStudioRule && { _studioRule: copyOfRule(rule) }),
  };
}

/**
 * The type is checked against what the widget knows; a type from elsewhere falls back to the
 * widget's default.
 */
function triggerOf(source: string, { trigger }: EventRule): VipTrigger {
  if (source === 'vip-join-effect') return 'join';
  return source === 'vip-level-up'
    ? choiceOr(trigger?.type, ['gifter_level_up', 'team_level_up'], 'gifter_level_up')
    : choiceOr(trigger?.type, ['gift', 'like', 'join'], 'gift');
}

function filterOf(source: string, rule: EventRule) {
  const conditions = entriesOf(rule.conditions).map(fieldsOf);
  // Takes the first condition where the key holds something other than 0 or empty, so a minimum of
  // 0 shows as an empty field.
  const filled = (key: string) =>
    enteredOr(conditions.find((condition) => condition[key])?.[key], '');
  // Unlike filled, this lets 0 through: only null and undefined count as not set.
  const held = (key: string, otherwise?: unknown) => {
    const holder = conditions.find((condition) => (condition[key] ?? null) !== null);
    return enteredOr(holder?.[key] ?? otherwise, '');
  };

  // The level bounds may also stand in the trigger, which is asked when no condition has them.
  const [levelFrom, levelTo] = [
    held('minLevel', rule.trigger?.minLevel),
    held('maxLevel', rule.trigger?.maxLevel),
  ];
  // The rules that come with the widget name the whole range.
  const isEveryLevel = levelFrom === 1 && levelTo === 999;
  // Levels 1 to 999 show as two empty fields, while 1 to 500 shows as it is. Gift name and id come
  // from the conditions first, then from the rule itself.
  return {
    levelSourceMode: choiceOr(rule.trigger?.levelSourceMode, ['both', 'tiktok_only'], 'both'),
    ...audienceOf(source, rule, conditions),
    giftName: firstListed(rule, 'giftNameIn') || textOf(rule.giftName),
    giftId: firstListed(rule, 'giftIdIn') || textOf(rule.giftId),
    minDiamond: filled('minGiftValue'),
    minCount: filled('minGiftCount'),
    minTotalLike: filled('minTotalLikeCount'),
    teamLevelFrom: held('minTeamMemberLevel'),
    teamLevelTo: held('maxTeamMemberLevel'),
    userLevelFrom: held('minGifterLevel'),
    userLevelTo: held('maxGifterLevel'),
    levelFrom: isEveryLevel ? '' : levelFrom,
    levelTo: isEveryLevel ? '' : levelTo,
    requireGuardian: conditions.some(({ requireGuardian }) => requireGuardian === true),
  };
}

/** Welcomes and level-ups are for everyone or for one handle; gifts know lists and ranks, too. */
function audienceOf(source: string, rule: EventRule, conditions: readonly Fields[]) {
  // Without a handle the search goes on below, so a rank or a list is still shown.
  if (isForOneViewer(source)) {
    const handle = firstListed(rule, 'uniqueIdIn') || firstListed(rule, 'usernameIn');
    if (handle) return { userType: 'username', userValue: handle };
  }
  const rank = conditions.find(({ topRank }) => topRank)?.topRank;
  if (rank) return { userType: `top${textOf(rank)}`, userValue: '' };

  // The first list with an entry wins, and later ones are not shown. ['x', 'y'] becomes 'vipList'
  // with 'x, y'; a single name becomes 'userIdOrName'.
  const names = conditions.map(({ usernameIn }) => listOf(usernameIn).map(textOf));
  const listed = names.find((list) => list.length > 0) ?? [];
  if (listed.length === 0) return { userType: 'any', userValue: '' };
  return { userType: listed.length > 1 ? 'vipList' : 'userIdOrName', userValue: listed.join(', ') };
}

const ACTIONS: ReadonlyMap<unknown, VipAction> = new Map([
  ['play_gif', 'play_gif'],
  ['sound', 'play_mp3'],
  ['popup', 'popup'],
  ['camera_shake', 'camera_shake'],
  ['tts', 'ai_voice'],
  ['avatar_burst', 'avatar_burst'],
  ['vip_level_up_banner', 'vip_level_up_banner'],
]);

const EFFECTS: ReadonlyMap<unknown, VipAction> = new Map([
  ['fireworks', 'firework'],
  ['confetti', 'confetti'],
  ['glow', 'glow'],
]);

/**
 * The order decides: an effect keeps its own type even in a studio rule or a banner widget, and a
 * studio rule goes before the widget. An effect key outside EFFECTS becomes 'particle', and
 * effectOf keeps the key itself in particleKey.
 */
function actionTypeOf(source: string, rule: EventRule, { type, key }: Fields): VipAction {
  if (type === 'effect') return EFFECTS.get(key) ?? 'particle';
  if (rule.effectStudioModule) return 'studio_frame';
  if (source === 'vip-join-effect') return 'vip_join_banner';
  if (source === 'vip-level-up') return 'vip_level_up_banner';
  return ACTIONS.get(type) ?? 'play_video';
}

function effectOf(source: string, rule: EventRule, action: Fields) {
  const actionType = actionTypeOf(source, rule, action);
  // Looked for among all the actions, since freshRule puts a level-up's sentence behind the
  // banner.
  const speech = entriesOf(rule.actions).find((one) => one?.type === 'tts');
  const keying = firstText(action.backgroundMode, action.chromaKeyMode);
  return {
    actionType,
    levelUpPreset: firstText(action.levelUpPreset, '01'),
    nameOffsetX: enteredOr(action.nameOffsetX, 0),
    nameOffsetY: enteredOr(action.nameOffsetY, 0),
    mediaUrl: firstText(action.url, action.mediaUrl),
    popupText: textOf(action.text),
    particleKey: actionType === 'particle' ? textOf(action.key) : '',
    aiVoiceText: textOf(speech?.text),
    priority: firstText(rule.effectStudioModule ? action.queuePolicy : action.priority, 'queue'),
    vipJoinHoldSeconds: enteredOr(action.vipJoinHoldSeconds ?? action.holdSeconds, 5),
    vipJoinMotion:
      firstText(action.vipJoinMotion, action.motionPreset) ||
      (source === 'vip-level-up' ? 'zoom' : 'left'),
    volume: enteredOr(action.volume, 100),
    loop: Boolean(action.loop),
    durationMs: countOr(action.durationMs, 4000),
    backgroundMode: keying || (action.chromaKey === false ? 'none' : 'alpha'),
    chromaKey: action.chromaKey !== false,
  };
}

/** How long the rule waits before it plays again: each widget has a field of its own. */
function waitsOf(rule: EventRule, action: Fields, triggerType: VipTrigger) {
  // Sounds store milliseconds: without cooldownSeconds, a cooldownMs of 3000 reads as 3.
  const cooldownSeconds = countOr(action.cooldownSeconds, countOr(action.cooldownMs, 0) / 1000);
  // A join rule without joinCooldownSeconds takes the general cooldown, so its wait is not lost.
  return {
    cooldownSeconds,
    joinCooldownSeconds: enteredOr(
      action.joinCooldownSeconds,
      triggerType === 'join' ? cooldownSeconds : 0,
    ),
    levelUpCooldownSeconds: enteredOr(action.levelUpCooldownSeconds ?? rule.cooldownSec, 15),
  };
}

function placeOf(action: Fields) {
  return {
    position: firstText(action.position, 'center'),
    posX: enteredOr(action.x, 50),
    posY: enteredOr(action.y, 50),
    scale: enteredOr(action.scale, 100),
    rotation: enteredOr(action.rotation, 0),
    opacity: enteredOr(action.opacity, 100),
  };
}

function burstOf(action: Fields) {
  // Another type of action is read as an empty one here, so its keys cannot end up in the burst
  // fields.
  const burst = action.type === 'avatar_burst' ? action : {};
  return {
    centerText: textOf(burst.centerText),
    centerFont: firstText(burst.centerFont, 'sans-serif'),
    centerColor: firstText(burst.centerColor, '#ffffff'),
    centerFontSize: centerFontSizeOf(burst.centerFontSize),
    centerImageUrl: textOf(burst.centerImageUrl),
    burstShape: firstText(burst.burstShape, 'circle'),
    burstScale: countOr(burst.burstScale, 100),
  };
}

function captionOf(action: Fields) {
  const entered = (key: string, otherwise: Entered) => enteredOr(action[key], otherwise);
  const white = (key: string) => firstText(action[key], '#ffffff');
  // The ratio is not stored itself but read from the design width: any width but 1080 shows as
  // 4/3.
  const previewRatio = action.captionDesignWidth === 1080 ? '9/16' : '4/3';
  // A frame without a place takes the avatar's. captionFrames and the anchor are left out, not
  // defaulted, when the action has none: withFrames in frameEdits.ts derives the anchor from the
  // frame or the avatar only while it is missing, and a default of 50 would end that.
  return {
    captionEnabled: action.captionEnabled === true,
    captionText: textOf(action.captionText),
    captionTextColor: white('captionTextColor'),
    captionNameColor: white('captionNameColor'),
    captionGiftColor: white('captionGiftColor'),
    captionComboColor: white('captionComboColor'),
    captionLayoutVersion: countOr(action.captionLayoutVersion, 2),
    captionAvatarX: entered('captionAvatarX', 50),
    captionAvatarY: entered('captionAvatarY', 47),
    captionAvatarSize: entered('captionAvatarSize', 112),
    captionFrameX: enteredOr(action.captionFrameX ?? action.captionAvatarX, 50),
    captionFrameY: enteredOr(action.captionFrameY ?? action.captionAvatarY, 47),
    captionTextX: entered('captionTextX', 50),
    captionTextY: entered('captionTextY', 56),
    captionExtraLines: listOf(action.captionExtraLines).slice(0, MOST_FRAMES).map(captionLineOf),
    captionFont: firstText(action.captionFont, 'sans-serif'),
    captionFontSize: entered('captionFontSize', 28),
    captionFontWeight: entered('captionFontWeight', 800),
    captionEffect: firstText(action.captionEffect, 'none'),
    captionFrameEnabled: action.captionFrameEnabled === true,
    captionFrameUrl: textOf(action.captionFrameUrl),
    captionFrameMode: choiceOr(action.captionFrameMode, KEYING_MODES, 'none'),
    captionFrameSize: enteredOr(action.captionFrameSize ?? action.size, 168),
    ...(Array.isArray(action.captionFrames) && { captionFrames: vgvCaptionFrameRows(action) }),
    ...((action.captionAnchorX ?? null) !== null && {
      captionAnchorX: entered('captionAnchorX', 50),
      captionAnchorY: entered('captionAnchorY', 47),
    }),
    _previewRatio: previewRatio,
  } as const;
}

function captionLineOf(entry: unknown): VipCaptionLine {
  const { text, x, y, fontSize } = fieldsOf(entry);
  // A size of 0 or less counts as none, and the line then has no fontSize key.
  const size = finiteNumberOf(fontSize) ?? 0;
  return {
    text: textOf(text),
    x: enteredOr(x, 50),
    y: enteredOr(y, 56),
    ...(size > 0 && { fontSize: size }),
  };
}
