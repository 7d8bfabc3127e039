/** What the form of a VIP rule offers. */
import type { Option } from '../../../interface/ui/kit/index.ts';
import type { VipSource } from './vipEditor.ts';

/**
 * Pairs of the value that a rule holds as its triggerType and the label for it. An empty list
 * means that the widget has no trigger to choose.
 */
export const TRIGGERS: Readonly<Record<VipSource, readonly Option[]>> = {
  'vip-gift-video': [
    ['gift', '🎁 Tặng quà TikTok'],
    ['like', '❤️ Thả tim tích luỹ'],
    ['join', '🚪 Vào phòng Live'],
  ],
  'vip-join-effect': [],
  'vip-level-up': [
    ['gifter_level_up', '💎 Lên LV (Cấp Tài Khoản)'],
    ['team_level_up', '🛡️ Lên Cấp Đội (Fan Club)'],
  ],
};

const EVERYONE = ['any', '🌐 Mọi người'] as const;
/**
 * The value 'username' is what the row summaries and the level-up test compare userType with, so
 * it can't be renamed here alone.
 */
const ONE_VIEWER = [EVERYONE, ['username', '👤 Đúng 1 @username']] as const;

export const AUDIENCES: Readonly<Record<VipSource, readonly Option[]>> = {
  'vip-gift-video': [
    EVERYONE,
    ['userIdOrName', '👤 @username cụ thể'],
    ['vipList', '📋 Danh sách VIP (cách dấu phẩy)'],
    ['top1', '🥇 Top 1 Donate'],
    ['top3', '🏆 Top 3 Donate'],
    ['top10', '🎖️ Top 10 Donate'],
  ],
  'vip-join-effect': ONE_VIEWER,
  'vip-level-up': ONE_VIEWER,
};

export const ACTIONS: readonly Option[] = [
  ['play_video', '🎬 Phát Video (MP4/WebM)'],
  ['play_gif', '🖼️ Phát GIF / Ảnh'],
  ['play_mp3', '🔊 Phát Âm thanh MP3'],
  ['avatar_burst', '💥 Nổ Avatar + Quà'],
  ['popup', '💬 Hiện Popup Chữ'],
  ['ai_voice', '🗣️ Giọng AI Đọc'],
  ['firework', '🎆 Pháo Hoa'],
  ['confetti', '🎉 Pháo Giấy'],
  ['camera_shake', '📳 Rung Màn Hình'],
];

/** They come from other editors: a rule keeps them, and no new one gets them here. */
const OTHER_ACTIONS: readonly Option[] = [
  ['glow', '✨ Phát Sáng'],
  ['particle', '🫧 Hiệu Ứng Hạt'],
  ['studio_frame', '✨ Hiệu Ứng AI Studio'],
];

export const PRIORITIES: readonly Option[] = [
  ['queue', '⏳ Xếp hàng chờ'],
  ['interrupt', '⚡ Ngắt phát ngay'],
];

const SLIDES: readonly Option[] = [
  ['left', '⬅️ Trượt từ trái'],
  ['right', '➡️ Trượt từ phải'],
  ['top', '⬇️ Trượt từ trên'],
  ['bottom', '⬆️ Trượt từ dưới'],
];
const TURNS: readonly Option[] = [
  ['spin', '🌀 Xoay vòng'],
  ['fade', '✨ Mờ dần'],
];

/**
 * Slides and turns are kept apart so that the level-up list can put its zoom between them.
 */
export const MOTIONS: Readonly<Record<VipSource, readonly Option[]>> = {
  'vip-gift-video': [],
  'vip-join-effect': [...SLIDES, ...TURNS],
  'vip-level-up': [...SLIDES, ['zoom', '🔍 Phóng to (Zoom)'], ...TURNS],
};

export const POSITIONS: readonly Option[] = [
  ['center', '🎯 Theo toạ độ X/Y'],
  ['fullscreen', '🖥️ Toàn màn hình'],
];

export const TEMPLATES: readonly Option[] = [
  ...Array.from({ length: 10 }, (_, index): Option => {
    // Index 0 gives "01" and index 9 gives "10". The leading zero is part of the value, so a rule
    // that holds "1" would match no template.
    const number = String(index + 1).padStart(2, '0');
    return [number, `Mẫu ${number}`];
  }),
  ['custom', 'Tự tải (Custom)'],
];

/** The choice in a few words, without its icon and what stands in brackets. */
export function nameOf(choices: readonly Option[], value: string): string {
  // The actions of other editors are searched behind whatever list is given, so "glow" gets a name
  // though no form offers it. A value found nowhere becomes its own label through the empty array
  // and the default.
  const [, label = value] = [...choices, ...OTHER_ACTIONS].find(([own]) => own === value) ?? [];
  // Cuts everything before the first letter and a bracket at the end: "🎬 Phát Video (MP4/WebM)"
  // becomes "Phát Video". The g flag is needed for both cuts to happen, the u flag for \P{L}. An
  // unknown value passes through here too, so one without any letter comes out empty.
  return label.replace(/^\P{L}+| \(.*\)$/gu, '');
}
