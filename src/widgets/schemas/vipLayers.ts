/*
 * Describes the settings of five overlay layers as plain data: a title, an icon, the form fields
 * with their defaults, and the groups that sort those fields under headings. Each description goes
 * through widgetLayer once, when the module loads, and is then shared by whoever imports it.
 * Groups name fields by key, so a key has to be spelled the same in both places. Fields wrapped in
 * advanced are in no group here, while the others each belong to one. Values that the form does
 * not offer go into otherDefaults.
 */
import { VIDEOS } from '../../media/fileTypes.ts';
import {
  advanced,
  checkbox,
  color,
  image,
  number,
  select,
  text,
  widgetLayer,
} from './settingsSchema.ts';

/**
 * The four fields are the whole form; look, timing and rank limit sit in otherDefaults, because no
 * field here edits them. A key moved from there into settingsFields should leave otherDefaults, so
 * that its default is written in one place only. The group lists topAvatarsEnabled second although
 * its field comes last, so the two orders are independent and neither can be read off the other.
 */
export const viewerRankLayer = widgetLayer({
  title: 'Bảng Top 1–10 & Hiệu Ứng Bình Luận Top',
  icon: '👑',
  groups: {
    'Top 1–10': ['headerTitle', 'topAvatarsEnabled', 'commentsEnabled', 'entranceEnabled'],
  },
  settingsFields: [
    text('headerTitle', 'Tiêu đề bảng', '👑 BẢNG PHONG THẦN TOP 1–10'),
    checkbox('commentsEnabled', 'Gắn khung vinh danh khi Top 1–10 bình luận trên Overlay', true),
    checkbox('entranceEnabled', 'Hiện hiệu ứng chào mừng khi Top 1–10 vào phòng', true),
    checkbox('topAvatarsEnabled', 'Hiện hàng huy hiệu Avatar Top 1–10', true),
  ],
  otherDefaults: {
    showCoins: true,
    showAvatar: true,
    badgeStyle: 'crown',
    maxRank: 10,
    commentDurationSec: 8,
    fontSize: 16,
    theme: 'royal-gold',
    backgroundColor: '#0f172a',
    borderColor: '#ffd54a',
    textColor: '#ffffff',
    goldColor: '#ffd700',
    silverColor: '#e2e8f0',
    bronzeColor: '#f59e0b',
    opacity: 88,
    borderRadius: 16,
  },
});

/**
 * The numbers after a label are the default, the lowest and the highest value: defaultDurationSec
 * starts at 6 and runs from 2 to 30 seconds. The default captionTemplate puts
 * {lv}{lvdoi}{hove}{mod} side by side with no space between them, so spacing between those parts
 * has to come from the values filled in, and only {name} has a space of its own in front. The
 * label lists the same five placeholders and must change together with them.
 */
export const vipJoinEffectLayer = widgetLayer({
  title: 'Hiệu Ứng Vào Phòng VIP',
  icon: '✨',
  groups: {
    'Lời chào': ['enabled', 'captionTemplate', 'showAvatar', 'showBadges'],
    'Phát hiệu ứng': ['animationStyle', 'defaultDurationSec', 'soundVolume'],
    'Giao diện': [
      'fontSize',
      'textColor',
      'accentColor',
      'background',
      'bgOpacity',
      'borderRadius',
    ],
    'Tách nền': ['chromaKeyEnabled'],
  },
  settingsFields: [
    checkbox('enabled', 'Bật hiệu ứng chào khách VIP', true),
    text(
      'captionTemplate',
      'Mẫu câu chào ({name}, {lv}, {lvdoi}, {hove}, {mod})',
      '{lv}{lvdoi}{hove}{mod} {name} Đã Vào Phòng',
    ),
    select('animationStyle', 'Kiểu xuất hiện', 'slide', [
      ['slide', '➡️ Trượt ngang vào'],
      ['zoom', '🔍 Phóng to rực rỡ'],
      ['fade', '✨ Hiện mờ dần'],
    ]),
    number('defaultDurationSec', 'Thời gian hiển thị mặc định (giây)', 6, 2, 30),
    number('soundVolume', 'Âm lượng (0–100%)', 85, 0, 100),
    checkbox('showAvatar', 'Hiện ảnh đại diện', true),
    checkbox('showBadges', 'Hiện huy hiệu Cấp độ / Đội / Hộ vệ / Mod', true),
    number('fontSize', 'Cỡ chữ (px)', 20, 12, 40),
    color('textColor', 'Màu chữ', '#ffffff'),
    color('accentColor', 'Màu tên khách VIP', '#ffd54a'),
    color('background', 'Màu nền', '#12071c'),
    number('bgOpacity', 'Độ đậm nền (0–100%)', 82, 0, 100),
    number('borderRadius', 'Bo góc (px)', 16, 0, 40),
    checkbox('chromaKeyEnabled', 'Tự động tách nền xanh lá (Chroma Key) cho Video VIP', false),
  ],
});

/**
 * Here defaultDurationSec may go down to 0, since 0 means playing the video to its end; a higher
 * minimum, such as the 2 of vipJoinEffectLayer, would take that choice away. For positionMode the
 * stored word 'fit' stands for contain, which is no CSS object-fit keyword under that name, while
 * 'cover' and 'fill' are. The two chroma fine-tuning numbers and allowOverlap are advanced and so
 * appear in no group.
 */
export const vipGiftVideoLayer = widgetLayer({
  title: '🎬 VIP Gift Video',
  icon: '🎬',
  groups: {
    'Video & hàng chờ': ['soundVolume', 'defaultDurationSec', 'positionMode', 'queueMax'],
    'Chữ vinh danh': [
      'showCaption',
      'captionTemplate',
      'captionFontSize',
      'captionColor',
      'captionAccentColor',
    ],
    'Tách nền': ['chromaKeyEnabled'],
  },
  settingsFields: [
    number('soundVolume', 'Âm lượng video (0–100%)', 90, 0, 100),
    number('defaultDurationSec', 'Thời lượng phát mặc định (giây, 0 = phát hết video)', 8, 0, 60),
    select('positionMode', 'Cách đặt video trong khung', 'fit', [
      ['fit', 'Giữ nguyên tỷ lệ (Contain)'],
      ['cover', 'Phủ kín khung (Cover)'],
      ['fill', 'Kéo giãn vừa khít (Fill)'],
    ]),
    checkbox('showCaption', 'Hiện dòng vinh danh người tặng', true),
    text(
      'captionTemplate',
      'Mẫu chữ vinh danh ({name}, {gift}, {combo}, {xu})',
      '{name} đã tặng {combo} {gift}',
    ),
    number('captionFontSize', 'Cỡ chữ vinh danh (px)', 22, 12, 48),
    color('captionColor', 'Màu chữ vinh danh', '#ffffff'),
    color('captionAccentColor', 'Màu tên người tặng & món quà', '#ffd54a'),
    number('queueMax', 'Số lượng video tối đa xếp hàng chờ', 15, 1, 50),
    checkbox('chromaKeyEnabled', 'Tách nền xanh lá (Chroma Key)', false),
    ...advanced(
      number('chromaSimilarity', 'Độ nhạy tách nền (1–100)', 40, 1, 100),
      number('chromaSmoothness', 'Độ mịn viền tách nền (1–50)', 12, 1, 50),
      checkbox('allowOverlap', 'Cho phép phát chồng nhiều video cùng lúc', false),
    ),
  ],
});

/**
 * The tier and message fields are fallbacks: by their labels they count only when a rule brings
 * none of its own. durationMs is in milliseconds, so 6000 is six seconds, unlike the duration
 * fields of the other layers here, which count in seconds. The web widget 'vip-entrance' takes
 * over these fields and defaults unchanged, so an edit here shows up in that form too.
 */
export const vipEntranceLayer = widgetLayer({
  title: '👑 VIP Entrance',
  icon: '👑',
  groups: {
    'Lời chào': ['defaultMessage', 'defaultTier', 'animationStyle'],
    'Hiệu ứng': ['videoEnabled', 'audioEnabled', 'particleEnabled', 'aiVoiceEnabled'],
  },
  settingsFields: [
    select('defaultTier', 'Tier mặc định (nếu rule không tự chỉ định)', 'gold', [
      ['gold', '👑 VÀNG'],
      ['diamond', '💎 KIM CƯƠNG'],
      ['purple', '🔮 TÍM'],
      ['red', '🔥 ĐỎ'],
    ]),
    select('animationStyle', 'Kiểu xuất hiện', 'slide', [
      ['slide', 'Trượt vào'],
      ['zoom', 'Phóng to'],
      ['fade', 'Mờ dần'],
    ]),
    text(
      'defaultMessage',
      'Thông điệp mặc định (khi rule không tự đặt text)',
      'vừa vào phòng VIP!',
    ),
    checkbox('videoEnabled', 'Phát Video (hiệu ứng VIP Profile có gắn video)', true),
    checkbox('audioEnabled', 'Phát âm thanh MP3', true),
    checkbox('particleEnabled', 'Phát hiệu ứng Particle', true),
    checkbox('aiVoiceEnabled', 'Phát giọng đọc AI', true),
    ...advanced(
      number('durationMs', 'Thời gian hiện banner (ms)', 6000),
      checkbox('showTier', 'Hiện nhãn Tier', true),
    ),
  ],
});

/** The desk sees a level rise in any event of a viewer; TikTok announces only some. */
const LEVEL_SOURCES = [
  ['both', 'Cả thông báo TikTok & khi tăng cấp lúc tương tác (Khuyên dùng)'],
  ['tiktok_only', 'Chỉ khi TikTok bắn thông báo lên cấp trực tiếp'],
] as const;

/** A banner of the streamer's own. */
function levelUpMedia<const Kind extends 'gifter' | 'team'>(kind: Kind, name: string) {
  // Both keys are built from kind: 'gifter' gives gifterMediaUrl for the address and
  // gifterChromaKeyMode for the background removal mode, and 'team' gives the same pair with its
  // own prefix. vipLevelUpLayer spells these names out in its groups and otherDefaults, so a
  // changed suffix has to be changed there as well. The name argument goes only into the label and
  // the placeholder.
  return image(`${kind}MediaUrl`, `Ảnh / GIF / Video riêng cho ${name} (hỗ trợ xoá phông)`, {
    kind: 'vip-gift-video',
    accept: `image/*,${VIDEOS}`,
    buttonLabel: '⬆️ Tải Ảnh/Video',
    placeholder: `URL Ảnh / GIF / Video MP4-WebM cho ${name} (tuỳ chọn)...`,
    modeKey: `${kind}ChromaKeyMode`,
  });
}

/**
 * Account level and team level have parallel settings, told apart by the prefixes gifter and team.
 * Preset ids are strings, so '01' must keep its zero, and the same id means a different frame in
 * each list. The 'custom' choice goes with the media field of the same prefix. Both chroma modes
 * start as 'none' in otherDefaults, having no field of their own; the media fields point to them
 * through modeKey. Despite its key, vipJoinHoldSeconds is the time the level-up banner stays.
 */
export const vipLevelUpLayer = widgetLayer({
  title: '28. 🎖️ Chúc Mừng Lên Cấp (LV & Cấp Đội)',
  icon: '🎖️',
  groups: {
    'Mẫu khung': [
      'gifterEnabled',
      'gifterPreset',
      'gifterMediaUrl',
      'teamEnabled',
      'teamPreset',
      'teamMediaUrl',
      'vipJoinHoldSeconds',
    ],
    'Tên người xem': ['captionFont', 'captionFontSize', 'captionNameColor'],
  },
  settingsFields: [
    checkbox('gifterEnabled', 'Chúc mừng lên LV (cấp tài khoản)', true),
    checkbox('teamEnabled', 'Chúc mừng lên Cấp Đội (Fan Club)', true),
    select('gifterPreset', 'Mẫu khung lên LV', '01', [
      ['01', 'Mẫu LV 01 — Xanh Cyan Kim Cương'],
      ['02', 'Mẫu LV 02 — Bạc Băng Giá'],
      ['03', 'Mẫu LV 03 — Lục Bảo Ngọc Bích'],
      ['04', 'Mẫu LV 04 — Vàng Ánh Kim'],
      ['05', 'Mẫu LV 05 — Hổ Phách Rực Lửa'],
      ['06', 'Mẫu LV 06 — Cam Dung Nham'],
      ['07', 'Mẫu LV 07 — Đỏ Hồng Ngọc'],
      ['08', 'Mẫu LV 08 — Hồng Ánh Sao'],
      ['09', 'Mẫu LV 09 — Tím Huyền Vũ'],
      ['10', 'Mẫu LV 10 — Tím Đế Vương'],
      ['custom', 'Tự tải Ảnh/Video riêng (Xoá phông)'],
    ]),
    select('teamPreset', 'Mẫu khung lên Cấp Đội', '01', [
      ['01', 'Mẫu Đội 01 — Lam Ngọc'],
      ['02', 'Mẫu Đội 02 — Băng Tuyết'],
      ['03', 'Mẫu Đội 03 — Lục Bảo'],
      ['04', 'Mẫu Đội 04 — Vàng Hoàng Kim'],
      ['05', 'Mẫu Đội 05 — Cam Rực Lửa'],
      ['06', 'Mẫu Đội 06 — Phượng Hoàng Lửa'],
      ['07', 'Mẫu Đội 07 — Huyết Long'],
      ['08', 'Mẫu Đội 08 — Hồng Ngọc'],
      ['09', 'Mẫu Đội 09 — Tím Tinh Vân'],
      ['10', 'Mẫu Đội 10 — Tím Đế Vương'],
      ['custom', 'Tự tải Ảnh/Video riêng (Xoá phông)'],
    ]),
    levelUpMedia('gifter', 'Lên LV'),
    levelUpMedia('team', 'Cấp Đội'),
    select('captionFont', 'Phông chữ tên người xem', "'Montserrat', sans-serif", [
      ["'Montserrat', sans-serif", 'Montserrat (Đậm hiện đại)'],
      ["'Be Vietnam Pro', sans-serif", 'Be Vietnam Pro (Chuẩn tiếng Việt)'],
      ["'Oswald', sans-serif", 'Oswald (Cao thể thao)'],
      ["'Playfair Display', serif", 'Playfair Display (Sang trọng)'],
      ["'Nunito', sans-serif", 'Nunito (Bo tròn mềm mại)'],
    ]),
    number('captionFontSize', 'Cỡ chữ tên người xem (px)', 32),
    color('captionNameColor', 'Màu chữ tên người xem', '#ffffff'),
    number('vipJoinHoldSeconds', 'Thời gian hiện bảng chúc mừng (giây)', 5),
    ...advanced(
      number('levelUpCooldownSeconds', 'Chống lặp cùng 1 người (giây)', 15),
      select('gifterSourceMode', 'Khi nào chúc mừng lên LV', 'both', LEVEL_SOURCES),
      select('teamSourceMode', 'Khi nào chúc mừng lên Cấp Đội', 'both', LEVEL_SOURCES),
    ),
  ],
  otherDefaults: {
    gifterChromaKeyMode: 'none',
    teamChromaKeyMode: 'none',
    captionFontWeight: 800,
    vipJoinMotion: 'zoom',
    captionFrameSize: 920,
  },
});
