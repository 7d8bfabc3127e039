const withoutMarks = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('đ', 'd');

/** The text as people type it in a hurry: small letters without marks. "Đếm Giờ" becomes "dem gio". */
export function foldVietnamese(text: string): string {
  return withoutMarks(text).trim();
}

/** Where the text holds what was typed in a hurry: its start and its end. */
export function findFolded(text: string, query: string): readonly [number, number] | undefined {
  const wanted = foldVietnamese(query);
  const folded = withoutMarks(text);
  const at = wanted ? folded.indexOf(wanted) : -1;
  if (at < 0) return;
  // A sign and what is left of it may differ in length.
  const places = [...text].flatMap((sign, index, signs) => {
    const start = signs.slice(0, index).join('').length;
    const { length } = withoutMarks(sign);
    return Array.from({ length }, () => [start, start + sign.length] as const);
  });
  const [first, last] = [places[at], places[at + wanted.length - 1]];
  return first && last && [first[0], last[1]];
}
