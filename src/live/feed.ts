import { own } from '../lib/read.ts';
import type { RecentEventRow } from './connector.ts';
import type { LiveEventType } from './event.ts';

export const LIVE_EVENT_ICONS: Readonly<Record<LiveEventType, string>> = {
  comment: '💬',
  gift: '🎁',
  like: '❤️',
  follow: '➕',
  join: '👋',
  share: '🔗',
  team_level_up: '⬆️',
  gifter_level_up: '🌟',
};

/** For events that come without a text of their own. */
const LIVE_EVENT_VERBS: Readonly<Record<string, string>> = {
  follow: 'vừa theo dõi kênh',
  join: 'vào phòng Live',
  share: 'vừa chia sẻ phiên Live',
};

/** Their summary only names the type. */
const LEVEL_UPS: Readonly<Record<string, string>> = {
  team_level_up: 'vừa lên cấp Đội',
  gifter_level_up: 'vừa lên LV',
};

/** What the viewer did, to be read after the name. */
export function liveEventText(row: RecentEventRow, name: string, icon: string): string {
  if (row.type === 'gift') return `tặng ${row.giftName || 'Quà'} ×${row.repeatCount || 1}`;

  const said = row.type === 'comment' ? row.comment : own(LEVEL_UPS, row.type);
  const text = said || row.summary || row.comment || own(LIVE_EVENT_VERBS, row.type) || row.type;
  // A summary names the viewer itself.
  const start = `${icon} ${name}`;
  return text.startsWith(start) ? text.slice(start.length).replace(/^:? */, '') : text;
}
