/** Rules of an older desk, whose effects the overlays no longer play. */

import { countOr, firstText } from '../../lib/otherwise.ts';
import { type Fields, isFields, textOf } from '../../lib/read.ts';
import { type EventRule, type EventRuleAction, entriesOf } from '../rule.ts';
import { WELCOME } from './createRow.ts';
import { vgvClampPercent, vgvVolume } from './values.ts';

export interface MigratedRules {
  readonly rules: readonly EventRule[];
  readonly migratedCount: number;
  readonly migratedIds: readonly string[];
}

/** The rules with an effect that plays again. What was converted is off until somebody has looked at it. */
export function migrateLegacyAppVipRules(stored: readonly EventRule[]): MigratedRules {
  const rules = entriesOf(stored).map(migratedRule);
  // migratedRule hands back the very same object when it converts nothing, so identity tells which
  // rules were converted. That needs entriesOf to keep the objects and their places.
  const migrated = rules.filter((rule, index) => rule !== stored[index]);
  // A converted rule without an id is still counted in migratedCount, so this list can be shorter.
  const migratedIds = migrated.map(({ id }) => textOf(id)).filter((id) => id !== '');
  return { rules, migratedCount: migrated.length, migratedIds };
}

/** The same rule when there is nothing to convert. */
export function migratedRule(rule: EventRule): EventRule {
  const source = isFields(rule) ? rule.sourceWidget : undefined;
  // Only the first action is looked at; the rest follow the converted one unchanged.
  const [old, ...others] = entriesOf(rule?.actions);
  const isWelcome = source === 'vip-join-effect';
  if ((source !== 'vip-gift-video' && !isWelcome) || old?.type !== 'overlay_video') return rule;

  const trigger = rule.trigger?.type ? rule.trigger : { type: 'gift' as const };
  // The spread comes first so that the keys after it replace the stored ones.
  return {
    ...rule,
    enabled: false,
    _migratedFromLegacyApp: true,
    trigger: isWelcome ? { type: 'join' } : trigger,
    actions: [isWelcome ? welcomeBanner(old, rule) : giftVideo(old, rule), ...others],
  };
}

const WHITE_CAPTION = {
  captionTextColor: '#ffffff',
  captionNameColor: '#ffffff',
  captionGiftColor: '#ffffff',
  captionComboColor: '#ffffff',
  captionLayoutVersion: 2,
};

/** The old video is the frame of the new banner. */
function welcomeBanner(old: Fields, { id, cooldownSec }: EventRule): EventRuleAction {
  const url = urlOf(old);
  // holdSeconds goes before vipJoinHoldSeconds, and 5 stands in when both are missing. A
  // cooldownSec of 30 on the rule becomes joinCooldownSeconds 30 if the action names none. Without
  // an address the frame is off, and without an old caption the banner shows WELCOME.
  return {
    type: 'vip_join_banner',
    ruleId: id,
    priority: firstText(old.priority, 'queue'),
    vipJoinHoldSeconds: countOr(old.holdSeconds, countOr(old.vipJoinHoldSeconds, 5)),
    vipJoinMotion: firstText(old.motionPreset, old.vipJoinMotion, 'left'),
    joinCooldownSeconds: countOr(old.joinCooldownSeconds, countOr(cooldownSec, 0)),
    captionEnabled: true,
    captionText: firstText(old.caption, old.captionText, WELCOME),
    ...WHITE_CAPTION,
    captionFrameEnabled: url !== '',
    captionFrameUrl: url,
    captionFrameMode: keyingOf(old),
  };
}

function giftVideo(old: Fields, { id, cooldownSec }: EventRule): EventRuleAction {
  const backgroundMode = keyingOf(old);
  // There is no default text here, unlike in the welcome banner: an empty caption leaves
  // captionEnabled false.
  const captionText = firstText(old.caption, old.captionText);
  return {
    type: 'play_video',
    ruleId: id,
    url: urlOf(old),
    loop: Boolean(old.loop),
    volume: vgvVolume(old.volume),
    opacity: countOr(old.opacity, 100),
    position: firstText(old.position, 'center'),
    x: vgvClampPercent(old.x),
    y: vgvClampPercent(old.y),
    scale: countOr(old.scale, 100),
    rotation: countOr(old.rotation, 0),
    backgroundMode,
    chromaKey: backgroundMode !== 'none',
    priority: firstText(old.priority, 'queue'),
    cooldownSeconds: countOr(old.cooldownSeconds, countOr(cooldownSec, 0)),
    captionEnabled: captionText !== '',
    captionText,
    ...WHITE_CAPTION,
  };
}

const urlOf = ({ url, mediaUrl }: Fields) => firstText(url, mediaUrl);

/**
 * The two named modes go before the boolean, which is asked only when both are empty. A chromaKey
 * of true then means 'green', anything else 'alpha'.
 */
function keyingOf({ chromaKeyMode, backgroundMode, chromaKey }: Fields): string {
  const otherwise = chromaKey === true ? 'green' : 'alpha';
  return firstText(chromaKeyMode, backgroundMode, otherwise);
}
