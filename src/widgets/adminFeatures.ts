/*
 * Holds the service's admin page as data and offers it to the desk in a reduced, searchable form.
 * ADMIN_PAGE lists the groups and their cards in order. When the module loads, the cards that the
 * visibility rules hide are taken out, one group gets a fitting title and groups left empty are
 * dropped. The search works on whatever groups it is given and returns the same shape, so a list
 * of results can be shown like the full one. Nothing here is changed after loading.
 */
import { FEATURE_VISIBILITY, type NavigationItem } from './featureVisibility.ts';

/** A settings card of the service's admin page, or a separate page of the service. */
export interface AdminFeature extends Omit<NavigationItem, 'id'> {
  /**
   * Shown to the user and also what the search looks in; cardQuery is not searched. A card carries
   * no id, and neither its widget nor its route is unique: three cards name "popup", and many
   * share one routeKey. Code that needs a key has to combine fields. Where a card leads comes from
   * the inherited fields: a routeKey, a pagePath or, for a few cards such as "Tu Tiên Online",
   * both.
   */
  readonly title: string;
  /** The text by which the admin page finds the card within its route. */
  readonly cardQuery?: string;
  /** The widget of the stage whose settings these are. */
  readonly widgetId?: string;
}

/**
 * The same shape serves the full page, the reduced page and the search results. The fields are
 * readonly, so narrowing a group means making a new one, never cutting its items in place.
 */
export interface AdminFeatureGroup {
  /**
   * Stays the same when the title changes. titleOf picks out "overlay-3d" by it, so renaming that
   * id in the data alone would leave the group with its old title.
   */
  readonly id: string;
  /**
   * Also a search term: when it contains the query, the group is found with all its cards. The
   * search sees the title after titleOf, so a group that has been renamed is found by its new name
   * and not by the old one.
   */
  readonly title: string;
  /**
   * Kept in the order of the admin page, since filtering does not reorder. Many titles carry that
   * page's own numbers, such as "9. 🎁 Hũ quà", so a card moved or renumbered there needs the same
   * change here. Neither ADMIN_FEATURE_GROUPS nor a search result contains a group with an empty
   * list.
   */
  readonly items: readonly AdminFeature[];
}

/** The whole admin page, as the service has it. */
const ADMIN_PAGE: readonly AdminFeatureGroup[] = [
  {
    id: 'general',
    title: '⚙️ Cài Đặt Chung & Thương Hiệu',
    items: [
      {
        title: '🚀 Hướng dẫn cài đặt ban đầu',
        routeKey: 'nav:home',
        cardQuery: 'hướng dẫn cài đặt ban đầu',
      },
      { title: '👤 Thông tin hiển thị', routeKey: 'nav:home', cardQuery: 'thông tin hiển thị' },
      { title: '🔗 Mạng xã hội', routeKey: 'nav:home', cardQuery: 'mạng xã hội' },
      { title: '🌐 Danh tính Website', routeKey: 'nav:home', cardQuery: 'danh tính website' },
      {
        title: '🖼️ Thương hiệu (Logo / Favicon / Banner)',
        routeKey: 'nav:home',
        cardQuery: 'thương hiệu',
      },
      { title: '🔍 SEO', routeKey: 'nav:home', cardQuery: 'seo' },
      { title: '📮 Footer / Liên hệ', routeKey: 'nav:home', cardQuery: 'footer' },
      {
        title: '🏷️ Branding hiển thị (Site Logo / Site Name)',
        routeKey: 'nav:home',
        cardQuery: 'branding hiển thị',
      },
      { title: '🎵 Nhạc nền / Giao diện', routeKey: 'nav:home', cardQuery: 'nhạc nền' },
      { title: '✨ Thiết lập nhanh', routeKey: 'nav:home', cardQuery: 'thiết lập nhanh' },
      { title: '📦 Import / Export cấu hình', routeKey: 'nav:home', cardQuery: 'import / export' },
      { title: '🔐 Đổi mật khẩu', routeKey: 'nav:home', cardQuery: 'đổi mật khẩu' },
      { title: '🔗 Liên kết Google', routeKey: 'nav:home', cardQuery: 'liên kết google' },
    ],
  },
  {
    id: 'overview',
    title: '📊 Tổng quan - Lịch sử donate',
    items: [
      { title: '📊 Dashboard', routeKey: 'tab:dashboard' },
      { title: '💰 Donate', routeKey: 'tab:pending' },
      { title: '📜 History', routeKey: 'tab:history' },
    ],
  },
  {
    id: 'donate-effects',
    title: '✨ Hiệu ứng Donate',
    items: [
      {
        title: '1. 📺 Popup Donate (Kích thước Overlay)',
        routeKey: 'nav:overlay-bank',
        cardQuery: '1. 📺 popup donate',
        widgetId: 'popup',
      },
      {
        title: '2. Top Donate User',
        routeKey: 'nav:overlay-bank',
        cardQuery: '2. top donate user',
        widgetId: 'topDonate',
      },
      {
        title: '3. 📝 Text Donate (Giọng đọc)',
        routeKey: 'nav:overlay-bank',
        cardQuery: '3. 📝 text donate',
        widgetId: 'popup',
      },
      {
        title: '4. 🏆 Top Donate',
        routeKey: 'nav:overlay-bank',
        cardQuery: '4. 🏆 top donate',
        widgetId: 'topDonate',
      },
      {
        title: '5. 📜 History Donate',
        routeKey: 'nav:overlay-bank',
        cardQuery: '5. 📜 history donate',
      },
      {
        title: '6. 🔊 Mốc Tiền Và Âm Thanh',
        routeKey: 'nav:overlay-bank',
        cardQuery: '6. 🔊 mốc tiền',
        widgetId: 'popup',
      },
      { title: '7. 🗂 MP3 Cache', routeKey: 'nav:overlay-bank', cardQuery: '7. 🗂 mp3 cache' },
      {
        title: '8. 🛡️ Debug, Từ Cấm, Từ Điển Thay Thế',
        routeKey: 'nav:overlay-bank',
        cardQuery: '8. 🛡️ debug',
      },
      {
        title: '9. 🎤 Voice Donate',
        routeKey: 'nav:overlay-bank',
        cardQuery: '9. 🎤 voice donate',
      },
      {
        title: '10. 🎯 Mục Tiêu Donate',
        routeKey: 'nav:overlay-bank',
        cardQuery: '10. 🎯 mục tiêu',
        widgetId: 'donate-goal',
      },
      { title: '🎡 Lucky Wheel', routeKey: 'tab:lucky', widgetId: 'lucky-wheel' },
      {
        title: '⚙️ Lucky Wheel cài đặt',
        routeKey: 'nav:lucky',
        cardQuery: 'cấu hình lucky wheel',
        widgetId: 'lucky-wheel',
      },
    ],
  },
  {
    id: 'gift-effects',
    title: '🎁 Hiệu ứng Quà Tặng',
    items: [
      {
        title: '🏆 TOP 1–10',
        routeKey: 'nav:overlay-gift',
        cardQuery: 'top 1–10',
        widgetId: 'viewer-rank',
      },
      {
        title: '✨ AI Effect Studio (Tạo Hiệu Ứng Video AI 26 & 27)',
        routeKey: 'nav:overlay-gift',
        cardQuery: 'ai effect studio',
        widgetId: 'vip-gift-video',
      },
      {
        title: '9. 🎁 Hũ quà',
        routeKey: 'nav:overlay-gift',
        cardQuery: '9. 🎁 hũ quà',
        widgetId: 'gift-jar',
      },
      {
        title: '10. 👑 VIP Entrance',
        routeKey: 'nav:overlay-gift',
        cardQuery: '10. 👑 vip entrance',
        widgetId: 'vip-entrance',
      },
      {
        title: '11. 🌳 Cây quà tặng (Money Tree)',
        routeKey: 'nav:overlay-gift',
        cardQuery: '11. 🌳 cây quà tặng',
        widgetId: 'money-tree',
      },
      {
        title: '12. 🎞️ Thanh quà tặng (Gift Bar)',
        routeKey: 'nav:overlay-gift',
        cardQuery: '12. 🎞️ thanh quà tặng',
        widgetId: 'gift-bar',
      },
      {
        title: '13. 🔔 Thông báo quà lớn & Follow',
        routeKey: 'nav:overlay-gift',
        cardQuery: '13. 🔔 thông báo quà lớn',
        widgetId: 'alert-box',
      },
      {
        title: '14. 🔥 Combo quà liên tiếp (Streak)',
        routeKey: 'nav:overlay-gift',
        cardQuery: '14. 🔥 combo quà liên tiếp',
        widgetId: 'gift-streak',
      },
      {
        title: '15. 🗳️ Bình chọn realtime (Poll)',
        routeKey: 'nav:overlay-gift',
        cardQuery: '15. 🗳️ bình chọn realtime',
        widgetId: 'poll',
      },
      {
        title: '16. 🎟️ Bốc thăm trúng thưởng (Raffle)',
        routeKey: 'nav:overlay-gift',
        cardQuery: '16. 🎟️ bốc thăm trúng thưởng',
        widgetId: 'raffle',
      },
      {
        title: '17. ⏳ Đếm ngược sự kiện',
        routeKey: 'nav:overlay-gift',
        cardQuery: '17. ⏳ đếm ngược sự kiện',
        widgetId: 'countdown',
      },
      {
        title: '18. 🚀 Rocket Challenge',
        routeKey: 'nav:overlay-gift',
        cardQuery: '18. 🚀 rocket challenge',
        widgetId: 'rocket',
      },
      {
        title: '19. 🐾 Thú Cưng',
        routeKey: 'nav:overlay-gift',
        cardQuery: '19. 🐾 thú cưng',
        widgetId: 'pet',
      },
      {
        title: '20. ⚔️ Đánh Boss',
        routeKey: 'nav:overlay-gift',
        cardQuery: '20. ⚔️ đánh boss',
        widgetId: 'boss-battle',
      },
      {
        title: '21. 💬 Tường Bình Luận',
        routeKey: 'nav:overlay-gift',
        cardQuery: '21. 💬 tường bình luận',
        widgetId: 'comment-wall',
      },
      {
        title: '22. 💭 Bong Bóng Bình Luận',
        routeKey: 'nav:overlay-gift',
        cardQuery: '22. 💭 bong bóng bình luận',
        widgetId: 'comment-bubble',
      },
      {
        title: '23. 🎯 Mục Tiêu',
        routeKey: 'nav:overlay-gift',
        cardQuery: '23. 🎯 mục tiêu',
        widgetId: 'goal',
      },
      {
        title: '24. 📊 Bảng Xếp Hạng',
        routeKey: 'nav:overlay-gift',
        cardQuery: '24. 📊 bảng xếp hạng',
        widgetId: 'leaderboard',
      },
      {
        title: '25. ⏱️ Đồng Hồ Cộng Trừ Giờ',
        routeKey: 'nav:overlay-gift',
        cardQuery: '25. ⏱️ đồng hồ cộng trừ giờ',
        widgetId: 'time-game',
      },
      {
        title: '26. 🎬 Gán Video Vào Sự Kiện',
        routeKey: 'nav:overlay-gift',
        cardQuery: '26. 🎬 gán video vào sự kiện',
        widgetId: 'vip-gift-video',
      },
      {
        title: '27. 🚪 Hiệu Ứng Vào Phòng VIP',
        routeKey: 'nav:overlay-gift',
        cardQuery: '27. 🚪 hiệu ứng vào phòng vip',
        widgetId: 'vip-join-effect',
      },
      {
        title: '28. 🎉 Chúc Mừng Lên Cấp',
        routeKey: 'nav:overlay-gift',
        cardQuery: '28. 🎉 chúc mừng lên cấp',
        widgetId: 'vip-level-up',
      },
    ],
  },
  {
    id: 'overlay-3d',
    title: '🌄 Nền Overlay & Kết Nối Live',
    items: [
      {
        title: '💃 Overlay Sàn Nhảy',
        routeKey: 'nav:overlay-background',
        cardQuery: 'overlay sàn nhảy',
      },
      { title: '🪷 Chùa Online', pagePath: '/admin/chua/' },
      {
        title: '⚡ Tu Tiên Online',
        routeKey: 'nav:overlay-background',
        cardQuery: 'tu tiên online',
        pagePath: '/admin/tutien/',
      },
      {
        title: '🎣 Câu Cá Online',
        routeKey: 'nav:overlay-background',
        cardQuery: 'câu cá online',
        pagePath: '/admin/cauca/',
      },
      {
        title: '⚽ Đá Bóng Online',
        routeKey: 'nav:overlay-background',
        cardQuery: 'đá bóng online',
        pagePath: '/admin/dabong/',
      },
      {
        title: '🐔 Overlay Vườn Gà 3D',
        routeKey: 'nav:overlay-background',
        cardQuery: 'overlay vườn gà 3d',
      },
      {
        title: '🐱 Overlay Mèo Tom 3D',
        routeKey: 'nav:overlay-background',
        cardQuery: 'overlay mèo tom 3d',
      },
      {
        title: '📡 Kết nối TikTok Live',
        routeKey: 'nav:tiktok-live',
        cardQuery: 'kết nối tiktok live',
      },
      { title: '📖 Đọc bình luận', pagePath: '/admin/docbinhluan/' },
    ],
  },
  {
    id: 'overlay-ui',
    title: '🖥️ Overlay & Giao diện',
    items: [
      { title: '🔗 Link Overlay', routeKey: 'tab:overlay-tab', cardQuery: 'overlay' },
      { title: '🏠 Bố cục Trang chủ', routeKey: 'tab:homebuilder' },
      { title: '🎨 Giao diện & Khung ảnh', routeKey: 'nav:theme', cardQuery: 'giao diện' },
    ],
  },
  {
    id: 'voice-audio',
    title: '🎤 Giọng & Âm thanh',
    items: [
      { title: '🎤 Giọng & Câu đọc', routeKey: 'nav:speech' },
      {
        title: '🎵 Audio Library (Media Manager)',
        routeKey: 'nav:media',
        cardQuery: 'audio library',
      },
      { title: '✨ Effect Library', routeKey: 'nav:media', cardQuery: 'effect library' },
    ],
  },
  {
    id: 'tiktok-char',
    title: '🎵 TikTok & Nhân vật',
    items: [
      { title: '🎵 TikTok AI', routeKey: 'tab:tiktokai' },
      { title: '🧍 Nhân vật', routeKey: 'tab:character' },
    ],
  },
  {
    id: 'payment',
    title: '🏦 Thanh toán & Ngân hàng',
    items: [
      { title: '🏦 Ngân hàng / QR', routeKey: 'nav:payment', cardQuery: 'ngân hàng / qr' },
      { title: '🔗 SePay Webhook (Phase 2)', routeKey: 'nav:payment', cardQuery: 'sepay webhook' },
      {
        title: '🔑 API key cho Phím tắt đọc Donate',
        routeKey: 'nav:payment',
        cardQuery: 'phím tắt đọc donate',
      },
      {
        title: '📲 QR cố định & đọc chuyển khoản',
        routeKey: 'nav:payment',
        cardQuery: 'qr cố định',
      },
      {
        title: '🤫 Âm Thầm Banking (tài khoản riêng)',
        routeKey: 'nav:payment',
        cardQuery: 'âm thầm banking',
      },
    ],
  },
  {
    id: 'referral',
    title: '🤝 Giới Thiệu - Hoa Hồng',
    items: [{ title: '🤝 Giới Thiệu - Hoa Hồng', routeKey: 'nav:referral' }],
  },
];

/**
 * Read once, when the module loads, and the groups below are built from it right away. A later
 * change of visibility would not reach them. The check is called without its object, so it must
 * not depend on "this". The constants have to stand above ADMIN_FEATURE_GROUPS, which uses both of
 * them while it is being built.
 */
const { overlayBackgroundsHidden, isHiddenBackgroundItem } = FEATURE_VISIBILITY;

/**
 * Gives the title a group has on the desk. Of the nine cards in "overlay-3d", the live connection
 * and the comment reader remain once the backgrounds and world games are hidden, and a title that
 * speaks of backgrounds would no longer fit. The other groups keep their own title.
 */
function titleOf({ id, title }: AdminFeatureGroup): string {
  // Without its backgrounds, this is what remains of the group.
  const renamed = id === 'overlay-3d' && overlayBackgroundsHidden;
  // The new title depends on the flag and not on which cards were really left out. If the
  // visibility rules change so that other cards of this group stay, this text has to be looked at
  // again.
  return renamed ? '📡 Kết nối LIVE & Bình luận' : title;
}

/** The admin page as the desk offers it. */
export const ADMIN_FEATURE_GROUPS: readonly AdminFeatureGroup[] = ADMIN_PAGE.map((group) => ({
  id: group.id,
  title: titleOf(group),
  items: group.items.filter((item) => !isHiddenBackgroundItem(item)),
})).filter(({ items }) => items.length > 0);

/** The features whose title contains the words, and whole groups whose own title does. */
export function findFeatures(
  groups: readonly AdminFeatureGroup[],
  query: string,
): readonly AdminFeatureGroup[] {
  // The query is searched as one piece. Spaces around it are dropped, but those inside count, and
  // so does word order. Accents count as well: " HŨ quà " becomes "hũ quà" and finds the gift jar,
  // while "hu qua" does not.
  const words = query.trim().toLowerCase();
  // Takes anything with a title, so one test serves both groups and cards. An empty query is
  // contained in every title, so a blank search field gives back all groups that have cards.
  const matches = ({ title }: { readonly title: string }) => title.toLowerCase().includes(words);
  // The group's own title is tried first. "tổng quan" is in the title of "overview" and in none of
  // its cards, yet all three cards come back. "hũ quà" is in no group title, so "gift-effects" is
  // copied with its one matching card, and groups with no match fall out at the end. The groups
  // passed in are not changed; one found by its own title is returned as the same object.
  return groups
    .map((group) => (matches(group) ? group : { ...group, items: group.items.filter(matches) }))
    .filter(({ items }) => items.length > 0);
}
