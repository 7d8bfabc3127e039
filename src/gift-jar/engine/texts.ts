/** In characters as people count them: an emoji is one. */
export const MAX_TITLE_CHARS = 24;
export const MAX_PROMPT_CHARS = 400;

/** What the studio offers to whoever doesn't know what to ask for. */
export const STYLE_SUGGESTIONS: readonly string[] = [
  'Pha lê sang trọng viền vàng',
  'Hũ kẹo dễ thương màu hồng',
  'Bát sen vàng phong thuỷ',
  'Lư hương đồng cổ chạm rồng',
  'Vạc phù thủy Halloween',
  'Tách trà sứ xanh ngọc',
];

/** What makes a jar work on the overlay. */
export const DESIGNER_CALLOUTS: readonly string[] = [
  'Nền trong suốt, hũ nằm giữa ảnh',
  'Lòng hũ trong để thấy quà rơi',
  'Miệng hũ rộng, thành và đáy rõ nét',
  'Chừa bảng tên ở cổ hũ',
];

export const countCharacters = (text: string) => [...text].length;

function clean(value: unknown, longest: number): string {
  const text = typeof value === 'number' ? String(value) : value;
  if (typeof text !== 'string') return '';
  const line = text
    .normalize('NFC')
    .replace(/[\p{Cc}\s]+/gu, ' ')
    .trim();
  return [...line].slice(0, longest).join('').trim();
}

/** The title as the name plate shows it: one line, not too long. */
export function normalizeJarTitle(value: unknown, fallback: string): string {
  return clean(value, MAX_TITLE_CHARS) || fallback;
}

export function normalizeJarPrompt(value: unknown): string {
  return clean(value, MAX_PROMPT_CHARS);
}
