/*
 * Builds the row that an editor opens for a new rule. The source picks the level-up or the gift
 * defaults, both of which start from a shared set, and the caller's options are laid over them.
 * Ids are random, with a prefix for the kind of row, unless the options bring one.
 */
import { firstText } from '../../lib/otherwise.ts';
import type { VipRuleRow } from './row.ts';

export interface NewRowOptions extends Partial<VipRuleRow> {
  /**
   * Read for gift rows only, and an actionType among the options still wins over it.
   */
  readonly initialActionType?: VipRuleRow['actionType'];
  readonly presetId?: string;
}

/** A new rule of a widget, open for editing, with the options over its defaults. */
export function vgvCreateRow(source = 'vip-gift-video', options: NewRowOptions = {}): VipRuleRow {
  const defaults = source === 'vip-level-up' ? levelUpRow(options) : giftRow(source, options);
  // The order matters: options beat defaults, even with a key that is present but undefined, and
  // the source comes last so that no option can change the row's owner.
  return { ...defaults, ...options, _sourceWidget: source };
}

/**
 * Spread first in both builders. The copy is shallow, so new rows share the one captionExtraLines
 * array: replace it, don't push to it.
 */
const BOTH = {
  enabled: true,
  levelSourceMode: 'both',
  userType: 'any',
  userValue: '',
  teamLevelFrom: '',
  teamLevelTo: '',
  userLevelFrom: '',
  userLevelTo: '',
  levelFrom: '',
  levelTo: '',
  requireGuardian: false,
  mediaUrl: '',
  aiVoiceText: '',
  priority: 'queue',
  vipJoinHoldSeconds: 5,
  volume: 100,
  backgroundMode: 'alpha',
  chromaKey: true,
  captionTextColor: '#ffffff',
  captionNameColor: '#ffffff',
  captionGiftColor: '#ffffff',
  captionLayoutVersion: 2,
  captionAvatarX: 50,
  captionAvatarY: 47,
  captionAvatarSize: 112,
  captionTextX: 50,
  captionExtraLines: [],
  captionFontWeight: 800,
  captionEffect: 'none',
  captionFrameUrl: '',
  captionFrameMode: 'none',
  captionFrameX: 50,
  _collapsed: false,
} as const;

function levelUpRow({ triggerType, presetId, levelUpPreset }: NewRowOptions): VipRuleRow {
  return {
    ...BOTH,
    id: newId('vlu'),
    _sourceWidget: 'vip-level-up',
    triggerType: triggerType === 'team_level_up' ? triggerType : 'gifter_level_up',
    actionType: 'vip_level_up_banner',
    levelUpCooldownSeconds: 15,
    vipJoinMotion: 'zoom',
    levelUpPreset: firstText(presetId, levelUpPreset, '01'),
    nameOffsetX: 0,
    nameOffsetY: 0,
    captionEnabled: true,
    captionText: '{name}',
    captionComboColor: '#fde68a',
    captionTextY: 56,
    captionFont: "'Montserrat', sans-serif",
    captionFontSize: 32,
    captionFrameEnabled: true,
    captionFrameSize: 920,
    captionFrameY: 44,
    _previewRatio: '9/16',
  };
}

/**
 * Goes into the row with its placeholders unfilled.
 */
export const WELCOME = '{lv}{lvdoi}{hove}{mod} {name} Đã Vào Phòng';

/**
 * Serves every source but vip-level-up. A vip-join-effect row starts with a vje id, the join
 * trigger, the banner action and its caption on; any other source gets vgv, gift, play_video and
 * no caption.
 */
function giftRow(source: string, { initialActionType }: NewRowOptions): VipRuleRow {
  const isWelcome = source === 'vip-join-effect';
  return {
    ...BOTH,
    id: newId(isWelcome ? 'vje' : 'vgv'),
    _sourceWidget: source,
    triggerType: isWelcome ? 'join' : 'gift',
    giftName: '',
    giftId: '',
    minDiamond: '',
    minCount: '',
    minTotalLike: '',
    actionType: initialActionType ?? (isWelcome ? 'vip_join_banner' : 'play_video'),
    popupText: '',
    particleKey: '',
    cooldownSeconds: 0,
    joinCooldownSeconds: 0,
    vipJoinMotion: 'left',
    position: 'center',
    posX: 50,
    posY: 50,
    scale: 100,
    rotation: 0,
    opacity: 100,
    loop: false,
    durationMs: 4000,
    centerText: '',
    centerFont: 'sans-serif',
    centerColor: '#ffffff',
    centerFontSize: 40,
    centerImageUrl: '',
    burstShape: 'circle',
    burstScale: 100,
    captionEnabled: isWelcome,
    captionText: isWelcome ? WELCOME : '',
    captionComboColor: '#ffffff',
    captionTextY: 70,
    captionFont: 'sans-serif',
    captionFontSize: 28,
    captionFrameEnabled: false,
    captionFrameSize: 168,
    captionFrameY: 47,
  };
}

export function newId(prefix: 'vgv' | 'vje' | 'vlu' | 'frame'): string {
  // Eight bytes become eight characters from 0-9 and a-z: 46 % 36 is 10, which is written as "a".
  // Nothing here compares the id with existing ones; it relies on chance alone.
  const random = crypto.getRandomValues(new Uint8Array(8));
  return `${prefix}-${Array.from(random, (byte) => (byte % 36).toString(36)).join('')}`;
}
