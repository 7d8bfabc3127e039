/*
 * Holds the default settings of the donate overlays, the list of effects built on them, and the
 * lookups between the two. An id from outside goes through the item list to a layer id, and from
 * there to the section of settings behind it; ids without a section give undefined. A stored
 * record takes a separate path, on which it is laid over the defaults section by section, so that
 * readers find the known keys present. The defaults are shared module data, and the completed
 * record gets fresh section objects.
 */
import { type Fields, fieldsOf, numberOf } from '../lib/read.ts';

/**
 * These names are at once keys of the settings record and ids that donateSectionOf accepts. A name
 * added here makes DonateEffects demand that section, so the defaults and completeDonateEffects
 * must then supply it too.
 */
export const DONATE_SECTIONS = [
  'popup',
  'topDonate',
  'historyTicker',
  'voiceDonate',
  'sakura',
] as const;

export type DonateSection = (typeof DONATE_SECTIONS)[number];

/** Settings of the overlays that answer bank donations. */
export interface DonateEffects extends Readonly<Record<DonateSection, Fields>> {
  /**
   * Zero is not a usable value here: completeDonateEffects replaces it with the default, 100.
   */
  readonly scale: number;
  readonly resolutionMode: '9:16' | 'legacy';
  /**
   * Outranks the enabled key inside the sakura section, which completeDonateEffects overwrites
   * with this value.
   */
  readonly sakuraEnabled: boolean;
  readonly speechTemplate: string;
}

/**
 * Used twice in the defaults, at the top level and in the voiceDonate section. The two are
 * separate keys afterwards, so a change to one does not reach the other.
 */
const SPEECH_TEMPLATE = 'Cảm ơn {name} đã donate {amount} đồng. {message}';

/**
 * The satisfies clause checks the shape while as const keeps the literal types. The object is
 * read-only for the type checker alone, not frozen at run time, so copy it before changing
 * anything.
 */
export const DEFAULT_DONATE_EFFECTS_STATE = {
  scale: 100,
  resolutionMode: '9:16',
  sakuraEnabled: true,
  sakura: {
    enabled: true,
    petalCount: 28,
    speed: 100,
    wind: 35,
    petalSize: 100,
    opacity: 85,
    colorTint: '#ff9ec6',
  },
  speechTemplate: SPEECH_TEMPLATE,
  popup: {
    enabled: true,
    position: 'center',
    width: 400,
    height: 210,
    opacity: 92,
    borderOpacity: 85,
    palette: 'pink',
    imageUrl: '',
    imageBgMode: 'frame_Look',
    layout: 'classic',
    useSpeechSentence: false,
    colorText: '#2b1620',
    colorName: '#ff2f92',
    colorAmount: '#ff2f92',
    colorMessage: '#4a2a3a',
    fontFamily: 'system-ui',
    fontScale: 100,
    durationSec: 7,
    soundVolume: 100,
    ttsVolume: 100,
    borderRadius: 20,
  },
  topDonate: {
    enabled: true,
    position: 'bottom-right',
    title: '🏆 TOP ỦNG HỘ',
    period: 'all',
    showAmount: true,
    fontFamily: 'sans-serif',
    boxWidth: 320,
    boxHeight: 280,
    borderRadius: 16,
    padding: 14,
    itemGap: 8,
    fontSize: 15,
    showIcon: true,
    opacity: 85,
    blur: 10,
    background: '#0f172a',
    glow: true,
    shadow: true,
    textColor: '#ffffff',
    borderColor: '#ff8ec7',
    animation: 'floating',
    count: 5,
    layout: 'list',
    marqueeSpeed: 55,
  },
  historyTicker: {
    enabled: true,
    period: 'all',
    template: 'classic',
    direction: 'right-to-left',
    height: 42,
    fontFamily: 'sans-serif',
    fontSize: 15,
    color: '#ffffff',
    nameColor: '#ff99cc',
    opacity: 85,
    background: '#0f0f19',
    blur: 6,
    borderRadius: 0,
    itemGap: 36,
    speed: 60,
    padding: 12,
    showIcon: true,
    showMessage: true,
    showName: true,
    showAmount: true,
    mode: 'each',
    topCount: 10,
    recentCount: 10,
    showRecentToo: false,
  },
  voiceDonate: {
    enabled: false,
    messageMode: 'both',
    minAmount: 10000,
    maxDurationS: 10,
    volume: 100,
    saveHistory: true,
    autoDeleteDays: 0,
    speechTemplate: SPEECH_TEMPLATE,
  },
} as const satisfies DonateEffects;

/** One row of the list of donate effects. */
interface DonateEffectRow {
  /**
   * May differ from layerId: the board of top donors has the id 'top-donate' but the layer
   * 'topDonate'. donateEffectItem accepts both.
   */
  readonly id: string;
  /** The layer whose settings the item edits. */
  readonly layerId: string;
  readonly title: string;
  readonly icon: string;
  /** Shows the item alone on the combined overlay page. */
  readonly onlyParam: string;
  /** The item's own overlay page; "/overlay/" when it has none. */
  readonly isolatedPath: string;
  readonly desc: string;
  /**
   * The popup and top donor rows repeat the default sizes of their sections, 400 by 210 and 320 by
   * 280. Nothing ties the numbers together, so change them in both places.
   */
  readonly size: { readonly w: number; readonly h: number };
}

/**
 * Ids and layer ids share one lookup, where the first match wins. A new row must therefore not
 * reuse an id or layer id of another row.
 */
export const DONATE_EFFECT_ITEMS = [
  {
    id: 'donate-popup',
    layerId: 'popup',
    title: 'Popup Thông Báo Ủng Hộ',
    icon: '💸',
    onlyParam: 'donate-popup',
    isolatedPath: '/overlay/',
    desc: 'Hộp thông báo nổi lên khi có người Donate chuyển khoản kèm giọng đọc TTS',
    size: { w: 400, h: 210 },
  },
  {
    id: 'top-donate',
    layerId: 'topDonate',
    title: 'Bảng Xếp Hạng Top Donate',
    icon: '🏆',
    onlyParam: 'top-donate',
    isolatedPath: '/overlay/',
    desc: 'Danh sách vinh danh người ủng hộ nhiều nhất trên màn hình LIVE',
    size: { w: 320, h: 280 },
  },
  {
    id: 'history-donate',
    layerId: 'history-donate',
    title: 'Lịch Sử Donate Chạy Chữ (Ticker)',
    icon: '📜',
    onlyParam: 'history-donate',
    isolatedPath: '/overlay/',
    desc: 'Thanh chữ chạy ngang hiển thị lịch sử ủng hộ và Top Donate mới nhất',
    size: { w: 1080, h: 48 },
  },
  {
    id: 'sakura',
    layerId: 'sakura',
    title: 'Hiệu Ứng Hoa Đào Rơi (Sakura)',
    icon: '🌸',
    onlyParam: 'sakura',
    isolatedPath: '/overlay/',
    desc: 'Cánh hoa đào rơi nhẹ nhàng phủ toàn khung hình livestream',
    size: { w: 1080, h: 1920 },
  },
  {
    id: 'voice-donate',
    layerId: 'voice-donate',
    title: 'Voice Donate & Mẫu Câu Cảm Ơn',
    icon: '🎤',
    // Voice donate has no view of its own: the popup announces it.
    onlyParam: 'donate-popup',
    isolatedPath: '/overlay/',
    desc: 'Cho phép khán giả gửi ghi âm giọng nói và tuỳ chỉnh mẫu câu đọc TTS khi nhận Donate',
    size: { w: 400, h: 210 },
  },
  {
    id: 'donate-goal',
    layerId: 'donate-goal',
    title: 'Thanh Mục Tiêu Ủng Hộ (KPI)',
    icon: '🎯',
    onlyParam: 'donate-goal',
    isolatedPath: '/overlay-donate-goal',
    desc: 'Thanh tiến độ số tiền Donate tự động theo ngày, tuần, tháng',
    size: { w: 480, h: 200 },
  },
  {
    id: 'lucky-wheel',
    layerId: 'lucky-wheel',
    title: 'Vòng Quay May Mắn (Lucky Wheel)',
    icon: '🎡',
    onlyParam: 'lucky-wheel',
    isolatedPath: '/overlay-lucky-wheel',
    desc: 'Vòng quay trúng thưởng tự động khi khán giả ủng hộ đủ mốc',
    size: { w: 500, h: 560 },
  },
] as const satisfies readonly DonateEffectRow[];

export type DonateEffectItem = (typeof DONATE_EFFECT_ITEMS)[number];

/** The item that an id names, be it the item's own or its layer's. */
export function donateEffectItem(id: string): DonateEffectItem | undefined {
  // 'top-donate' matches by id and 'topDonate' by layerId, and both give the same row. onlyParam
  // is not compared, since the popup and voice donate share one.
  return DONATE_EFFECT_ITEMS.find((item) => item.id === id || item.layerId === id);
}

/** "donate-popup" and "top-donate" name their layers too; any other id is the layer's own. */
export function layerIdOf(id: string): string {
  // An id without a row passes through unchanged, which lets section names such as 'historyTicker'
  // reach the map in donateSectionOf.
  return donateEffectItem(id)?.layerId ?? id;
}

/**
 * Keyed by layer id. Popup, topDonate and sakura have layers named like their sections, so the
 * identity pairs cover them; the two hyphenated layers need pairs of their own.
 */
const SECTIONS: ReadonlyMap<string, DonateSection> = new Map([
  ...DONATE_SECTIONS.map((section) => [section, section] as const),
  ['history-donate', 'historyTicker'],
  ['voice-donate', 'voiceDonate'],
]);

/** The section that holds the settings behind an item's, a layer's or the section's own id. */
export function donateSectionOf(id: string): DonateSection | undefined {
  // 'donate-popup' becomes the layer 'popup' and then the section 'popup'. 'donate-goal' stays as
  // it is and finds no section, so callers must expect undefined.
  return SECTIONS.get(layerIdOf(id));
}

/** The record with a default for every key that it lacks. */
export function completeDonateEffects(record: Fields): DonateEffects {
  const defaults = DEFAULT_DONATE_EFFECTS_STATE;
  // Nothing but the boolean false turns the petals off; a missing key or the string 'false' leaves
  // them on.
  const sakuraEnabled = record.sakuraEnabled !== false;
  // Stored keys win over defaults, and keys unknown to the defaults are carried along. The merge
  // is one level deep, and stored values are not checked: { width: 500 } for the popup changes the
  // width and keeps the height of 210.
  const section = (name: DonateSection) => ({ ...defaults[name], ...fieldsOf(record[name]) });
  const { scale, speechTemplate } = record;
  // Top-level keys not named below are dropped, unlike extra keys inside a section. The enabled
  // key of sakura has to follow the spread, or a stored one would override the switch.
  return {
    scale: numberOf(scale) || defaults.scale,
    resolutionMode: record.resolutionMode === 'legacy' ? 'legacy' : '9:16',
    sakuraEnabled,
    sakura: { ...section('sakura'), enabled: sakuraEnabled },
    speechTemplate: typeof speechTemplate === 'string' ? speechTemplate : defaults.speechTemplate,
    popup: section('popup'),
    topDonate: section('topDonate'),
    historyTicker: section('historyTicker'),
    voiceDonate: section('voiceDonate'),
  };
}
