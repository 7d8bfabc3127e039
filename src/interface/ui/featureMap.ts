/*
 * Holds a fixed table that pairs each task a user may look for with the command that leads there
 * and words for where it sits. Nothing is worked out while the table is read: calls such as
 * `liveStep(1)` and `settingsOf('popup')` run once, when the module loads, and their results are
 * kept in the items. Most commands come ready from the desk's commands or the navigation's
 * sections, so an item only points at them and several may share one. The exception moves the
 * page, the selection and the stage itself, in its own `run`.
 */
import type { Offer } from './command.ts';
import { adminPage, deskCommands, liveStep, settingsOf } from './deskCommands.ts';
import { sections, switchPage } from './navigation.ts';
import { select, stage } from './stage.ts';

/**
 * What is run and the optional shortcut come from `Offer`; this adds only what is needed to find
 * and show the item. Items without a `shortcut`, such as the one that copies the overlay link,
 * simply leave it out.
 */
export interface FeatureMapItem extends Offer {
  /**
   * Unique across all groups, not just within its own. The command can't stand in for it:
   * `map-bank-qr` and `map-sepay` both run `sections.payment`.
   */
  readonly id: string;
  readonly icon: string;
  /**
   * Plain text, with any numbers in it typed by hand; nothing here counts them.
   */
  readonly label: string;
  /**
   * Written by hand and not derived from `command`, so whoever changes one has to check the other.
   * It need not name a section: the test gift says it is found in the whole app.
   */
  readonly where: string;
}

/**
 * A group carries no command of its own; only its items lead anywhere.
 */
export interface FeatureMapGroup {
  readonly id: string;
  readonly icon: string;
  /**
   * The leading number is part of the text, so moving a group means renumbering the titles. It
   * counts the groups, not the sections: group 1 belongs to section 2.
   */
  readonly title: string;
  /**
   * Section and keys in one string, which may cover two sections, as the payment group does with 6
   * and 7.
   */
  readonly sectionBadge: string;
  readonly desc: string;
  readonly items: readonly FeatureMapItem[];
}

/** Where to set what, by task. */
export const FEATURE_MAP_GROUPS: readonly FeatureMapGroup[] = [
  {
    id: 'group-live',
    icon: '🚀',
    title: '1. Kết nối TikTok & Đưa lên LIVE Studio',
    sectionBadge: 'Mục 2 • Alt+2',
    desc: 'Dành cho lúc bắt đầu buổi phát trực tiếp',
    items: [
      {
        id: 'map-tiktok-connect',
        icon: '📡',
        label: 'Nhập @username TikTok & Bắt đầu nhận sự kiện',
        where: 'Mục 2. Phát LIVE',
        shortcut: 'Alt+2',
        command: liveStep(1),
      },
      {
        id: 'map-studio-1080',
        icon: '🎬',
        label: 'Tự động chèn Overlay chuẩn 1080×1920 vào LIVE Studio',
        where: 'Mục 2. Phát LIVE (Bước 2)',
        shortcut: 'Alt+2',
        command: liveStep(2),
      },
      {
        id: 'map-copy-overlay',
        icon: '📋',
        label: 'Sao chép nhanh link Overlay (#overlay_token)',
        where: 'Thanh trên cùng',
        command: deskCommands.copyOverlay,
      },
      {
        id: 'map-test-gift',
        icon: '🎁',
        label: 'Bắn thử 5 Hoa hồng kiểm tra hình ảnh & âm thanh',
        where: 'Toàn ứng dụng',
        command: deskCommands.testGift,
      },
    ],
  },
  {
    id: 'group-layout',
    icon: '📐',
    title: '2. Chỉnh vị trí, kích thước & Hiệu ứng Donate',
    sectionBadge: 'Mục 3 • Alt+3',
    desc: 'Kéo thả trực quan các khung hiển thị trên màn hình LIVE',
    items: [
      {
        id: 'map-layout-stage',
        icon: '🖼️',
        label: 'Kéo thả vị trí & phóng to/thu nhỏ 24 lớp hiển thị',
        where: 'Mục 3. Bố cục màn hình',
        command: sections.layout,
      },
      {
        id: 'map-donate-alert',
        icon: '💸',
        label: 'Chỉnh Thông báo Ủng hộ (Popup Alert, Chữ chạy, Giọng đọc)',
        where: 'Mục 3. Bố cục → Hiệu ứng Donate',
        shortcut: 'Alt+3',
        command: settingsOf('popup'),
      },
      {
        id: 'map-top-donate',
        icon: '🏆',
        label: 'Chỉnh Bảng Xếp Hạng Top Donate & Mục Tiêu Donate',
        where: 'Mục 3. Bố cục → Lớp hiển thị',
        shortcut: 'Alt+3',
        command: settingsOf('leaderboard'),
      },
      {
        id: 'map-subitems',
        icon: '🧩',
        label: 'Kéo thả từng icon quà trong Đếm giờ & phụ kiện Hũ quà',
        where: 'Mục 3. Bố cục → Khung kéo thả',
        shortcut: 'Alt+3',
        command: {
          // Written out here because it takes three steps, where the other items use a command
          // that exists already.
          run() {
            switchPage('layout');
            // The same id that the time game's own item hands to `settingsOf`, but there it goes
            // with the widgets page and here with the layout page.
            select('time-game');
            // Set to true, not flipped, so running the command a second time leaves the small
            // parts shown.
            stage.set({ showSubItems: true });
          },
        },
      },
    ],
  },
  {
    id: 'group-widgets-ai',
    icon: '🎮',
    title: '3. Tiện ích, Giọng đọc & TikTok AI',
    sectionBadge: 'Mục 4 • Alt+4',
    desc: 'Hiệu ứng, Giọng đọc & Trợ lý AI',
    items: [
      {
        id: 'map-ai-effect-studio',
        icon: '✨',
        label: 'AI Effect Studio (Video, bám avatar/ảnh và hiệu ứng 26 / 27)',
        where: 'Mục 5. AI Effect Studio',
        command: sections['ai-studio'],
      },
      {
        id: 'map-tiktok-ai',
        icon: '🤖',
        label: 'Trợ lý TikTok AI (Chào khách, cảm ơn quà, trả lời bình luận)',
        where: 'Mục 4. Tiện ích & AI (hoặc Menu trái)',
        command: deskCommands.setUpTikTokAi,
      },
      {
        id: 'map-time-game',
        icon: '⏱️',
        label: 'Trò chơi Đếm giờ (Subathon cộng/trừ giây khi tặng quà)',
        where: 'Mục 4. Kho tiện ích & AI',
        shortcut: 'Alt+4',
        command: settingsOf('time-game', 'widgets'),
      },
      {
        id: 'map-gift-jar',
        icon: '🏺',
        label: 'Hũ Quà Tặng (Tích lũy quà & Nổ hũ Jackpot)',
        where: 'Mục 4. Kho tiện ích & AI',
        shortcut: 'Alt+4',
        command: settingsOf('gift-jar', 'widgets'),
      },
      {
        id: 'map-voice-tts',
        icon: '🔊',
        label: 'Giọng đọc tiếng Việt (TTS), Đọc bình luận & Lọc từ cấm',
        where: 'Mục 4. Kho tiện ích & AI',
        shortcut: 'Alt+4',
        command: adminPage({
          title: '🎤 Giọng đọc & Âm thanh (TTS)',
          routeKey: 'nav:speech',
        }),
      },
    ],
  },
  {
    id: 'group-payment-system',
    icon: '💳',
    title: '4. Ngân hàng VietQR, SePay & Hệ thống',
    sectionBadge: 'Mục 6 & 7 • Alt+6 / Alt+7',
    desc: 'Nhận donate chuyển khoản tự động',
    items: [
      {
        id: 'map-bank-qr',
        icon: '🏦',
        label: 'Cài số tài khoản Ngân hàng & Mẫu mã VietQR trên sóng',
        where: 'Mục 6. Thanh toán QR',
        command: sections.payment,
      },
      {
        id: 'map-sepay',
        icon: '⚡',
        label: 'Kết nối SePay tự động đọc tên & số tiền khi có chuyển khoản',
        where: 'Mục 6. Thanh toán QR',
        command: sections.payment,
      },
      {
        id: 'map-updater-theme',
        icon: '🔄',
        label: 'Kiểm tra cập nhật phiên bản mới & Giao diện Sáng/Tối',
        where: 'Mục 7. Cài đặt & Hỗ trợ',
        command: sections.settings,
      },
      {
        id: 'map-contact-support',
        icon: '💬',
        label: 'Liên hệ Hỗ trợ kỹ thuật Zalo / TikTok Admin',
        where: 'Mục 7. Cài đặt & Hỗ trợ',
        shortcut: 'Alt+7',
        command: deskCommands.contactSupport,
      },
    ],
  },
];
