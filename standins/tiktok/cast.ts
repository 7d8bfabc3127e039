/*
 * Supplies the viewers, comments and gifts from which a played room draws. Viewers are computed
 * from their place in the name list, so the same list gives the same people on every run. Comments
 * and gifts are plain data, but the order of the gifts matters to whoever draws from a leading
 * part of the list.
 */
import type { StandinGift, StandinViewer } from './messages.ts';

/**
 * The position decides id, handle, colour and gifter level, so a new name belongs at the end.
 * "Minh Đức" at index 8 becomes `minhduc8` with level 30 - 24 = 6; from index 10 on the level is
 * 0. "đ" needs its own replacement because NFD doesn't split it, and the index behind the cut
 * keeps shortened handles distinct.
 */
const NAMES = [
  'Mai Anh',
  'Tuấn Kiệt',
  'Bé Na',
  'Hoàng Yến ✨',
  'Chú Ba Sài Gòn',
  'Ngọc Trinh',
  'Quang Huy',
  'Thảo Vy 🌸',
  'Minh Đức',
  'Lan Hương',
  'Út Mười Cần Thơ',
  'Gia Bảo',
  'Kim Ngân',
  'Đại Gia Phố Núi',
  'Phương Uyên',
  'Văn Toàn',
  'Cô Giáo Thảo',
  'Hải Đăng',
  'Trà Sữa Ít Đường',
  'Nguyễn Thị Thanh Tâm Bình An Hạnh Phúc',
];

/** A square of one colour: enough to tell viewers apart, without a server. */
function picture(index: number): string {
  // Hues wrap at 360: index 8 gives 376, which shows as 16. Steps of 47 give each of the twenty
  // viewers a different hue.
  const square = `<path fill="hsl(${index * 47} 55% 50%)" d="M0 0h1v1H0z"/>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1">${square}</svg>`;
  // Without the encoding, the percent signs of the colour would be read as escapes in the URL.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}

/** Who comes by in a lively room. */
export const VIEWERS: readonly StandinViewer[] = NAMES.map((name, index) => ({
  id: String(6_800_000_000_000_000_000n + BigInt(index) * 7_919n),
  name,
  uniqueId: `${name
    .normalize('NFD')
    .toLowerCase()
    .replaceAll('đ', 'd')
    .replace(/[^a-z]+/g, '')
    .slice(0, 18)}${index}`,
  avatar: picture(index),
  gifterLevel: Math.max(0, 30 - index * 3),
}));

export const COMMENTS = [
  'Chào chị, em mới vào ạ',
  'Hôm nay live tới mấy giờ vậy chị?',
  'Bài này hay quá 😍',
  'Cho em xin tên bài hát với',
  'Chị ơi hát bài "Duyên phận" đi chị',
  'Âm thanh hơi nhỏ nha idol',
  'Ủa sao hình bị mờ vậy ta',
  '❤️❤️❤️',
  'Ai ở Đà Nẵng điểm danh nào',
  'Mọi người thả tim lên 100k đi',
  'Chốt đơn áo trắng size M',
  'Giá bao nhiêu vậy shop?',
  'Hahaha cười xỉu 🤣',
  'Idol đọc tên em đi ạ',
  'Chúc chị buổi live thật nhiều quà',
  'Em theo dõi chị từ hồi 500 follow luôn á, giờ đông quá trời đông, thương chị lắm, cố gắng giữ sức khỏe nha chị ơi',
  '1',
  'Quay vòng quay may mắn đi chị',
  'Hũ quà sắp đầy rồi kìa',
  'Mai có live không ạ?',
];

/**
 * Cheap gifts stand first because the show favours the front of the list. The entry without a name
 * is sent with an empty one.
 */
export const GIFTS: readonly StandinGift[] = [
  { id: '5655', name: 'Hoa Hồng', coins: 1, streak: true },
  { id: '5269', name: 'Ngón Tay Tim', coins: 5, streak: true },
  { id: '5487', name: 'Nước Hoa', coins: 20, streak: true },
  { id: '6064', name: 'Bánh Donut', coins: 30, streak: true },
  { id: '5827', coins: 1, streak: true },
  { id: '5660', name: 'Mũ Và Ria Mép', coins: 99 },
  { id: '5586', name: 'Pháo Giấy', coins: 100 },
  { id: '6089', name: 'Thiên Nga', coins: 699 },
  { id: '6369', name: 'Sư Tử', coins: 29_999 },
];
