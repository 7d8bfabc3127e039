/*
 * Builds one table, from widget id to definition, of the overlay widgets: title, icon, category,
 * form fields, default values and presets. Widgets with a form of their own go through widget,
 * which works the defaults out from the fields. Widgets that are also stage layers mostly go
 * through ofLayer, which takes over the layer's schema and lets pick or withMenus shorten or
 * adjust its form. All of this runs once, while the module loads. The helper functions can stand
 * below their use because function declarations are hoisted, but the constants must stand above
 * the lists that read them.
 */
import type { Fields } from '../../lib/read.ts';
import {
  alertBoxLayer,
  countdownLayer,
  giftBarLayer,
  giftStreakLayer,
  leaderboardLayer,
} from './boardLayers.ts';
import { commentBubbleLayer, commentWallLayer, pollLayer, raffleLayer } from './chatLayers.ts';
import { TIME_GAME_FONT_OPTIONS } from './fontOptions.ts';
import {
  bossBattleLayer,
  giftJarLayer,
  moneyTreeLayer,
  petLayer,
  rocketLayer,
} from './giftLayers.ts';
import { donateGoalLayer, goalLayer } from './goalLayers.ts';
import {
  advanced,
  checkbox,
  color,
  defaultsOf,
  type LayerSchema,
  number,
  type SelectOption,
  type SettingsField,
  select,
  text,
  textarea,
  type WidgetPreset,
} from './settingsSchema.ts';
import { timeGameLayer } from './timeGameLayer.ts';
import { vipEntranceLayer } from './vipLayers.ts';

/**
 * A closed set, so a misspelt category fails to compile instead of making a new one. Widgets in
 * LAYER_WIDGETS use just 'content' and 'donate'; the other three occur only in OWN_WIDGETS.
 */
type WebWidgetCategory = 'content' | 'donate' | 'media' | 'social' | 'profile';

/** What the service itself says of one of its overlay widgets. */
export interface WebWidgetDefinition extends LayerSchema {
  /**
   * Becomes the key in WEB_WIDGET_FIELDS, so it must be unique across both lists together and not
   * just within one.
   */
  readonly id: string;
  /**
   * Given by hand for each widget, also for those made from a layer, because ofLayer takes no
   * category from the schema.
   */
  readonly category: WebWidgetCategory;
  /**
   * Ready-made sets of values for the form. The list is empty rather than absent when a widget has
   * none, so readers can loop over it without a check. Only gift-jar and goal fill it.
   */
  readonly presets: readonly WidgetPreset[];
}

/**
 * Shared by avatar, custom-text and hero-text, which all start at 'center'. The first item of a
 * pair is the stored value and the second the label, so a label may be reworded freely, while a
 * changed value no longer matches settings already saved. Thanks to as const the pairs stay fixed
 * tuples of literals instead of widening to arrays of strings.
 */
const ALIGNMENTS = [
  ['left', 'Trái'],
  ['center', 'Giữa'],
  ['right', 'Phải'],
] as const;

/**
 * Takes the place of the layer's own choices in the three font menus of the goal widget, by way of
 * withMenus. The stored values are whole CSS font-family lists, so 'Georgia,serif' can be used as
 * it stands and falls back to a serif font where Georgia is not installed.
 */
const GOAL_FONTS: readonly SelectOption[] = [
  ['sans-serif', 'Mặc định'],
  ['Arial,sans-serif', 'Arial'],
  ['Georgia,serif', 'Georgia'],
];

/**
 * Stands second in the gift-jar form, right after jarStyle and before the layer's fields from
 * index 5 onwards. That slice counts positions, not keys: a field added among the first five of
 * giftJarLayer pushes another one into this form, and a removed one drops the first field that
 * should stay. The constant has to be declared above LAYER_WIDGETS, which reads it while loading;
 * a const read before its declaration has run throws a ReferenceError.
 */
const JAR_VARIANT = select('jarVariant', 'Biến thể màu của hũ', '', [
  ['', '🏺 Nguyên bản'],
  ['sakura', '🌸 Hoa anh đào'],
  ['jade', '🍃 Ngọc bích'],
  ['galaxy', '🌌 Ngân hà'],
  ['sunset', '🌅 Hoàng hôn'],
  ['ice', '❄️ Pha lê băng'],
]);

/** Widgets that only the service knows, and what it alone offers for two donate effects. */
const OWN_WIDGETS: readonly WebWidgetDefinition[] = [
  widget('action-card', 'donate', 'Thẻ hành động', '🎬', [
    select('actionType', 'Khi bấm vào thẻ', 'donate', [
      ['donate', 'Mở popup Donate'],
      ['slot', 'Mở popup Âm Thầm Banking'],
    ]),
    text('icon', 'Biểu tượng (emoji)', '💝'),
    text('label', 'Chữ chính', 'Donate'),
    text('sublabel', 'Chữ phụ', 'Đọc trên Live'),
    color('bgColor', 'Màu nền', '#ff4d99'),
    color('textColor', 'Màu chữ', '#ffffff'),
    number('borderRadius', 'Bo góc (px)', 20),
  ]),
  widget('announcement', 'content', 'Announcement', '📢', [
    text('icon', 'Biểu tượng (emoji)', '📢'),
    textarea('text', 'Nội dung thông báo', '🔴 Đang LIVE lúc 20:00 mỗi tối!'),
    color('bgColor', 'Màu nền', '#ffd166'),
    color('textColor', 'Màu chữ', '#1a0020'),
    number('borderRadius', 'Bo góc (px)', 12),
  ]),
  widget('avatar', 'profile', 'Avatar', '🧑', [
    number('borderRadius', 'Bo góc (%)', 50),
    number('borderWidth', 'Độ dày viền (px)', 3),
    color('borderColor', 'Màu viền', '#ff4d99'),
    select('align', 'Canh lề', 'center', ALIGNMENTS),
    checkbox('showBadge', 'Hiện huy hiệu trạng thái', false),
    text('badgeText', 'Chữ trên huy hiệu', 'Đang hoạt động'),
  ]),
  widget('camera-frame', 'media', 'Camera Frame', '🎥', [
    color('borderColor', 'Màu viền', '#ff4d99'),
    number('borderWidth', 'Độ dày viền (px)', 6),
    number('borderRadius', 'Bo góc (px)', 16),
    text('label', 'Nhãn (để trống = không hiện)', ''),
    color('labelBg', 'Màu nền nhãn', '#ff4d99'),
  ]),
  widget('clock', 'content', 'Clock', '🕐', [
    select('format', 'Định dạng giờ', '24h', [
      ['24h', '24 giờ'],
      ['12h', '12 giờ (SA/CH)'],
    ]),
    checkbox('showSeconds', 'Hiện giây', true),
    color('color', 'Màu chữ', '#ffffff'),
    number('fontSize', 'Cỡ chữ (px)', 36),
  ]),
  widget('custom-html', 'content', 'Custom HTML', '🧩', [
    textarea(
      'html',
      'Mã HTML',
      '<div style="text-align:center;padding:12px">Nội dung HTML tuỳ chỉnh</div>',
    ),
  ]),
  widget('custom-text', 'content', 'Custom Text', '🔤', [
    textarea('text', 'Nội dung', 'Nhập nội dung tuỳ ý...'),
    number('fontSize', 'Cỡ chữ (px)', 16),
    color('color', 'Màu chữ', '#ffffff'),
    select('align', 'Canh lề', 'center', ALIGNMENTS),
    checkbox('bold', 'Chữ in đậm', false),
  ]),
  widget('date-widget', 'content', 'Date', '📅', [
    checkbox('showWeekday', 'Hiện thứ trong tuần', true),
    color('color', 'Màu chữ', '#ffffff'),
    number('fontSize', 'Cỡ chữ ngày (px)', 22),
    number('weekdayFontSize', 'Cỡ chữ thứ (px)', 14),
  ]),
  widget('discord-embed', 'social', 'Discord Widget', '🎮', [
    text('serverId', 'ID máy chủ Discord (máy chủ phải bật Widget)', ''),
    select('theme', 'Giao diện', 'dark', [
      ['dark', 'Tối'],
      ['light', 'Sáng'],
    ]),
  ]),
  widget('divider', 'content', 'Đường kẻ', '➖', [
    color('color', 'Màu đường kẻ', '#ffffff'),
    number('thickness', 'Độ dày (px)', 2),
    number('widthPct', 'Chiều dài (%)', 80),
    select('style', 'Kiểu nét', 'solid', [
      ['solid', 'Liền'],
      ['dashed', 'Đứt nét'],
      ['dotted', 'Chấm'],
    ]),
  ]),
  widget('donate-button', 'donate', 'Donate Button', '💖', [
    text('text', 'Chữ trên nút', '💖 Donate ngay'),
    color('bgColor', 'Màu nền', '#ff4d99'),
    color('textColor', 'Màu chữ', '#ffffff'),
    number('borderRadius', 'Bo góc (px)', 14),
    select('size', 'Cỡ nút', 'large', [
      ['small', 'Nhỏ'],
      ['large', 'Lớn'],
    ]),
  ]),
  widget('donate-popup', 'donate', 'Donate Popup', '💌', [
    color('bgColor', 'Màu nền', '#1a0e2e'),
    color('accentColor', 'Màu nhấn', '#ff4d99'),
    number('borderRadius', 'Bo góc (px)', 20),
    number('amountFontSize', 'Cỡ chữ số tiền (px)', 30),
  ]),
  widget('facebook-embed', 'social', 'Facebook Page', '📘', [
    text('pageUrl', 'Link trang Facebook', ''),
    select('tabs', 'Nội dung hiển thị', 'timeline', [
      ['timeline', 'Bài viết'],
      ['', 'Chỉ giới thiệu'],
    ]),
    checkbox('showFacepile', 'Hiện ảnh người theo dõi', true),
  ]),
  widget('gallery', 'media', 'Thư viện ảnh', '🖼️', [
    textarea('images', 'Link ảnh (mỗi dòng một link)', ''),
    number('columns', 'Số cột', 3),
    number('gap', 'Khoảng cách giữa các ảnh (px)', 8),
    number('borderRadius', 'Bo góc (px)', 8),
  ]),
  widget('hero-text', 'profile', 'Tên & Mô tả', '📝', [
    checkbox('showName', 'Hiện tên', true),
    checkbox('showSubtitleSmall', 'Hiện dòng phụ nhỏ trên tên', false),
    checkbox('showSubtitle', 'Hiện mô tả', true),
    number('fontSize', 'Cỡ chữ tên (px)', 28),
    color('color', 'Màu chữ', '#ffffff'),
    select('align', 'Canh lề', 'center', ALIGNMENTS),
  ]),
  widget('history', 'donate', 'History', '📃', [
    number('speedSecPerItem', 'Thời gian chạy mỗi dòng (giây)', 3),
    checkbox('showMessage', 'Hiện lời nhắn', true),
  ]),
  widget('iframe', 'content', 'Iframe', '🌐', [
    text('url', 'Địa chỉ trang nhúng', ''),
    checkbox('transparent', 'Nền trong suốt', true),
  ]),
  widget('image', 'media', 'Image / GIF', '🖼️', [
    text('url', 'Link ảnh hoặc GIF', ''),
    select('fit', 'Cách đặt ảnh', 'contain', [
      ['contain', 'Vừa khung (giữ tỉ lệ)'],
      ['cover', 'Lấp đầy (cắt tràn)'],
    ]),
    number('borderRadius', 'Bo góc (px)', 0),
  ]),
  widget('link-button', 'content', 'Nút liên kết', '🔗', [
    text('text', 'Chữ trên nút', 'Xem thêm'),
    text('url', 'Link mở khi bấm', 'https://'),
    text('icon', 'Biểu tượng (emoji, để trống = không hiện)', '🔗'),
    color('bgColor', 'Màu nền', '#7c3aed'),
    color('textColor', 'Màu chữ', '#ffffff'),
    number('borderRadius', 'Bo góc (px)', 14),
    checkbox('openInNewTab', 'Mở trong thẻ mới', true),
  ]),
  widget('logo', 'profile', 'Logo', '🏷️', []),
  widget('lucky-result', 'donate', 'Lucky Result', '🎁', [
    color('bgColor', 'Màu nền', '#2e1a0e'),
    color('accentColor', 'Màu nhấn', '#ffd166'),
    number('borderRadius', 'Bo góc (px)', 20),
    number('rewardFontSize', 'Cỡ chữ phần thưởng (px)', 20),
  ]),
  widget('lucky', 'donate', 'Lucky Wheel', '🎡', [
    text('text', 'Chữ trên thẻ', '🎡 Vòng quay may mắn'),
    color('bgColor', 'Màu nền', '#a855f7'),
    color('textColor', 'Màu chữ', '#ffffff'),
    number('borderRadius', 'Bo góc (px)', 14),
  ]),
  widget('progress', 'donate', 'Progress Goal', '🎯', [
    text('title', 'Tiêu đề', 'Mục tiêu Donate tháng này'),
    number('target', 'Số tiền mục tiêu (VNĐ)', 5000000),
    select('mode', 'Cách tính số hiện tại', 'manual', [
      ['manual', 'Nhập tay'],
      ['auto', 'Tự động cộng Top Donate (ước lượng)'],
    ]),
    number('current', 'Số tiền hiện tại (VNĐ, chỉ dùng khi Nhập tay)', 0),
    color('barColor', 'Màu thanh', '#ff4d99'),
    number('height', 'Độ dày thanh (px)', 18),
  ]),
  widget('qr', 'donate', 'QR Donate', '🔳', [
    number('borderRadius', 'Bo góc (px)', 16),
    checkbox('showLabel', 'Hiện số tài khoản', true),
  ]),
  widget('recent-donate', 'donate', 'Recent Donate', '📜', [
    text('title', 'Tiêu đề', 'Donate gần đây'),
    checkbox('showTitle', 'Hiện tiêu đề', true),
    checkbox('showMessage', 'Hiện lời nhắn', true),
    number('count', 'Số dòng hiển thị', 5),
    number('borderRadius', 'Bo góc mỗi dòng (px)', 10),
    color('itemBg', 'Màu nền mỗi dòng', 'rgba(255,255,255,.06)'),
  ]),
  widget('social-links', 'social', 'Social Links', '🔗', [
    select('style', 'Cách xếp', 'row', [
      ['row', 'Hàng ngang'],
      ['column', 'Cột dọc'],
    ]),
    color('iconColor', 'Màu biểu tượng', '#ffffff'),
    color('bgColor', 'Màu nền', 'rgba(255,255,255,.08)'),
  ]),
  widget('statistics', 'donate', 'Statistics', '📈', [
    text(
      'metrics',
      'Số liệu hiện (donateToday, donateMonth, donateYear, luckyToday, luckyMonth)',
      'donateToday,donateMonth,luckyToday',
    ),
  ]),
  widget('ticker', 'content', 'Ticker', '📰', [
    select('mode', 'Nội dung chạy', 'custom', [
      ['custom', 'Chữ tự nhập'],
      ['donate', 'Ghép donate gần đây'],
    ]),
    text('customText', 'Chữ tự nhập', '🔴 Cảm ơn mọi người đã ủng hộ stream hôm nay! 💖'),
    number('speedSec', 'Thời gian chạy hết một lượt (giây)', 15),
    number('fontSize', 'Cỡ chữ (px)', 18),
    color('bgColor', 'Màu nền', 'rgba(0,0,0,.5)'),
    color('textColor', 'Màu chữ', '#ffffff'),
  ]),
  widget('tiktok-embed', 'social', 'TikTok Video', '🎵', [
    text('videoUrl', 'Link video TikTok', ''),
  ]),
  widget('top-donate', 'donate', 'Top Donate', '🏆', [
    text('title', 'Tiêu đề', 'Top Donate'),
    checkbox('showTitle', 'Hiện tiêu đề', true),
    number('count', 'Số dòng hiển thị', 5),
    number('borderRadius', 'Bo góc mỗi dòng (px)', 10),
    color('itemBg', 'Màu nền mỗi dòng', 'rgba(255,255,255,.06)'),
  ]),
  widget('video', 'media', 'Video / YouTube', '🎬', [
    text('url', 'Link YouTube hoặc video MP4', ''),
    number('borderRadius', 'Bo góc (px)', 14),
    select('aspectRatio', 'Tỉ lệ khung', '16/9', [
      ['16/9', '16:9'],
      ['4/3', '4:3'],
      ['9/16', '9:16 (dọc)'],
    ]),
    checkbox('autoplay', 'Tự động phát', false),
    checkbox('muted', 'Tắt tiếng lúc đầu', true),
  ]),
];

/** Widgets that are layers of the stage too: the layer says what there is to know of their settings. */
const LAYER_WIDGETS: readonly WebWidgetDefinition[] = [
  ofLayer('alert-box', 'content', alertBoxLayer),
  ofLayer('boss-battle', 'content', bossBattleLayer),
  ofLayer('comment-bubble', 'content', commentBubbleLayer, {
    settingsFields: pick(commentBubbleLayer, 'displayMs', 'showAvatar', 'nameColor', 'maxQueue'),
  }),
  ofLayer('comment-wall', 'content', commentWallLayer, {
    settingsFields: [
      ...pick(commentWallLayer, 'maxVisible', 'showAvatar', 'nameColor'),
      ...advanced(...pick(commentWallLayer, 'bubbleColor', 'textColor')),
    ],
  }),
  ofLayer('countdown', 'content', countdownLayer),
  ofLayer('gift-bar', 'content', giftBarLayer),
  ofLayer('gift-jar', 'content', giftJarLayer, {
    settingsFields: [
      ...pick(giftJarLayer, 'jarStyle'),
      JAR_VARIANT,
      // The desk's form begins with what it alone has: the name plate and the goal of the jar.
      ...giftJarLayer.settingsFields.slice(5),
    ],
    presets: [
      preset('🫧 Trong suốt', { jarStyle: 'glass', glassColor: '#e5e7eb', glassGradient: false }),
      preset('💎 Xanh pha lê', { jarStyle: 'glass', glassColor: '#38bdf8', glassGradient: false }),
      preset('🌈 Xanh → hồng', {
        jarStyle: 'glass',
        glassColor: '#38bdf8',
        glassColor2: '#ec4899',
        glassGradient: true,
      }),
      preset('🏆 Vàng kim', { jarStyle: 'glass', glassColor: '#facc15', glassGradient: false }),
      preset('🍬 Hũ kẹo hồng', { jarStyle: 'candy', glassColor: '#f9a8d4', glassGradient: false }),
      preset('🍬 Hũ kẹo xanh', { jarStyle: 'candy', glassColor: '#7dd3fc', glassGradient: false }),
    ],
  }),
  ofLayer('gift-streak', 'content', giftStreakLayer),
  ofLayer('goal', 'donate', goalLayer, {
    settingsFields: withMenus(goalLayer, {
      titleFontFamily: GOAL_FONTS,
      footerFontFamily: GOAL_FONTS,
      valuesFontFamily: GOAL_FONTS,
    }),
    presets: [
      preset('🎯 Bảng Donate · giống ảnh mẫu', {
        layout: 'card',
        kind: 'donate',
        mode: 'auto',
        period: 'day',
        title: 'Măm măm',
        footerText: 'kpi',
        target: 300000,
        height: 18,
        barColor: '#df7d9f',
        barDirection: 'horizontal',
        barWidth: 432,
        barHeight: 18,
      }),
    ],
  }),
  ofLayer('donate-goal', 'donate', donateGoalLayer, {
    settingsFields: pick(
      donateGoalLayer,
      'period',
      'target',
      'barColor',
      'mode',
      'backgroundImage',
      'backgroundFit',
      'backgroundSizeUnit',
      'backgroundWidth',
      'backgroundHeight',
      'backgroundFrameOnly',
      'backgroundOverflow',
      'barDirection',
      'barWidth',
      'barHeight',
      'trackColor',
      'cardColor',
      'borderColor',
      'cardRadius',
      'donationCount',
      'current',
    ),
  }),
  ofLayer('leaderboard', 'donate', leaderboardLayer, {
    // The service's form has plain text for colours here.
    settingsFields: leaderboardLayer.settingsFields.map((field) =>
      field.type === 'color' ? text(field.key, field.label, field.default) : field,
    ),
  }),
  ofLayer('money-tree', 'content', moneyTreeLayer),
  ofLayer('pet', 'content', petLayer, {
    settingsFields: pick(
      petLayer,
      'species',
      'petName',
      'maxHp',
      'decayIntervalMs',
      'decayAmount',
      'showLabel',
    ),
  }),
  ofLayer('poll', 'content', pollLayer),
  ofLayer('raffle', 'content', raffleLayer),
  ofLayer('rocket', 'content', rocketLayer, {
    settingsFields: pick(
      rocketLayer,
      'trackColor',
      'launchEffectEnabled',
      'soundEnabled',
      'minDiamondForShow',
      'showLabel',
    ),
  }),
  ofLayer('time-game', 'content', timeGameLayer, {
    settingsFields: withMenus(timeGameLayer, {
      clockFontFamily: [['', '🎨 Theo giao diện (mặc định)'], ...TIME_GAME_FONT_OPTIONS],
      legendTextFont: TIME_GAME_FONT_OPTIONS,
    }),
  }),
  ofLayer('vip-entrance', 'content', vipEntranceLayer),
  widget('vip-gift-video', 'content', '🎬 VIP Gift Video', '🎬', []),
  widget('vip-join-effect', 'content', '🚪 Hiệu Ứng Vào Phòng VIP', '🚪', []),
  widget('vip-level-up', 'content', '🎉 Chúc Mừng Lên Cấp', '🎉', []),
];

/**
 * Joins both lists into one lookup by id. If two definitions had the same id, the later one would
 * win without a word, so a layer widget would replace an own widget. Looking up an id that is in
 * neither list gives undefined at run time, which the Record type by itself does not tell. The as
 * const makes each pair a tuple, so that Object.fromEntries can infer the type of the values.
 */
export const WEB_WIDGET_FIELDS: Readonly<Record<string, WebWidgetDefinition>> = Object.fromEntries(
  [...OWN_WIDGETS, ...LAYER_WIDGETS].map((definition) => [definition.id, definition] as const),
);

/**
 * Makes a definition from nothing but its arguments, for widgets whose form is written out in this
 * module. An empty field list is allowed: 'logo' and the three vip widgets at the end of
 * LAYER_WIDGETS have a title and an icon but no form here.
 */
function widget(
  id: string,
  category: WebWidgetCategory,
  title: string,
  icon: string,
  settingsFields: readonly SettingsField[],
): WebWidgetDefinition {
  // Taking the defaults from the fields means each is written only once, in its field. Changing
  // the 36 in the fontSize field of 'clock' is enough to change the default font size of that
  // widget.
  const defaultConfig = defaultsOf(settingsFields);
  return { id, category, title, icon, defaultConfig, settingsFields, presets: [] };
}

/**
 * Takes only four parts of the layer's schema; whatever else a layer object carries, such as its
 * groups, is not passed on. Anything in changes replaces the whole part and is not merged with it:
 * a presets list given there is the full list, and a settingsFields list is the full form.
 */
function ofLayer(
  id: string,
  category: WebWidgetCategory,
  { title, icon, defaultConfig, settingsFields }: LayerSchema,
  changes: Partial<WebWidgetDefinition> = {},
): WebWidgetDefinition {
  // The spread comes last so that changes wins over the layer's values and over the empty presets.
  // For 'gift-jar' the fields and presets are replaced, while title, icon and defaultConfig remain
  // the layer's. The defaults are not worked out again from the new fields, so a setting that pick
  // leaves out of the form still has its default in the config. A key present in changes with the
  // value undefined would overwrite as well.
  return { id, category, title, icon, defaultConfig, settingsFields, presets: [], ...changes };
}

/**
 * The union of the field keys of one particular layer. As long as the layer's type keeps its keys
 * as literals, a misspelt or removed key in pick or withMenus is a compile error, which matters
 * because both skip unknown keys silently when they run.
 */
type KeyOf<Layer extends LayerSchema> = Layer['settingsFields'][number]['key'];

/**
 * Returns the named fields in the order of the arguments, not in the order of the layer, so the
 * call also sets the order of the form. A key named twice would give its field twice.
 */
function pick<Layer extends LayerSchema>(
  layer: Layer,
  ...keys: readonly KeyOf<Layer>[]
): readonly SettingsField[] {
  // A key without a field yields an empty array, which flatMap flattens to nothing, so the result
  // gets shorter instead of holding undefined. The fields are the layer's own objects and not
  // copies; changing one in place would change the layer as well.
  return keys.flatMap((key) => layer.settingsFields.find((field) => field.key === key) ?? []);
}

/**
 * Keeps every field of the layer in its place and swaps only the choices of the menus named.
 * Fields that are not named pass through as they are.
 */
function withMenus<Layer extends LayerSchema>(
  layer: Layer,
  menus: { readonly [Key in KeyOf<Layer>]?: readonly SelectOption[] },
): readonly SettingsField[] {
  // The mapped type accepts only the layer's own keys, which checks the callers, but it cannot be
  // indexed with the plain key of a field in the loop. This wider view can, and its undefined
  // forces the check below for fields without a new menu.
  const table: Readonly<Record<string, readonly SelectOption[] | undefined>> = menus;
  return layer.settingsFields.map((field) => {
    const options = table[field.key];
    // Both conditions are needed: a menu given for a field that is not a select is ignored, and a
    // select without a new menu keeps its choices. The spread makes a copy, so the layer on the
    // stage keeps its own options. Label and default stay as they were: titleFontFamily of the
    // goal gets the three choices of GOAL_FONTS but still starts from the layer's default. An
    // empty list counts as a menu and would leave no choices.
    return field.type === 'select' && options ? { ...field, options } : field;
  });
}

/**
 * Values may cover just part of the settings: most jar presets set three keys, and the one from
 * blue to pink adds glassColor2 as a fourth. The function does not know which widget it serves, so
 * the keys in values are not checked against the form and have to be compared by hand.
 */
function preset(name: string, values: Fields): WidgetPreset {
  // The visible name doubles as the id. Two presets of one widget therefore need different names,
  // and rewording a name, even its emoji, changes the id too.
  return { id: name, name, values };
}
