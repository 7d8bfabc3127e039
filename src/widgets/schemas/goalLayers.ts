/*
 * Builds two goal widgets, one fixed to donations and one whose kind can be chosen, from shared
 * constants. Both spread the same board fields and groups and list the same goal keys, but declare
 * the goal fields themselves because their defaults differ. A change to a shared constant thus
 * reaches both widgets, while a change inside a layer stays there. The constants must stand above
 * the layers, since they are read as soon as the module loads.
 */
import { FONT_OPTIONS } from './fontOptions.ts';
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
 * The as const keeps each row a pair of literal strings; without it TypeScript would widen the
 * rows to string arrays, which no longer fit a pair type. Both layers use this list but start at
 * different entries, 'day' and 'all'.
 */
const PERIODS = [
  ['all', 'Toàn bộ lịch sử'],
  ['day', 'Hôm nay'],
  ['week', 'Tuần này'],
  ['month', 'Tháng này'],
] as const;

/**
 * 'auto' counts completed donations. 'manual' relies on the current and donationCount fields,
 * which sit among the advanced board fields.
 */
const COUNTING = [
  ['manual', 'Nhập tay'],
  ['auto', 'Tự động (Donate đã hoàn tất)'],
] as const;

/** How the board, its image, its bar and its texts look: the same for both goals. */
const BOARD_FIELDS = [
  image('backgroundImage', 'Ảnh nền (nằm sau chữ và thanh)'),
  select('backgroundFit', 'Cách đặt ảnh nền', 'fill', [
    ['fill', 'Kéo giãn theo rộng / cao'],
    ['contain', 'Giữ đủ ảnh'],
    ['cover', 'Phủ kín (có thể cắt)'],
  ]),
  select('backgroundSizeUnit', 'Đơn vị cỡ ảnh', 'percent', [
    ['percent', '% khung mục tiêu'],
    ['px', 'Pixel (px)'],
  ]),
  number('backgroundWidth', 'Chiều rộng ảnh (% khung)', 100),
  number('backgroundHeight', 'Chiều cao ảnh (% khung)', 100),
  checkbox('backgroundFrameOnly', 'Chỉ dùng khung ảnh (ẩn nền và viền mặc định)', false),
  checkbox('backgroundOverflow', 'Cho ảnh và thanh vượt ra ngoài khung mục tiêu', false),
  select('barDirection', 'Hướng thanh', 'horizontal', [
    ['horizontal', 'Ngang (trái sang phải)'],
    ['vertical', 'Dọc (dưới lên trên)'],
  ]),
  number('barWidth', 'Chiều rộng thanh (px)', 432),
  number('barHeight', 'Chiều cao thanh (px)', 18),
  select('titleFontFamily', 'Phông tiêu đề', 'sans-serif', FONT_OPTIONS),
  number('titleFontSize', 'Cỡ chữ tiêu đề (px)', 24),
  color('titleColor', 'Màu tiêu đề', '#c9577f'),
  select('footerFontFamily', 'Phông dòng chữ dưới', 'sans-serif', FONT_OPTIONS),
  number('footerFontSize', 'Cỡ chữ dòng dưới (px)', 16),
  color('footerColor', 'Màu dòng chữ dưới', '#b86785'),
  select('valuesFontFamily', 'Phông số tiền / lượt / %', 'sans-serif', FONT_OPTIONS),
  number('valuesFontSize', 'Cỡ chữ số liệu (px)', 18),
  color('textColor', 'Màu số liệu', '#b86785'),
  color('trackColor', 'Màu nền thanh', '#fce1ea'),
  ...advanced(
    color('cardColor', 'Màu nền khung (dưới ảnh)', '#fff8fb'),
    color('borderColor', 'Màu viền khung', '#e7aec1'),
    number('cardRadius', 'Bo góc khung (px)', 24),
    number('cardPadding', 'Khoảng đệm trong khung (px)', 24),
    number('donationCount', 'Số lượt — chỉ dùng khi Nhập tay', 0),
    number('current', "Số hiện tại — dùng khi 'Nhập tay'", 0),
  ),
] as const;

/**
 * Keys only: each layer has to declare a field for all eight itself. A key added here therefore
 * needs a field in both layers.
 */
const GOAL_KEYS = [
  'title',
  'footerText',
  'layout',
  'period',
  'target',
  'mode',
  'showCount',
  'showPercent',
] as const;

/**
 * barColor is listed here although the shared board fields do not define it. Each layer supplies
 * its own, because the default colours differ.
 */
const BOARD_GROUPS = {
  'Thanh tiến độ': ['barColor', 'trackColor', 'barDirection', 'barWidth', 'barHeight'],
  'Ảnh nền': [
    'backgroundImage',
    'backgroundFit',
    'backgroundSizeUnit',
    'backgroundWidth',
    'backgroundHeight',
    'backgroundFrameOnly',
    'backgroundOverflow',
  ],
  Chữ: [
    'titleFontFamily',
    'titleFontSize',
    'titleColor',
    'footerFontFamily',
    'footerFontSize',
    'footerColor',
    'valuesFontFamily',
    'valuesFontSize',
    'textColor',
  ],
} as const;

/** The free text lines of a board as it comes; x, y and width are in percent of it. */
const STANDARD_LINES = [
  {
    text: 'Mục tiêu Donate',
    x: 27,
    y: 22,
    width: 46,
    fontSize: 24,
    color: '#c9577f',
    bold: true,
    align: 'left',
  },
  { text: '{count} lượt', x: 83, y: 22, width: 26, fontSize: 18, color: '#b86785', align: 'right' },
  { text: '{amount}', x: 18, y: 44, width: 26, fontSize: 18, color: '#b86785', align: 'left' },
  { text: '{percent}%', x: 50, y: 44, width: 26, fontSize: 18, color: '#b86785' },
  { text: '{target}', x: 82, y: 44, width: 26, fontSize: 18, color: '#b86785', align: 'right' },
  { text: 'kpi', x: 50, y: 83, width: 90, fontSize: 16, color: '#b86785', align: 'left' },
];

/**
 * The kind is fixed to 'donate' through otherDefaults, so no field offers it, and height is
 * likewise a plain default of 18. Only this layer hands over the standard text lines, whose
 * {count}, {amount}, {percent} and {target} marks go with donateTextTemplates. It starts in
 * automatic mode with a daily target of 300000.
 */
export const donateGoalLayer = widgetLayer({
  title: 'Mục Tiêu Donate',
  icon: '🎯',
  groups: {
    'Mục tiêu': GOAL_KEYS,
    ...BOARD_GROUPS,
  },
  settingsFields: [
    select('layout', 'Kiểu hiển thị', 'card', [
      ['card', 'Bảng mục tiêu Donate đầy đủ (tiêu đề, số lượt, %, lời nhắn)'],
      ['legacy', 'Thanh tiến độ gọn'],
    ]),
    text('title', 'Tiêu đề', 'Mục tiêu Donate'),
    text('footerText', 'Dòng chữ dưới', 'kpi'),
    select('period', 'Chu kỳ Donate · giờ Việt Nam, tuần từ thứ Hai', 'day', PERIODS),
    number('target', 'Mục tiêu (số hoặc số tiền)', 300000),
    color('barColor', 'Màu thanh', '#df7d9f'),
    select('mode', 'Cách tính số hiện tại', 'auto', COUNTING),
    checkbox('showCount', 'Hiện số lượt donate', true),
    checkbox('showPercent', 'Hiện phần trăm', true),
    ...BOARD_FIELDS,
  ],
  otherDefaults: {
    kind: 'donate',
    height: 18,
    donateTextTemplates: true,
    extraLines: STANDARD_LINES,
  },
});

/**
 * Here kind is a real field, so it is put in front of the shared goal keys, and height can be
 * edited under advanced with 20 as its default. Counting starts as manual: a current value of 250
 * against the default target of 1000 would be 25 percent.
 */
export const goalLayer = widgetLayer({
  title: 'Goal (Mục tiêu)',
  icon: '🎯',
  groups: {
    'Mục tiêu': ['kind', ...GOAL_KEYS],
    ...BOARD_GROUPS,
  },
  settingsFields: [
    select('layout', 'Kiểu hiển thị', 'legacy', [
      ['legacy', 'Thanh mục tiêu cũ'],
      ['card', 'Bảng mục tiêu Donate (tiêu đề, số lượt, %, lời nhắn)'],
    ]),
    select('kind', 'Loại mục tiêu', 'custom', [
      ['custom', 'Tuỳ ý (PC/Camera/Từ thiện/Du lịch...)'],
      ['follower', 'Follower'],
      ['sub', 'Subscriber'],
      ['donate', 'Donate'],
      ['monthly', 'Theo tháng'],
      ['daily', 'Theo ngày'],
      ['tiktok_gift', '🎁 TikTok Gift (kim cương realtime)'],
    ]),
    text('title', 'Tiêu đề', 'Mục tiêu Follower'),
    text('footerText', 'Dòng chữ dưới', 'kpi'),
    select('period', 'Chu kỳ Donate · giờ Việt Nam, tuần từ thứ Hai', 'all', PERIODS),
    number('target', 'Mục tiêu (số hoặc số tiền)', 1000),
    color('barColor', 'Màu thanh', '#ff4d99'),
    select('mode', 'Cách tính số hiện tại', 'manual', COUNTING),
    checkbox('showCount', 'Hiện số lượt donate', true),
    checkbox('showPercent', 'Hiện phần trăm', true),
    ...BOARD_FIELDS,
    ...advanced(number('height', 'Độ dày thanh (px)', 20)),
  ],
});
