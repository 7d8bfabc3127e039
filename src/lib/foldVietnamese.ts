/** The text as people type it in a hurry: small letters without marks. "Đếm Giờ" becomes "dem gio". */
export function foldVietnamese(text: string): string {
  return text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('đ', 'd')
    .trim();
}
