/** Numbers as people here write them: "20.000", and "0,5". */

const grouped = new Intl.NumberFormat('vi-VN', { useGrouping: 'min2', maximumFractionDigits: 9 });
const plain = new Intl.NumberFormat('vi-VN', { useGrouping: false, maximumFractionDigits: 9 });

/** Easy to read: grouped from ten thousand on. */
export const shownNumber = (value: number) => grouped.format(value);

/** Easy to change. */
export const editedNumber = (value: number) => plain.format(value);

/** As `shownNumber` groups them: "1.125" is a little more than one. */
const GROUPED = /^-?(\d{2,3}(\.\d{3})+|\d(\.\d{3}){2,})(,\d*)?$/;

/** The number that was typed, with a point or a comma; nothing while it is none yet. */
export function readTypedNumber(text: string): number | undefined {
  const compact = text.replace(/\s/g, '').replace('−', '-');
  const ungrouped = GROUPED.test(compact) ? compact.replaceAll('.', '') : compact;
  const written = ungrouped.replace(',', '.');
  return /^-?(\d+\.?\d*|\.\d+)$/.test(written) ? Number(written) : undefined;
}
