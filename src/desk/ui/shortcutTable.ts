import { NAV_ITEMS } from '../../interface/ui/navigation.ts';

export interface ShortcutRow {
  readonly keys: string;
  readonly scope: string;
  readonly desc: string;
}

const EVERYWHERE = 'Toàn ứng dụng';
const ON_THE_STAGE = 'Mục 3 (Bố cục)';

const SECTIONS = [
  '🏠 Tổng quan & Sơ đồ tính năng',
  '📡 Phát LIVE & Đồng bộ LIVE Studio',
  '📐 Bố cục màn hình (Kéo thả vị trí)',
  '🧩 Kho tiện ích & AI (24 tiện ích)',
  '✨ AI Effect Studio (Video & Avatar bám mục tiêu)',
  '💳 Thanh toán QR (Ngân hàng & SePay)',
  '⚙️ Cài đặt & Hỗ trợ',
];

/** Every key of the desk, for those who look them up. */
export const SHORTCUT_TABLE: readonly ShortcutRow[] = [
  ...NAV_ITEMS.map(({ num }, index) => ({
    keys: `Alt + ${num}`,
    scope: EVERYWHERE,
    desc: `Chuyển sang Mục ${num}: ${SECTIONS[index]}`,
  })),
  {
    keys: 'Ctrl + K',
    scope: EVERYWHERE,
    desc: 'Mở hộp 🔍 Tìm nhanh tính năng (chỉ rõ nằm ở mục nào)',
  },
  { keys: 'F1', scope: EVERYWHERE, desc: 'Mở bảng 🗺️ Sơ đồ tính năng & Tra cứu phím tắt' },
  {
    keys: 'Alt + C',
    scope: EVERYWHERE,
    desc: '📋 Sao chép nhanh link Overlay bảo mật (#overlay_token)',
  },
  { keys: 'Alt + O', scope: EVERYWHERE, desc: '📺 Mở cửa sổ xem trước màn hình Overlay' },
  { keys: 'Alt + A', scope: EVERYWHERE, desc: '🤖 Mở ngay bảng cài đặt Trợ lý TikTok AI' },
  {
    keys: 'Alt + T',
    scope: EVERYWHERE,
    desc: '🎁 Bắn thử 5 Hoa hồng lên màn hình LIVE để kiểm tra',
  },
  {
    keys: 'Ctrl + S',
    scope: ON_THE_STAGE,
    desc: '💾 Lưu ngay bố cục màn hình hiện tại lên máy chủ',
  },
  {
    keys: 'Ctrl + Z / Ctrl + Y',
    scope: ON_THE_STAGE,
    desc: '↩️ Hoàn tác / ↪️ Làm lại thao tác di chuyển hoặc đổi cỡ',
  },
  {
    keys: '↑ ↓ ← → (Giữ Shift ×5)',
    scope: ON_THE_STAGE,
    desc: '🎯 Dịch chuyển chính xác từng phần trăm vị trí mục đang chọn',
  },
  { keys: 'Esc', scope: EVERYWHERE, desc: '✖️ Đóng hộp thoại hoặc ngăn cài đặt đang mở' },
];
