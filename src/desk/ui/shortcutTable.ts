/*
 * Builds the rows of the shortcut table. The keys come from the command tables, so a changed key
 * shows here without an edit, while scopes and descriptions are written by hand and must be kept
 * in step with the commands. The rows for the arrow keys and Escape have no command behind them,
 * so their keys are plain text too.
 */
import type { Command } from '../../interface/ui/command.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { sections } from '../../interface/ui/navigation.ts';
import { stageCommands } from '../../layout/ui/stageCommands.ts';

export interface ShortcutRow {
  /**
   * Text for display, not a key that a command could be matched against.
   */
  readonly keys: string;
  readonly scope: string;
  readonly desc: string;
}

const EVERYWHERE = 'Toàn ứng dụng';
const ON_THE_STAGE = 'Mục 3 (Bố cục)';

/**
 * Shows the first key only: "Ctrl+K" becomes "Ctrl + K", and further keys of the command stay
 * unmentioned. A command without keys gives an empty text, since the optional chain skips the
 * replacement too.
 */
const keysText = ({ keys }: Command) => keys?.[0].replaceAll('+', ' + ') ?? '';

const everywhere = (command: Command, desc: string): ShortcutRow => ({
  keys: keysText(command),
  scope: EVERYWHERE,
  desc,
});

/**
 * Takes a list so that a pair shares one row: keys "Ctrl+Z" and "Ctrl+Y" would read "Ctrl + Z /
 * Ctrl + Y", in the order given.
 */
const onTheStage = (commands: readonly Command[], desc: string): ShortcutRow => ({
  keys: commands.map(keysText).join(' / '),
  scope: ON_THE_STAGE,
  desc,
});

/** Every key of the desk, for those who look them up. */
export const SHORTCUT_TABLE: readonly ShortcutRow[] = [
  everywhere(sections.dashboard, 'Chuyển sang Mục 1: 🏠 Tổng quan & Sơ đồ tính năng'),
  everywhere(sections.live, 'Chuyển sang Mục 2: 📡 Phát LIVE & Đồng bộ LIVE Studio'),
  everywhere(sections.layout, 'Chuyển sang Mục 3: 📐 Bố cục màn hình (Kéo thả vị trí)'),
  everywhere(sections.widgets, 'Chuyển sang Mục 4: 🧩 Kho tiện ích & AI (24 tiện ích)'),
  everywhere(
    sections['ai-studio'],
    'Chuyển sang Mục 5: ✨ AI Effect Studio (Video & Avatar bám mục tiêu)',
  ),
  everywhere(sections.payment, 'Chuyển sang Mục 6: 💳 Thanh toán QR (Ngân hàng & SePay)'),
  everywhere(sections.settings, 'Chuyển sang Mục 7: ⚙️ Cài đặt & Hỗ trợ'),
  everywhere(deskCommands.find, 'Mở hộp 🔍 Tìm nhanh tính năng (chỉ rõ nằm ở mục nào)'),
  everywhere(deskCommands.showMap, 'Mở bảng 🗺️ Sơ đồ tính năng & Tra cứu phím tắt'),
  everywhere(deskCommands.copyOverlay, '📋 Sao chép nhanh link Overlay bảo mật (#overlay_token)'),
  everywhere(deskCommands.openOverlay, '📺 Mở cửa sổ xem trước màn hình Overlay'),
  everywhere(deskCommands.setUpTikTokAi, '🤖 Mở ngay bảng cài đặt Trợ lý TikTok AI'),
  everywhere(deskCommands.testGift, '🎁 Bắn thử 5 Hoa hồng lên màn hình LIVE để kiểm tra'),
  onTheStage([stageCommands.save], '💾 Lưu ngay bố cục màn hình hiện tại lên máy chủ'),
  onTheStage(
    [stageCommands.undo, stageCommands.redo],
    '↩️ Hoàn tác / ↪️ Làm lại thao tác di chuyển hoặc đổi cỡ',
  ),
  {
    keys: '↑ ↓ ← → (Giữ Shift ×10)',
    scope: ON_THE_STAGE,
    desc: '🎯 Dịch chuyển chính xác từng pixel vị trí mục đang chọn',
  },
  { keys: 'Esc', scope: EVERYWHERE, desc: '✖️ Đóng hộp thoại hoặc ngăn cài đặt đang mở' },
];
