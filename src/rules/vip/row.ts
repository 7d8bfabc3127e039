import type { Entered } from '../../lib/otherwise.ts';
import type { EventRule } from '../rule.ts';
import type { KeyingMode, VipCaptionFrame } from './captionFrames.ts';

export type VipTrigger = 'gift' | 'like' | 'join' | 'gifter_level_up' | 'team_level_up';

const GIFT_ACTIONS = [
  'play_video',
  'play_gif',
  'play_mp3',
  'avatar_burst',
  'popup',
  'ai_voice',
  'firework',
  'confetti',
  'glow',
  'particle',
  'camera_shake',
] as const;

/** What a rule does: a choice for gifts, fixed for the others; "studio_frame" is the effect studio's. */
export type VipAction =
  (typeof GIFT_ACTIONS)[number] | 'vip_join_banner' | 'vip_level_up_banner' | 'studio_frame';

export interface VipCaptionLine {
  readonly text: string;
  readonly x: Entered;
  readonly y: Entered;
  readonly fontSize?: number;
}

/** For whom a rule is, and from which gift or level on. */
interface VipRuleFilter {
  readonly levelSourceMode: 'both' | 'tiktok_only';
  /** "any", "username", "userIdOrName", "vipList", or "top" with a rank. */
  readonly userType: string;
  /** A handle, or several names, ids and handles between commas. */
  readonly userValue: string;
  readonly giftName?: string;
  readonly giftId?: string;
  readonly minDiamond?: Entered;
  readonly minCount?: Entered;
  readonly minTotalLike?: Entered;
  readonly teamLevelFrom: Entered;
  readonly teamLevelTo: Entered;
  readonly userLevelFrom: Entered;
  readonly userLevelTo: Entered;
  readonly levelFrom: Entered;
  readonly levelTo: Entered;
  readonly requireGuardian: boolean;
}

interface VipRuleEffect {
  readonly actionType: VipAction;
  readonly mediaUrl: string;
  readonly popupText?: string;
  readonly particleKey?: string;
  readonly aiVoiceText: string;
  readonly priority: string;
  readonly cooldownSeconds?: Entered;
  readonly joinCooldownSeconds?: Entered;
  readonly levelUpCooldownSeconds?: Entered;
  readonly vipJoinHoldSeconds: Entered;
  readonly vipJoinMotion: string;
  readonly levelUpPreset?: string;
  readonly nameOffsetX?: Entered;
  readonly nameOffsetY?: Entered;
  readonly position?: string;
  readonly posX?: Entered;
  readonly posY?: Entered;
  readonly scale?: Entered;
  readonly rotation?: Entered;
  readonly opacity?: Entered;
  readonly volume: Entered;
  readonly loop?: boolean;
  readonly durationMs?: Entered;
  readonly backgroundMode: string;
  readonly chromaKey: boolean;
  readonly centerText?: string;
  readonly centerFont?: string;
  readonly centerColor?: string;
  readonly centerFontSize?: Entered;
  readonly centerImageUrl?: string;
  readonly burstShape?: string;
  readonly burstScale?: Entered;
}

interface VipRuleCaption {
  readonly captionEnabled: boolean;
  readonly captionText: string;
  readonly captionTextColor: string;
  readonly captionNameColor: string;
  readonly captionGiftColor: string;
  readonly captionComboColor: string;
  readonly captionLayoutVersion: Entered;
  readonly captionAvatarX: Entered;
  readonly captionAvatarY: Entered;
  readonly captionAvatarSize: Entered;
  readonly captionTextX: Entered;
  readonly captionTextY: Entered;
  readonly captionExtraLines: readonly VipCaptionLine[];
  readonly captionFont: string;
  readonly captionFontSize: Entered;
  readonly captionFontWeight: Entered;
  readonly captionEffect: string;
  readonly captionFrameEnabled: boolean;
  readonly captionFrameUrl: string;
  readonly captionFrameMode: KeyingMode;
  readonly captionFrameSize: Entered;
  readonly captionFrameX: Entered;
  readonly captionFrameY: Entered;
  /** Missing until the frames of an older rule are edited. */
  readonly captionFrames?: readonly VipCaptionFrame[];
  readonly captionAnchorX?: Entered;
  readonly captionAnchorY?: Entered;
}

interface StudioEffect {
  readonly studioProjectId?: string;
  readonly studioVersionId?: string;
  readonly studioAudioEnabled?: boolean;
  readonly studioScale?: number;
}

/**
 * A VIP rule as its form holds it. Numbers may be the text that was typed. Keys with an underscore are the
 * editor's own and never reach the rule.
 */
export interface VipRuleRow extends VipRuleFilter, VipRuleEffect, VipRuleCaption, StudioEffect {
  readonly id: string;
  /** The widget that the rule belongs to. */
  readonly _sourceWidget: string;
  readonly enabled: boolean;
  readonly triggerType: VipTrigger;
  readonly _collapsed: boolean;
  /** The canvas for which the caption is laid out. */
  readonly _previewRatio?: '9/16' | '4/3';
  readonly _migratedFromLegacyApp?: boolean;
  /** The rule of the effect studio behind a row that can only be switched, moved and removed. */
  readonly _studioRule?: EventRule;
  /** What the row was read from, and how it read then: only what differs from that is written. */
  readonly _originalRule?: EventRule;
  readonly _originalRow?: VipRuleRow;
}

/** Welcomes and level-ups are for everyone or for one handle; gift rules know lists and ranks, too. */
export function isForOneViewer(source: string): boolean {
  return source === 'vip-join-effect' || source === 'vip-level-up';
}
