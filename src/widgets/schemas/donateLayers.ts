/*
 * Describes the settings forms of the donation widgets and the lucky wheel. The five layers built
 * with donateLayer take both their defaultConfig and the default of each field from one shared
 * donate effects state, so a default is changed there and not in this module. Each of them also
 * names a storageKind. The lucky wheel goes through widgetLayer instead and spells its defaults
 * out in place. Everything is evaluated once on import, so the shared state and the font list must
 * be ready by then.
 */
import { DEFAULT_DONATE_EFFECTS_STATE } from '../donateEffects.ts';
import { FONT_OPTIONS } from './fontOptions.ts';
import {
  checkbox,
  color,
  donateLayer,
  number,
  select,
  text,
  widgetLayer,
} from './settingsSchema.ts';

/**
 * Takes one slice of the state per donate layer. Destructuring copies references, not contents, so
 * four of these objects are handed on as they are in defaultConfig, and changing one would change
 * the shared defaults as well. A slice missing from the state would throw during import, because
 * the fields below read its properties straight away.
 */
const { popup, topDonate, historyTicker, voiceDonate, sakura } = DEFAULT_DONATE_EFFECTS_STATE;

/** The record of the donate effects always holds these four; the layer adds no default of its own. */
const { durationSec, soundVolume, ttsVolume, borderRadius, ...popupDefaults } = popup;

/**
 * The defaultConfig is the popup slice without durationSec, soundVolume, ttsVolume and
 * borderRadius, which the rest pattern above filtered out. Their fields still read
 * popup.durationSec and the like, so the form has a default for all four. Passing popup itself
 * would put them back into the layer's own defaults. The image settings belong together: the label
 * of imageUrl ties it to the 'image' palette, and imageBgMode says how that picture is laid out.
 * Each field key appears in exactly one group.
 */
export const popupLayer = donateLayer({
  title: 'Popup Thông Báo Ủng Hộ',
  icon: '💸',
  storageKind: 'donate-popup',
  defaultConfig: popupDefaults,
  groups: {
    'Hiển thị': ['enabled', 'layout', 'useSpeechSentence', 'durationSec'],
    'Màu & khung': [
      'palette',
      'colorName',
      'colorAmount',
      'colorMessage',
      'colorText',
      'opacity',
      'borderOpacity',
      'borderRadius',
    ],
    Chữ: ['fontFamily', 'fontScale'],
    'Ảnh khung': ['imageUrl', 'imageBgMode'],
    'Âm lượng': ['soundVolume', 'ttsVolume'],
  },
  settingsFields: [
    checkbox('enabled', 'Hiện Popup trên màn hình LIVE', popup.enabled),
    select('palette', 'Tông màu', popup.palette, [
      ['pink', '🌸 Hồng Sakura (Mặc định)'],
      ['purple', '💜 Tím Neon Galaxy'],
      ['white', '🤍 Trắng Tinh Khôi'],
      ['image', '🖼️ Khung ảnh tuỳ chỉnh'],
    ]),
    select('layout', 'Cách trình bày chữ', popup.layout, [
      ['classic', 'Cổ điển (Tên + Số tiền + Lời nhắn riêng dòng)'],
      ['sentence', 'Câu liền mạch (Gộp thành câu chúc)'],
    ]),
    checkbox(
      'useSpeechSentence',
      'Hiển thị nguyên văn theo mẫu câu đọc TTS',
      popup.useSpeechSentence,
    ),
    select('fontFamily', 'Phông chữ', popup.fontFamily, FONT_OPTIONS),
    number('fontScale', 'Tỉ lệ cỡ chữ (%)', popup.fontScale, 50, 200),
    number('opacity', 'Độ đậm nền (0–100%)', popup.opacity, 0, 100),
    number('borderOpacity', 'Độ đậm viền phát sáng (0–100%)', popup.borderOpacity, 0, 100),
    color('colorName', 'Màu tên người ủng hộ', popup.colorName),
    color('colorAmount', 'Màu số tiền', popup.colorAmount),
    color('colorMessage', 'Màu lời nhắn', popup.colorMessage),
    color('colorText', 'Màu chữ phụ', popup.colorText),
    text('imageUrl', 'Link ảnh khung nền (khi chọn Khung ảnh)', popup.imageUrl),
    select('imageBgMode', 'Cách đặt ảnh khung', popup.imageBgMode, [
      ['frame_Look', 'Khung viền trong suốt'],
      ['cover', 'Phủ kín nền Popup'],
      ['contain', 'Co vừa khung'],
    ]),
    number('durationSec', 'Thời gian hiển thị mỗi Popup (giây)', popup.durationSec, 2, 30),
    number('soundVolume', 'Âm lượng chuông báo Donate (0–100%)', popup.soundVolume, 0, 100),
    number('ttsVolume', 'Âm lượng giọng đọc TTS (0–100%)', popup.ttsVolume, 0, 100),
    number('borderRadius', 'Bo góc (px)', popup.borderRadius, 0, 48),
  ],
});

/**
 * The whole topDonate slice serves as defaultConfig, and each field repeats its value from that
 * same slice, so the form and the stored defaults cannot drift apart. A new setting needs an entry
 * in the slice, a field and a group key. marqueeSpeed concerns the 'marquee' layout, while
 * animation moves the frame itself and is a separate choice. The speed range starts at 15, so a
 * standstill is not among the offered values.
 */
export const topDonateLayer = donateLayer({
  title: 'Bảng Xếp Hạng Ủng Hộ',
  icon: '🏆',
  storageKind: 'top-donate',
  defaultConfig: topDonate,
  groups: {
    'Nội dung': ['enabled', 'title', 'period', 'count', 'showAmount', 'showIcon'],
    'Chuyển động': ['layout', 'animation', 'marqueeSpeed'],
    Chữ: ['fontFamily', 'fontSize', 'textColor'],
    Khung: [
      'background',
      'borderColor',
      'opacity',
      'blur',
      'borderRadius',
      'padding',
      'itemGap',
      'glow',
      'shadow',
    ],
  },
  settingsFields: [
    checkbox('enabled', 'Hiện bảng trên màn hình LIVE', topDonate.enabled),
    text('title', 'Tiêu đề bảng', topDonate.title),
    select('period', 'Thời gian thống kê', topDonate.period, [
      ['all', 'Toàn bộ lịch sử'],
      ['month', 'Tháng này'],
      ['week', 'Tuần này'],
      ['day', 'Hôm nay'],
    ]),
    checkbox('showAmount', 'Hiện số tiền cạnh tên', topDonate.showAmount),
    select('fontFamily', 'Phông chữ', topDonate.fontFamily, FONT_OPTIONS),
    select('layout', 'Kiểu hiển thị', topDonate.layout, [
      ['list', '📋 Danh sách dọc (Top 1, 2, 3...)'],
      ['marquee', '🎞️ Chạy chữ ngang liên tục'],
    ]),
    number('count', 'Số người hiển thị (1–20)', topDonate.count, 1, 20),
    number('fontSize', 'Cỡ chữ (px)', topDonate.fontSize, 10, 36),
    checkbox('showIcon', 'Hiện huy chương 🥇🥈🥉', topDonate.showIcon),
    select('animation', 'Chuyển động của khung', topDonate.animation, [
      ['floating', '✨ Bay lơ lửng nhẹ nhàng'],
      ['none', '⏹️ Đứng yên cố định'],
    ]),
    color('background', 'Màu nền', topDonate.background),
    color('textColor', 'Màu chữ', topDonate.textColor),
    color('borderColor', 'Màu viền', topDonate.borderColor),
    number('opacity', 'Độ đậm nền (0–100%)', topDonate.opacity, 0, 100),
    number('blur', 'Độ mờ kính (Blur px)', topDonate.blur, 0, 30),
    number('borderRadius', 'Bo góc (px)', topDonate.borderRadius, 0, 40),
    number('padding', 'Khoảng đệm trong (px)', topDonate.padding, 0, 40),
    number('itemGap', 'Khoảng cách giữa các dòng (px)', topDonate.itemGap, 0, 24),
    checkbox('glow', 'Viền phát sáng', topDonate.glow),
    checkbox('shadow', 'Đổ bóng', topDonate.shadow),
    number('marqueeSpeed', 'Tốc độ chạy ngang (px/giây)', topDonate.marqueeSpeed, 15, 200),
  ],
});

/**
 * The mode decides which other settings count. With 'each' the bar runs through single recent
 * donations, and recentCount is the matching limit. With 'merged' donations are summed per donor,
 * topCount limits the donors, and showRecentToo adds the newest donations as well. According to
 * its label, period applies to merged mode only, with days counted in Vietnam time and weeks
 * starting on Monday. Both counts start at 1, so an empty bar cannot be asked for through them.
 * Speed is in pixels per second: at 60, a 1200 px stretch takes 20 seconds.
 */
export const historyDonateLayer = donateLayer({
  title: 'Lịch Sử Donate Chạy Chữ (Ticker)',
  icon: '📜',
  storageKind: 'history-donate',
  defaultConfig: historyTicker,
  groups: {
    'Nội dung': [
      'enabled',
      'mode',
      'period',
      'topCount',
      'recentCount',
      'showRecentToo',
      'showIcon',
      'showName',
      'showAmount',
      'showMessage',
    ],
    'Chuyển động': ['direction', 'speed'],
    Chữ: ['fontFamily', 'fontSize', 'color', 'nameColor'],
    Khung: [
      'template',
      'height',
      'background',
      'opacity',
      'blur',
      'borderRadius',
      'padding',
      'itemGap',
    ],
  },
  settingsFields: [
    checkbox(
      'enabled',
      'Bật thanh chạy chữ Lịch Sử Donate dưới chân màn hình',
      historyTicker.enabled,
    ),
    select(
      'period',
      'Thời gian gộp Top donate (giờ Việt Nam; chỉ chế độ Gộp)',
      historyTicker.period,
      [
        ['all', 'Tất cả'],
        ['day', 'Hôm nay'],
        ['week', 'Tuần này · từ thứ Hai'],
        ['month', 'Tháng này'],
      ],
    ),
    select('template', 'Mẫu giao diện', historyTicker.template, [
      ['classic', '✨ Cổ điển (Tối mờ thanh lịch)'],
      ['neon', '💜 Neon Cyberpunk'],
      ['gold', '👑 Hoàng Kim Vinh Danh'],
      ['sakura', '🌸 Hồng Hoa Đào'],
      ['minimal', '🤍 Tối giản trong suốt'],
    ]),
    select('mode', 'Nội dung chạy', historyTicker.mode, [
      ['each', 'Từng lượt ủng hộ gần nhất'],
      ['merged', 'Cộng gộp theo tổng tiền Top người ủng hộ'],
    ]),
    select('direction', 'Hướng chạy', historyTicker.direction, [
      ['right-to-left', '⬅️ Phải sang Trái'],
      ['left-to-right', '➡️ Trái sang Phải'],
    ]),
    number('speed', 'Tốc độ chạy (px/giây)', historyTicker.speed, 15, 240),
    number('height', 'Chiều cao thanh (px)', historyTicker.height, 24, 120),
    number('fontSize', 'Cỡ chữ (px)', historyTicker.fontSize, 11, 36),
    select('fontFamily', 'Phông chữ', historyTicker.fontFamily, FONT_OPTIONS),
    checkbox('showIcon', 'Hiện biểu tượng 💸/🏆 trước mỗi mục', historyTicker.showIcon),
    checkbox('showName', 'Hiện tên người ủng hộ', historyTicker.showName),
    checkbox('showAmount', 'Hiện số tiền', historyTicker.showAmount),
    checkbox('showMessage', 'Hiện lời nhắn', historyTicker.showMessage),
    checkbox(
      'showRecentToo',
      'Kèm thêm lượt Donate mới nhất khi ở chế độ Cộng gộp',
      historyTicker.showRecentToo,
    ),
    number('topCount', 'Số lượng Top hiển thị', historyTicker.topCount, 1, 50),
    number('recentCount', 'Số lượt gần nhất hiển thị', historyTicker.recentCount, 1, 50),
    color('color', 'Màu chữ', historyTicker.color),
    color('nameColor', 'Màu tên người ủng hộ', historyTicker.nameColor),
    color('background', 'Màu nền', historyTicker.background),
    number('opacity', 'Độ đậm nền (0–100%)', historyTicker.opacity, 0, 100),
    number('blur', 'Độ mờ kính (px)', historyTicker.blur, 0, 24),
    number('itemGap', 'Khoảng cách giữa các mục (px)', historyTicker.itemGap, 8, 120),
    number('borderRadius', 'Bo góc (px)', historyTicker.borderRadius, 0, 40),
    number('padding', 'Khoảng đệm hai đầu (px)', historyTicker.padding, 0, 48),
  ],
});

/**
 * The lower bounds keep the effect visible: petalCount starts at 5 and opacity at 10, so neither
 * field can be used to hide the petals. Turning them off is the job of enabled. Speed and
 * petalSize are percentages that go above 100, whereas wind is a plain 0–100 scale.
 */
export const sakuraLayer = donateLayer({
  title: 'Hiệu Ứng Hoa Đào Rơi (Sakura)',
  icon: '🌸',
  storageKind: 'sakura',
  defaultConfig: sakura,
  groups: {
    'Cánh hoa': ['enabled', 'petalCount', 'petalSize', 'colorTint', 'opacity'],
    'Chuyển động': ['speed', 'wind'],
  },
  settingsFields: [
    checkbox('enabled', 'Bật hoa đào rơi', sakura.enabled),
    number('petalCount', 'Mật độ cánh hoa rơi trên màn hình (5–100)', sakura.petalCount, 5, 100),
    number('speed', 'Tốc độ cánh hoa rơi (%)', sakura.speed, 30, 250),
    number('wind', 'Độ nghiêng gió thổi (0–100)', sakura.wind, 0, 100),
    number('petalSize', 'Kích thước cánh hoa (%)', sakura.petalSize, 50, 200),
    number('opacity', 'Độ rõ cánh hoa (10–100%)', sakura.opacity, 10, 100),
    color('colorTint', 'Màu cánh hoa', sakura.colorTint),
  ],
});

/**
 * Two features share this form. speechTemplate is the sentence read aloud for a donation, with
 * {name}, {amount} and {message} as its placeholders; these must keep their spelling in the label
 * and wherever they are filled in. The other fields concern viewers' recordings, and enabled
 * switches those recordings, as its label says, not the spoken sentence. autoDeleteDays has to
 * accept 0, because 0 means keeping files forever; a lower bound of 1 would take that choice away.
 */
export const voiceDonateLayer = donateLayer({
  title: 'Voice Donate & Giọng Đọc Cảm Ơn',
  icon: '🎤',
  storageKind: 'voice-donate',
  defaultConfig: voiceDonate,
  groups: {
    'Câu cảm ơn': ['speechTemplate'],
    'Ghi âm': ['enabled', 'messageMode', 'minAmount', 'maxDurationS', 'volume'],
    'Lưu trữ': ['saveHistory', 'autoDeleteDays'],
  },
  settingsFields: [
    text(
      'speechTemplate',
      'Mẫu câu đọc TTS khi có Donate ({name}, {amount}, {message})',
      voiceDonate.speechTemplate,
    ),
    checkbox(
      'enabled',
      'Cho phép khán giả ghi âm giọng nói khi gửi Donate (Voice Donate)',
      voiceDonate.enabled,
    ),
    select('messageMode', 'Hình thức lời nhắn', voiceDonate.messageMode, [
      ['both', 'Cho phép cả chữ viết lẫn ghi âm giọng nói'],
      ['voice', 'Chỉ nhận ghi âm giọng nói'],
      ['text', 'Chỉ nhận lời nhắn văn bản'],
    ]),
    number(
      'minAmount',
      'Mức Donate tối thiểu để mở khoá gửi ghi âm (VNĐ)',
      voiceDonate.minAmount,
      0,
      10000000,
    ),
    number('maxDurationS', 'Thời lượng ghi âm tối đa (giây)', voiceDonate.maxDurationS, 3, 60),
    number('volume', 'Âm lượng phát ghi âm trên Overlay (0–100%)', voiceDonate.volume, 0, 100),
    checkbox('saveHistory', 'Lưu lại file ghi âm trong lịch sử Donate', voiceDonate.saveHistory),
    number(
      'autoDeleteDays',
      'Tự xoá file ghi âm cũ sau (ngày, 0 = giữ vĩnh viễn)',
      voiceDonate.autoDeleteDays,
      0,
      365,
    ),
  ],
});

/**
 * The amounts are a single text, not a list of numbers. Splitting the default at its commas gives
 * four parts, the last three with a leading space, so they need trimming or a numeric conversion
 * that tolerates it. Entries in otherDefaults have no field here. Among them, minDonateAmount
 * equals the lowest default amount, 20000, but is a separate value: editing donateAmounts to start
 * at 10000 leaves it at 20000. Spin time is in milliseconds, from 2 to 15 seconds with 8 as the
 * default.
 */
export const luckyWheelLayer = widgetLayer({
  title: 'Vòng Quay May Mắn',
  icon: '🎡',
  groups: {
    'Vòng quay': ['donateAmounts', 'spinDurationMs', 'soundEnabled', 'animationEnabled'],
  },
  settingsFields: [
    text(
      'donateAmounts',
      'Các mốc tiền Donate cho Vòng quay (VNĐ, cách nhau dấu phẩy)',
      '20000, 50000, 100000, 200000',
    ),
    number('spinDurationMs', 'Thời gian quay mỗi lượt (mili giây)', 8000, 2000, 15000),
    checkbox('soundEnabled', 'Bật âm thanh tích tắc & chúc mừng khi quay', true),
    checkbox('animationEnabled', 'Bật hiệu ứng quay', true),
  ],
  otherDefaults: {
    confettiEnabled: true,
    showWinnerPopup: true,
    wheelTitle: 'Vòng Quay May Mắn',
    minDonateAmount: 20000,
    maxSpinsPerDonate: 5,
    cooldownSec: 0,
    wheelBorderColor: '#ffd54a',
    pointerColor: '#ff2f92',
    textColor: '#ffffff',
    fontSize: 15,
  },
});
