/*
 * Holds the entries of the quick search and finds them by words. Sections, hand-written tools and
 * widgets are brought into one shape and joined in that order, which is also the order of
 * suggestions and of equally good hits. When the module loads, the text of each entry is folded
 * once; searchEntries then folds the query in the same way and compares plain substrings. Each
 * entry carries its own command, so a result needs no further lookup to be run.
 */
import type { Offer } from '../../interface/ui/command.ts';
import { adminPage, deskCommands, liveStep, settingsOf } from '../../interface/ui/deskCommands.ts';
import { NAV_ITEMS, sections } from '../../interface/ui/navigation.ts';
import { foldVietnamese } from '../../lib/foldVietnamese.ts';
import { WIDGETS } from '../../widgets/catalogue.ts';

/**
 * The command to run, and the optional shortcut, come from Offer; the fields here are for showing
 * and finding an entry.
 */
export interface QuickSearchEntry extends Offer {
  /**
   * The prefixes nav-, tool- and widget- keep the three sources from sharing an id.
   */
  readonly id: string;
  /**
   * Not searched, so an emoji in a query matches only where a searched text contains it too.
   */
  readonly icon: string;
  /**
   * Besides being searched, the title alone decides whether an entry counts as called by the
   * query.
   */
  readonly title: string;
  /**
   * Searched like the title, but a hit here doesn't lift the entry to the front.
   */
  readonly subtitle: string;
  /** Where the function lives. */
  readonly whereBadge: string;
  /** Further words to find it by. */
  readonly keywords: string;
}

/**
 * Several tools may share a command: the bank and SePay entries both open the payment section and
 * differ only in what they say and which words find them. The order matters, since an empty query
 * shows the list from its start.
 */
const TOOLS: readonly QuickSearchEntry[] = [
  {
    id: 'tool-tiktok-ai',
    icon: '🤖',
    title: 'Trợ lý TikTok AI (Chào người vào, Cảm ơn quà, AI trả lời chat)',
    subtitle:
      'Cấu hình nhân vật AI, giọng đọc AI, kịch bản tự động tương tác trên sóng TikTok LIVE',
    whereBadge: 'Mục 4 • Tiện ích & AI',
    keywords: 'tiktok ai tro ly ao bot chat tu dong chao khach cam on qua giong ai',
    command: deskCommands.setUpTikTokAi,
  },
  {
    id: 'tool-tiktok-connect',
    icon: '📡',
    title: 'Kết nối kênh TikTok LIVE (@username)',
    subtitle: 'Nhập ID TikTok để bắt bình luận, quà tặng, thả tim và người theo dõi mới',
    whereBadge: 'Mục 2 • Phát LIVE',
    shortcut: 'Alt+2',
    keywords: 'ket noi tiktok live username id phong live bat dau live',
    command: liveStep(1),
  },
  {
    id: 'tool-studio-1080',
    icon: '🎬',
    title: 'Đồng bộ nguồn TikTok LIVE Studio chuẩn 1080×1920',
    subtitle:
      'Tự động thêm hoặc sửa kích thước khung trình duyệt trong TikTok LIVE Studio không lệch vị trí',
    whereBadge: 'Mục 2 • Phát LIVE (Bước 2)',
    shortcut: 'Alt+2',
    keywords: 'tiktok live studio 1080 1920 chuan hoa nguon link browser source',
    command: liveStep(2),
  },
  {
    id: 'tool-bank-qr',
    icon: '🏦',
    title: 'Cài đặt Ngân hàng & Mã QR Donate (VietQR)',
    subtitle:
      'Đổi ngân hàng, số tài khoản, tên chủ tài khoản và giao diện mã QR hiển thị trên LIVE',
    whereBadge: 'Mục 6 • Thanh toán QR',
    keywords: 'ngan hang vietqr ma qr stk so tai khoan chuyen khoan banking',
    command: sections.payment,
  },
  {
    id: 'tool-sepay',
    icon: '⚡',
    title: 'Tự động báo chuyển khoản SePay Webhook',
    subtitle: 'Tự động nổ thông báo và đọc tên người chuyển khoản ngân hàng theo thời gian thực',
    whereBadge: 'Mục 6 • Thanh toán QR',
    keywords: 'sepay webhook tu dong bao tien chuyen khoan ngan hang',
    command: sections.payment,
  },
  {
    id: 'tool-voice-tts',
    icon: '🎤',
    title: 'Giọng đọc tiếng Việt (TTS) & Âm thanh thông báo',
    subtitle: 'Chọn giọng đọc Google/AI, tốc độ đọc, âm lượng và nhạc chuông khi có người ủng hộ',
    whereBadge: 'Mục 4 • Tiện ích & AI',
    shortcut: 'Alt+4',
    keywords: 'giong doc tts am thanh doc ten donate tieng viet loa',
    command: adminPage({ title: '🎤 Giọng đọc & Âm thanh', routeKey: 'nav:speech' }),
  },
  {
    id: 'tool-comment-tts',
    icon: '📖',
    title: 'Đọc bình luận TikTok tự động (Chat TTS)',
    subtitle: 'Tự động đọc to bình luận của người xem trên phòng LIVE TikTok',
    whereBadge: 'Mục 4 • Tiện ích & AI',
    shortcut: 'Alt+4',
    keywords: 'doc binh luan chat tiktok tu dong tts',
    command: adminPage({ title: '📖 Đọc bình luận TikTok', pagePath: '/admin/docbinhluan/' }),
  },
  {
    id: 'tool-keyword-filter',
    icon: '🛡️',
    title: 'Bộ lọc từ cấm & Chặn spam nội dung nhạy cảm',
    subtitle:
      'Ẩn hoặc thay thế các từ ngữ vi phạm tiêu chuẩn cộng đồng trước khi hiện lên màn hình',
    whereBadge: 'Mục 4 • Tiện ích & AI',
    shortcut: 'Alt+4',
    keywords: 'tu cam loc tu chan spam bao ve vi pham',
    command: adminPage({ title: '🛡️ Bộ lọc từ cấm', routeKey: 'nav:filter' }),
  },
  {
    id: 'tool-history',
    icon: '📜',
    title: 'Lịch sử ủng hộ & Danh sách người tặng quà',
    subtitle:
      'Xem lại chi tiết các lượt chuyển khoản và tặng quà trong phiên LIVE, phát lại thông báo',
    whereBadge: 'Mục 1 • Tổng quan',
    shortcut: 'Alt+1',
    keywords: 'lich su ung ho danh sach donate thong ke doanh thu',
    command: adminPage({ title: '📜 Lịch sử ủng hộ', routeKey: 'tab:history' }),
  },
  {
    id: 'tool-copy-overlay',
    icon: '📋',
    title: 'Sao chép link Overlay tổng (#overlay_token)',
    subtitle:
      'Copy đường dẫn màn hình hiển thị có mã bảo mật để dán vào OBS hoặc TikTok LIVE Studio',
    whereBadge: 'Thanh trên cùng',
    keywords: 'sao chep copy link overlay obs url token',
    command: deskCommands.copyOverlay,
  },
  {
    id: 'tool-test-gift',
    icon: '🎁',
    title: 'Bắn thử 5 Hoa hồng lên màn hình LIVE',
    subtitle:
      'Kiểm tra ngay hiệu ứng hình ảnh, hũ quà, đếm giờ và âm thanh mà không cần đợi người tặng thật',
    whereBadge: 'Mục 3 • Bố cục màn hình',
    keywords: 'ban qua thu test hoa hong kiem tra hieu ung',
    command: deskCommands.testGift,
  },
  {
    id: 'tool-updater',
    icon: '🔄',
    title: 'Kiểm tra cập nhật phiên bản mới',
    subtitle: 'Cập nhật ứng dụng từ xa và đổi giao diện Sáng/Tối',
    whereBadge: 'Mục 7 • Cài đặt & Hỗ trợ',
    keywords: 'cap nhat update phien ban moi sang toi theme',
    command: sections.settings,
  },
];

/** Everything that can be found: the sections, the tools, and every widget. */
const QUICK_SEARCH_ENTRIES: readonly QuickSearchEntry[] = [
  ...NAV_ITEMS.map((section) => ({
    id: `nav-${section.id}`,
    icon: section.icon,
    title: section.label,
    subtitle: section.insideSummary,
    whereBadge: `Mục ${section.num} (${section.keys[0]})`,
    keywords: `${section.desc} muc ${section.num}`,
    command: section,
  })),
  ...TOOLS,
  ...WIDGETS.map(
    (widget): QuickSearchEntry => ({
      id: `widget-${widget.id}`,
      icon: widget.icon,
      title: widget.name,
      subtitle: `${widget.description} — Bấm để chỉnh cài đặt chi tiết hoặc kéo thả vị trí ở Mục 3 (Alt+3)`,
      whereBadge: 'Mục 3 (Alt+3) & Mục 4 (Alt+4)',
      shortcut: 'Alt+4',
      keywords: `${widget.id} ${widget.group} tien ich widget`,
      command: settingsOf(widget.id),
    }),
  ),
];

/**
 * Folded once here rather than on each keystroke. The entries never change afterwards, so the
 * copies can't go stale.
 */
const SEARCHABLE = QUICK_SEARCH_ENTRIES.map((entry) => {
  // The icon and shortcut stay out of the text; a key is found only where a badge or another
  // searched field spells it out.
  const { title, subtitle, keywords, whereBadge } = entry;
  return {
    entry,
    name: foldVietnamese(title),
    text: foldVietnamese([title, subtitle, keywords, whereBadge].join(' ')),
  };
});

/**
 * After the seven sections this leaves room for eleven tools. Another section would push the last
 * suggested tool out, and the test expects this number.
 */
const SUGGESTED = 18;

/**
 * The entries with every word of the query, in any order and without regard to marks. What is called by the query
 * comes first: whoever types a name and presses Enter means that one.
 */
export function searchEntries(query: string): readonly QuickSearchEntry[] {
  // Must be the same folding as in SEARCHABLE, otherwise marks or case in the query would prevent
  // a match.
  const wanted = foldVietnamese(query);
  // Needed as a case of its own: an empty word is part of any text, so the search below would
  // return every entry instead of a short list.
  if (!wanted) return QUICK_SEARCH_ENTRIES.slice(0, SUGGESTED);

  // Split at any run of white space, so "qr ngân hàng" becomes "qr", "ngan" and "hang".
  const words = wanted.split(/\s+/);
  // Each word must occur somewhere in the text, also inside a longer word: "ai" is found in "tai"
  // as well. More words can therefore only narrow the result.
  const found = SEARCHABLE.filter(({ text }) => words.every((word) => text.includes(word)));
  // Compares the whole query, not its words. The order of words makes no difference to what is
  // found, but it does to what comes first: "ngan hang" lifts the bank entry, "hang ngan" does
  // not.
  const isNamed = ({ name }: { readonly name: string }) => name.includes(wanted);
  // Two passes over the same hits, so none is lost or doubled, and each group keeps the order of
  // the table. For "hũ quà" the gift jar widget comes before the test gift tool, which mentions
  // the jar only in its subtitle.
  return [...found.filter(isNamed), ...found.filter((hit) => !isNamed(hit))].map(
    ({ entry }) => entry,
  );
}

/** Searches to begin with. */
export const QUICK_SEARCH_CHIPS = [
  { label: '🤖 TikTok AI', q: 'tiktok ai' },
  { label: '🎤 Giọng đọc TTS', q: 'giong doc' },
  { label: '🏺 Hũ quà nổ hũ', q: 'hu qua' },
  { label: '⏱️ Đếm giờ Subathon', q: 'dem gio' },
  { label: '🏦 Ngân hàng & QR', q: 'ngan hang' },
  { label: '🎬 Studio 1080×1920', q: '1080' },
  { label: '🏆 Top Donate', q: 'xep hang' },
] as const;
