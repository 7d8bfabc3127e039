import { closeFeatureDrawer } from './dialogs.ts';
import { showShortcutToast } from './notices.ts';
import { NOTHING_ABOVE, type PageId, view } from './view.ts';

/** One section of the desk. */
export interface NavItem {
  readonly num: number;
  readonly id: PageId;
  readonly icon: string;
  readonly label: string;
  readonly shortLabel: string;
  readonly desc: string;
  readonly shortcut: string;
  /** What one finds there, in a sentence. */
  readonly insideSummary: string;
}

export const NAV_ITEMS: readonly NavItem[] = [
  {
    num: 1,
    id: 'dashboard',
    icon: '🏠',
    label: '1. Tổng quan & Sơ đồ',
    shortLabel: 'Tổng quan',
    desc: 'Sơ đồ tính năng • 5 bước lên sóng',
    shortcut: 'Alt+1',
    insideSummary:
      'Bản đồ chỉ rõ mục nào nằm ở đâu, kiểm tra 5 bước trước khi LIVE, doanh thu hôm nay',
  },
  {
    num: 2,
    id: 'live',
    icon: '📡',
    label: '2. Phát LIVE',
    shortLabel: 'Phát LIVE',
    desc: 'TikTok @username • Studio 1080×1920',
    shortcut: 'Alt+2',
    insideSummary:
      'Nhập @username TikTok để bắt sự kiện, tự động chèn nguồn Overlay chuẩn 1080×1920 vào TikTok LIVE Studio',
  },
  {
    num: 3,
    id: 'layout',
    icon: '📐',
    label: '3. Bố cục màn hình',
    shortLabel: 'Bố cục',
    desc: 'Kéo thả vị trí • Kích thước • Thử quà',
    shortcut: 'Alt+3',
    insideSummary:
      'Kéo thả trực quan vị trí & kích thước 24 lớp hiển thị, icon con Hũ quà / Đếm giờ, Hiệu ứng Donate',
  },
  {
    num: 4,
    id: 'widgets',
    icon: '🧩',
    label: '4. Kho tiện ích & AI',
    shortLabel: 'Tiện ích & AI',
    desc: '24 hiệu ứng • Giọng đọc • TikTok AI',
    shortcut: 'Alt+4',
    insideSummary:
      'Bật/tắt 24 tiện ích, điều khiển nhanh Đếm giờ & Hũ quà, Giọng đọc TTS, Lọc từ cấm & Trợ lý TikTok AI',
  },
  {
    num: 5,
    id: 'ai-studio',
    icon: '✨',
    label: '5. AI Effect Studio',
    shortLabel: 'AI Effect Studio',
    desc: 'Video • Avatar bám mục tiêu • Rule 26/27',
    shortcut: 'Alt+5',
    insideSummary:
      'Tải video, AI nhận dạng bóng hoặc chọn mục tiêu khác, bám avatar/ảnh, xem trước và Publish hiệu ứng vào rule 26 / 27',
  },
  {
    num: 6,
    id: 'payment',
    icon: '💳',
    label: '6. Thanh toán QR',
    shortLabel: 'Thanh toán',
    desc: 'Ngân hàng • Mã VietQR • SePay',
    shortcut: 'Alt+6',
    insideSummary:
      'Cài đặt số tài khoản nhận tiền, mẫu mã VietQR trên sóng LIVE và SePay tự động báo tiền về',
  },
  {
    num: 7,
    id: 'settings',
    icon: '⚙️',
    label: '7. Cài đặt & Hỗ trợ',
    shortLabel: 'Cài đặt app',
    desc: 'Cập nhật • Liên hệ',
    shortcut: 'Alt+7',
    insideSummary: 'Kiểm tra cập nhật tự động, đổi giao diện Sáng/Tối, chẩn đoán & liên hệ Zalo',
  },
];

/** A section's own name, for the first line of its page. */
export const sectionName = (id: PageId) => NAV_ITEMS.find((item) => item.id === id)?.label ?? '';

/** Shows a section and closes what lies over the pages. A shortcut that led here is named in the toast. */
export function switchPage(id: PageId, shortcut = ''): void {
  closeFeatureDrawer();
  view.set({ ...NOTHING_ABOVE, activePage: id });
  const section = NAV_ITEMS.find((item) => item.id === id);
  if (section && shortcut) {
    showShortcutToast(`⌨️ ${shortcut} → Đã chuyển sang ${section.icon} ${section.label}`);
  }
}
