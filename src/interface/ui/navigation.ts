/*
 * Switches between the sections of the desk and holds the table that describes them. Each entry
 * passes through one builder, which derives its shortcuts from its number and its command from its
 * page id, so a shortcut and a command lead to the same place. Switching writes the shared view
 * state, which also empties the open dialogs. Showing a layer is such a switch to the layout page,
 * followed by a selection on the stage.
 */
import type { Command } from './command.ts';
import { select } from './stage.ts';
import { type PageId, view } from './view.ts';

/** One section of the desk, and the command that leads there. */
export interface NavItem extends Command {
  /**
   * The digit in both shortcuts: 3 gives Alt+3 and Ctrl+3. The label carries its number as text of
   * its own, so the two have to be changed together.
   */
  readonly num: 1 | 2 | 3 | 4 | 5 | 6 | 7;
  readonly id: PageId;
  readonly icon: string;
  readonly label: string;
  readonly shortLabel: string;
  readonly desc: string;
  /** What one finds there, in a sentence. */
  readonly insideSummary: string;
  readonly keys: NonNullable<Command['keys']>;
}

/** Shows a section and closes what lies over the pages. */
export function switchPage(id: PageId): void {
  // Page and dialogs change in one call, so no dialog of the page before is left over the new one.
  view.set({ activePage: id, dialogs: [] });
}

/** Whoever walks through the sections by keyboard goes on undisturbed: no page that opens takes the focus. */
export const isWalkingSections = (): boolean =>
  document.activeElement?.matches('nav :focus-visible') ?? false;

/** Shows a layer on the stage, selected. */
export function showOnStage(layerId: string): void {
  switchPage('layout');
  select(layerId);
}

/**
 * Entries cannot bring their own keys or run: the type leaves both out, and they are filled in
 * here after the spread.
 */
function section(item: Omit<NavItem, 'keys' | 'run'>): NavItem {
  return {
    ...item,
    keys: [`Alt+${item.num}`, `Ctrl+${item.num}`],
    run(say) {
      switchPage(item.id);
      say(`Đã chuyển sang ${item.icon} ${item.label}`);
    },
  };
}

/**
 * The Record type demands an entry for each PageId, but does not tie the key to the id inside, so
 * both must be written alike. The order of writing counts too: Object.values returns these keys as
 * they were inserted.
 */
export const sections: Readonly<Record<PageId, NavItem>> = {
  dashboard: section({
    num: 1,
    id: 'dashboard',
    icon: '🏠',
    label: '1. Tổng quan & Sơ đồ',
    shortLabel: 'Tổng quan',
    desc: 'Sơ đồ tính năng • 5 bước lên sóng',
    insideSummary:
      'Bản đồ chỉ rõ mục nào nằm ở đâu, kiểm tra 5 bước trước khi LIVE, doanh thu hôm nay',
  }),
  live: section({
    num: 2,
    id: 'live',
    icon: '📡',
    label: '2. Phát LIVE',
    shortLabel: 'Phát LIVE',
    desc: 'TikTok @username • Studio 1080×1920',
    insideSummary:
      'Nhập @username TikTok để bắt sự kiện, tự động chèn nguồn Overlay chuẩn 1080×1920 vào TikTok LIVE Studio',
  }),
  layout: section({
    num: 3,
    id: 'layout',
    icon: '📐',
    label: '3. Bố cục màn hình',
    shortLabel: 'Bố cục',
    desc: 'Kéo thả vị trí • Kích thước • Thử quà',
    insideSummary:
      'Kéo thả trực quan vị trí & kích thước 24 lớp hiển thị, icon con Hũ quà / Đếm giờ, Hiệu ứng Donate',
  }),
  widgets: section({
    num: 4,
    id: 'widgets',
    icon: '🧩',
    label: '4. Kho tiện ích & AI',
    shortLabel: 'Tiện ích & AI',
    desc: '24 hiệu ứng • Giọng đọc • TikTok AI',
    insideSummary:
      'Bật/tắt 24 tiện ích, điều khiển nhanh Đếm giờ & Hũ quà, Giọng đọc TTS, Lọc từ cấm & Trợ lý TikTok AI',
  }),
  'ai-studio': section({
    num: 5,
    id: 'ai-studio',
    icon: '✨',
    label: '5. AI Effect Studio',
    shortLabel: 'AI Effect Studio',
    desc: 'Video • Avatar bám mục tiêu • Rule 26/27',
    insideSummary:
      'Tải video, AI nhận dạng bóng hoặc chọn mục tiêu khác, bám avatar/ảnh, xem trước và Publish hiệu ứng vào rule 26 / 27',
  }),
  payment: section({
    num: 6,
    id: 'payment',
    icon: '💳',
    label: '6. Thanh toán QR',
    shortLabel: 'Thanh toán',
    desc: 'Ngân hàng • Mã VietQR • SePay',
    insideSummary:
      'Cài đặt số tài khoản nhận tiền, mẫu mã VietQR trên sóng LIVE và SePay tự động báo tiền về',
  }),
  settings: section({
    num: 7,
    id: 'settings',
    icon: '⚙️',
    label: '7. Cài đặt & Hỗ trợ',
    shortLabel: 'Cài đặt app',
    desc: 'Cập nhật • Liên hệ',
    insideSummary: 'Kiểm tra cập nhật tự động, đổi giao diện Sáng/Tối, chẩn đoán & liên hệ Zalo',
  }),
};

/** In the order of their numbers. */
export const NAV_ITEMS = Object.values(sections);
