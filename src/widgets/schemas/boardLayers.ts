/*
 * Describes the settings of five stage layers as data: for each, its fields with keys, labels and
 * defaults, and the groups that arrange them. The keys in the groups must match the keys of the
 * fields. Here each field outside advanced stands in exactly one group, and the advanced ones
 * stand in none. Settings are stored under these keys, so a renamed key no longer finds its stored
 * value and reads as its default.
 */
import { IMAGES, VIDEOS } from '../../media/fileTypes.ts';
import {
  advanced,
  checkbox,
  color,
  datetime,
  image,
  number,
  offering,
  select,
  text,
  widgetLayer,
} from './settingsSchema.ts';

/**
 * Offered for both boards alike. The first colour is also the default of each, so change the two
 * together if the default should stay among the offers.
 */
const BOARD_COLOURS = ['#c81d77', '#e11d48', '#7c3aed', '#0284c7', '#d97706', '#059669'];

/** The frame of the board of likes or of coins, and where the list lies in it. */
function frameFields<const Board extends 'likes' | 'coins'>(board: Board, name: string) {
  // The board's name is the prefix of each key, so 'likes' gives likesPreset and 'coins' gives
  // coinsPreset, and the two boards never share a setting. The const type parameter and the
  // closing "as const" keep the literal keys and the order of the fields in the type, which the
  // spread into the layer relies on. The image field's typeKey must stay equal to the key of the
  // MediaType choice below it. By their labels the insets are percentages of the frame: 23 above
  // and 21 below leave 56 percent of the height for the list, and 15 on either side leaves 70
  // percent of the width.
  return [
    select(`${board}Preset`, `Giao diện bảng ${name}`, '1', [
      ['pill', '✨ Thẻ ngang bóng trong suốt (Như ảnh)'],
      ['basic', 'Giao diện cơ bản'],
      ['1', 'Khung ảnh 1'],
      ['2', 'Khung ảnh 2'],
      ['3', 'Khung ảnh 3'],
      ['4', 'Khung ảnh 4'],
      ['5', 'Khung ảnh 5'],
      ['6', 'Khung ảnh 6'],
      ['7', 'Khung ảnh 7'],
      ['8', 'Khung ảnh 8'],
      ['9', 'Khung ảnh 9'],
      ['10', 'Khung ảnh 10'],
      ['custom', 'Ảnh / video / GIF riêng'],
    ]),
    image(`${board}MediaUrl`, `Khung riêng của bảng ${name}`, {
      kind: 'leaderboard-image',
      accept: `${IMAGES},${VIDEOS}`,
      buttonLabel: '⬆️ Tải khung',
      placeholder: `URL khung ảnh / GIF / video cho BXH ${name}...`,
      typeKey: `${board}MediaType`,
    }),
    ...advanced(
      select(`${board}MediaType`, `Loại khung riêng của bảng ${name}`, 'auto', [
        ['auto', 'Tự nhận dạng'],
        ['image', 'Ảnh / GIF'],
        ['video', 'Video'],
      ]),
      select(`${board}Fit`, `Cách đặt khung của bảng ${name}`, 'fill', [
        ['fill', 'Vừa toàn bộ khung'],
        ['contain', 'Giữ tỷ lệ'],
        ['cover', 'Lấp đầy, cắt tràn'],
      ]),
      number(`${board}InsetTop`, `Lề trên của danh sách ${name} (% khung)`, 23),
      number(`${board}InsetBottom`, `Lề dưới của danh sách ${name} (% khung)`, 21),
      number(`${board}InsetSide`, `Lề hai bên của danh sách ${name} (% khung)`, 15),
    ),
  ] as const;
}

/**
 * There are two separate counts: by their labels, count is for donations and the wheel, topCount
 * for likes and coins. The values offered for topCount, 3, 5 and 10, lie within its bounds of 1 to
 * 10. The groups name likesPreset, coinsMediaUrl and the like, which exist only through
 * frameFields, so a changed suffix there must be changed here too.
 */
export const leaderboardLayer = widgetLayer({
  title: 'Bảng xếp hạng',
  icon: '📊',
  groups: {
    Bảng: ['kind', 'count', 'topCount', 'layout'],
    'BXH Tim': ['likesPreset', 'likesMediaUrl', 'likesBgColor'],
    'BXH Xu': ['coinsPreset', 'coinsMediaUrl', 'coinsBgColor'],
    'Nền kính': ['bgOpacity'],
  },
  settingsFields: [
    select('kind', 'Loại bảng', 'donate', [
      ['donate', 'Top ủng hộ'],
      ['lucky', 'Top may mắn (số lần trúng)'],
      ['tiktok_gift', '🎁 Top quà TikTok (xu theo thời gian thực)'],
      ['tiktok_like', 'Top 10 thả tim'],
      ['tiktok_coins', 'Top 10 nhận xu'],
      ['tiktok_dual', 'Cả hai: Top 10 thả tim + nhận xu'],
    ]),
    number('count', 'Số lượng hiện (Donate / Vòng quay)', 5),
    offering(number('topCount', 'Số lượng Top BXH Tim / Xu (1–10)', 10, 1, 10), 3, 5, 10),
    select('layout', 'Cách xếp hai bảng', 'horizontal', [
      ['horizontal', 'Xếp ngang'],
      ['vertical', 'Xếp dọc'],
    ]),
    offering(color('likesBgColor', 'Màu nền bảng Tim', '#c81d77'), ...BOARD_COLOURS),
    offering(color('coinsBgColor', 'Màu nền bảng Xu', '#c81d77'), ...BOARD_COLOURS),
    number('bgOpacity', 'Độ đậm màu nền bóng kính (20–100%)', 92, 20, 100),
    ...frameFields('likes', 'Tim'),
    ...frameFields('coins', 'Xu'),
    ...advanced(number('borderRadius', 'Bo góc mỗi dòng (px)', 10)),
  ],
});

/**
 * The label gives speed in pixels per second, so at 60 an item needs 10 seconds for 600 pixels,
 * and a larger number is faster. The items have no form field; they appear only as a default, an
 * empty list.
 */
export const giftBarLayer = widgetLayer({
  title: '🎞️ Thanh quà tặng (Gift Bar)',
  icon: '🎞️',
  groups: {
    'Chuyển động': ['direction', 'speed'],
    'Giao diện': ['showIcon', 'fontSize', 'textColor', 'accentColor', 'background', 'bgOpacity'],
  },
  settingsFields: [
    select('direction', 'Hướng trôi', 'horizontal', [
      ['horizontal', '↔️ Trôi ngang (phải → trái)'],
      ['vertical', '↕️ Trôi dọc (dưới → lên)'],
    ]),
    number('speed', 'Tốc độ trôi (px mỗi giây — số lớn = nhanh)', 60),
    checkbox('showIcon', 'Hiện ảnh quà', true),
    number('fontSize', 'Cỡ chữ (px)', 18),
    color('textColor', 'Màu chữ hành động', '#ffffff'),
    color('accentColor', 'Màu tên quà', '#ffd54a'),
    color('background', 'Màu nền', '#000000'),
    number('bgOpacity', 'Độ đậm nền (0–100%)', 45),
    ...advanced(
      number('iconSize', 'Cỡ ảnh quà (px)', 28),
      number('itemGap', 'Khoảng cách giữa các mục (px)', 40),
      text('arrow', 'Ký hiệu giữa quà và hành động', '→'),
      number('borderRadius', 'Bo góc (px)', 12),
      number('padding', 'Khoảng đệm trong (px)', 10),
    ),
  ],
  otherDefaults: { items: [] },
});

/**
 * The words in braces are part of the stored sentences and must not be translated. The gift
 * sentence may use four of them, although its default leaves out {xu}; the follow sentence has
 * only {user}. The duration is in milliseconds, so 5000 means 5 seconds.
 */
export const alertBoxLayer = widgetLayer({
  title: '🔔 Thông báo quà lớn & Follow',
  icon: '🔔',
  groups: {
    'Khi nào báo': ['giftEnabled', 'minDiamond', 'followEnabled', 'durationMs'],
    'Giao diện': ['fontSize', 'textColor', 'accentColor', 'background', 'bgOpacity'],
  },
  settingsFields: [
    checkbox('giftEnabled', 'Báo khi có quà lớn', true),
    number('minDiamond', 'Quà từ bao nhiêu xu thì báo', 100),
    checkbox('followEnabled', 'Báo khi có người theo dõi', true),
    number('durationMs', 'Hiện trong bao lâu (mili giây)', 5000),
    number('fontSize', 'Cỡ chữ (px)', 20),
    color('textColor', 'Màu chữ', '#ffffff'),
    color('accentColor', 'Màu tên người tặng & món quà', '#ffd54a'),
    color('background', 'Màu nền', '#12071c'),
    number('bgOpacity', 'Độ đậm nền (0–100%)', 80),
    ...advanced(
      text(
        'giftTemplate',
        'Câu báo quà — dùng {user} {gift} {count} {xu}',
        '{user} vừa tặng {gift} ×{count}',
      ),
      text('followTemplate', 'Câu báo theo dõi — dùng {user}', '{user} vừa theo dõi kênh ❤️'),
      number('iconSize', 'Cỡ ảnh quà (px)', 56),
      number('borderRadius', 'Bo góc (px)', 14),
    ),
  ],
});

/**
 * Mind the units: windowSec counts seconds and holdMs milliseconds, so the defaults are 12 seconds
 * and 2.5 seconds. By its label, minCount is the size from which a combo shows, so with 2 a single
 * gift stays hidden.
 */
export const giftStreakLayer = widgetLayer({
  title: '🔥 Combo quà liên tiếp (Streak)',
  icon: '🔥',
  groups: {
    'Chuỗi quà': ['windowSec', 'minCount', 'showUser', 'holdMs'],
    'Giao diện': ['fontSize', 'textColor', 'accentColor', 'background', 'bgOpacity'],
  },
  settingsFields: [
    number('windowSec', 'Ngắt chuỗi nếu ngưng tặng quá (giây)', 12),
    number('minCount', 'Hiện khi combo đạt (số quà)', 2),
    checkbox('showUser', 'Hiện tên người tặng', true),
    number('holdMs', 'Giữ trên màn hình sau khi hết chuỗi (mili giây)', 2500),
    number('fontSize', 'Cỡ chữ (px)', 22),
    color('textColor', 'Màu chữ', '#ffffff'),
    color('accentColor', 'Màu số combo', '#ff8a3d'),
    color('background', 'Màu nền', '#1a0b05'),
    number('bgOpacity', 'Độ đậm nền (0–100%)', 70),
    ...advanced(
      number('iconSize', 'Cỡ ảnh quà (px)', 44),
      number('borderRadius', 'Bo góc (px)', 14),
    ),
  ],
});

/**
 * The moment to count to is given no default here, unlike the other fields. The background colour
 * carries its own opacity, .08, which is why no bgOpacity stands beside it. The keys color and
 * bgColor differ from textColor and background of the neighbouring layers; making them alike would
 * cut off stored values. The field called title is the text on the stage, apart from the layer's
 * own title above.
 */
export const countdownLayer = widgetLayer({
  title: 'Đếm ngược',
  icon: '⏳',
  groups: {
    'Đếm ngược': ['title', 'targetDate', 'expiredText', 'hideZeroDays'],
    'Giao diện': ['fontSize', 'color', 'bgColor'],
  },
  settingsFields: [
    text('title', 'Tiêu đề', 'Sắp diễn ra'),
    datetime('targetDate', 'Thời điểm đếm tới'),
    text('expiredText', 'Chữ khi đã tới giờ', 'Đã bắt đầu!'),
    checkbox('hideZeroDays', 'Ẩn số ngày khi còn dưới 1 ngày', false),
    number('fontSize', 'Cỡ chữ đồng hồ (px)', 22),
    color('color', 'Màu chữ', '#ffffff'),
    color('bgColor', 'Màu nền', 'rgba(255,255,255,.08)'),
    ...advanced(number('titleSize', 'Cỡ chữ tiêu đề (px)', 13)),
  ],
});
