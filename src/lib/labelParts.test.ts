import { expect, test } from 'vitest';
import { labelParts } from './labelParts.ts';

const shown = (label: string, query: string) =>
  labelParts(label, query)
    .map(({ text, quiet, found }) => {
      const marked = found ? `<${text}>` : text;
      return quiet ? `_${marked}_` : marked;
    })
    .join('');

test.each([
  [
    'Màu chữ đồng hồ (để trống = theo giao diện)',
    'mau CHU',
    '<Màu chữ> đồng hồ _(để trống = theo giao diện)_',
  ],
  ['Cộng (HH:MM:SS) mỗi lần', 'g (hh', 'Cộn<g >_<(HH>__:MM:SS)_ mỗi lần'],
  ['🔔 Mốc đợi', 'đợi', '🔔 Mốc <đợi>'],
  ['Hiện khung', 'xyz', 'Hiện khung'],
  ['Hiện khung', ' ', 'Hiện khung'],
])('"%s" for "%s"', (label, query, expected) => {
  expect(shown(label, query)).toBe(expected);
});
