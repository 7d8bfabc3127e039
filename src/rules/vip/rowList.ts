/** What the editor asks of its rows: whether they can be saved, and in which order they stand. */
import { finiteNumberOf, textOf } from '../../lib/read.ts';
import { isForOneViewer, type VipRuleRow } from './row.ts';
import { HANDLE_PREFIX, vgvLevelBound } from './values.ts';

/** What is wrong with a row, in a sentence for the user; nothing when it can be saved. */
export function vgvValidateRow(row: VipRuleRow, index = 0): string | null {
  if (row._studioRule) return null;

  const isForOne = isForOneViewer(row._sourceWidget);
  const handle = textOf(row.userValue).trim().replace(HANDLE_PREFIX, '');
  if (isForOne && row.userType === 'username' && !/^[\w.]{1,30}$/.test(handle)) {
    return `Luật ${index + 1}: nhập đúng một @username TikTok (chữ, số, dấu chấm hoặc gạch dưới).`;
  }

  const ranges = [
    ['Cấp Đội', row.teamLevelFrom, row.teamLevelTo],
    ['Cấp user', row.userLevelFrom, row.userLevelTo],
    ['Mốc cấp', row.levelFrom, row.levelTo],
  ] as const;
  const wrong = ranges.find(([, from, to]) => !isRange(vgvLevelBound(from), vgvLevelBound(to)));
  if (wrong) {
    return `Luật ${index + 1}: ${wrong[0]} phải là số nguyên từ 1 đến 1000, mốc Từ không vượt mốc Đến.`;
  }

  const seconds = finiteNumberOf(row.vipJoinHoldSeconds) ?? 0;
  return isForOne && (seconds < 0.5 || seconds > 60)
    ? 'Thời gian đứng giữa phải từ 0,5 đến 60 giây.'
    : null;
}

function isRange(from: number | null, to: number | null): boolean {
  if (Number.isNaN(from) || Number.isNaN(to)) return false;
  return from === null || to === null || from <= to;
}

export type RowMove = 'top' | 'up' | 'down' | 'bottom';

/** The rows with one moved among those of its own widget: the first that matches an event plays. */
export function vgvMoveRow(
  rows: readonly VipRuleRow[],
  index: number,
  direction: RowMove,
): readonly VipRuleRow[] {
  const row = rows[index];
  if (!row) return [...rows];

  const isNeighbour = (other: VipRuleRow) => other._sourceWidget === row._sourceWidget;
  if (direction === 'top' || direction === 'bottom') {
    const others = rows.toSpliced(index, 1);
    const edge =
      direction === 'top' ? others.findIndex(isNeighbour) : others.findLastIndex(isNeighbour) + 1;
    return others.some(isNeighbour) ? others.toSpliced(edge, 0, row) : [...rows];
  }

  const place =
    direction === 'up'
      ? rows.findLastIndex((other, at) => at < index && isNeighbour(other))
      : rows.findIndex((other, at) => direction === 'down' && at > index && isNeighbour(other));
  const neighbour = rows[place];
  return neighbour ? rows.with(index, neighbour).with(place, row) : [...rows];
}
