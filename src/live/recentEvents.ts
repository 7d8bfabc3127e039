/*
 * Turns live events, real or simulated, into the figures and rows that the window shows.
 * countEvent folds one event into the counts and hands back the result without changing what it
 * was given. recentEventRow flattens an event into a display row and leans on summarizeEvent for
 * its sentence and on clockText for its time.
 */
import type { LiveConnectorStats, RecentEventRow } from './connector.ts';
import type { LiveEvent, SimulatedEvent } from './event.ts';

type AnyLiveEvent = LiveEvent | SimulatedEvent;

/**
 * A starting point that can be shared, since countEvent copies it. The last two figures, ingested
 * and pushed, are not raised in countEvent.
 */
export const NO_STATS: LiveConnectorStats = {
  comments: 0,
  gifts: 0,
  likes: 0,
  follows: 0,
  joins: 0,
  shares: 0,
  ingested: 0,
  pushed: 0,
};

/**
 * Built once and reused for each row. It names no time zone, so the machine's own applies.
 */
const CLOCK = new Intl.DateTimeFormat('vi-VN', { timeStyle: 'medium' });

/** The time of day as the streamer reads it. */
export function clockText(time: number): string {
  return CLOCK.format(time);
}

/** A gift counts once, whatever its number; likes count one by one; a level-up counts nowhere. */
export function countEvent(stats: LiveConnectorStats, event: AnyLiveEvent): LiveConnectorStats {
  switch (event.type) {
    case 'comment':
      return { ...stats, comments: stats.comments + 1 };
    case 'gift':
      return { ...stats, gifts: stats.gifts + 1 };
    case 'like':
      // A missing or zero likeCount still adds one: 25 adds 25, 0 adds 1.
      return { ...stats, likes: stats.likes + (event.payload.likeCount || 1) };
    case 'follow':
      return { ...stats, follows: stats.follows + 1 };
    case 'join':
      return { ...stats, joins: stats.joins + 1 };
    case 'share':
      return { ...stats, shares: stats.shares + 1 };
    default:
      // The same object comes back, so a comparison by identity sees no change.
      return stats;
  }
}

/**
 * The gift fields are filled for every type: a plain comment also carries one "Hoa Hồng" worth 0
 * coins, so look at the type before reading them. An event without an ID gets a random one, which
 * differs at each call.
 */
export function recentEventRow(event: AnyLiveEvent): RecentEventRow {
  const { user, payload } = event;
  const name = user.name || user.uniqueId || user.id || 'Khách';
  const summary = summarizeEvent(event);
  return {
    id: payload.eventId || crypto.randomUUID(),
    type: event.type,
    user: name,
    nickname: name,
    uniqueId: user.uniqueId || user.id || 'viewer',
    giftName: payload.giftName || 'Hoa Hồng',
    repeatCount: payload.giftCount ?? 1,
    coins: payload.giftValue ?? 0,
    comment: payload.text || summary,
    summary,
    timestamp: event.timestamp,
    timeText: clockText(event.timestamp),
  };
}

function summarizeEvent({ type, user, payload }: AnyLiveEvent): string {
  const name = user.name || user.id || 'Khách';
  switch (type) {
    case 'comment':
      return `💬 ${name}: ${payload.text ?? ''}`;
    case 'gift':
      return `🎁 ${name} tặng ${payload.giftName || 'Quà'} ×${payload.giftCount ?? 1} (${payload.giftValue ?? 0} xu)`;
    case 'like':
      return `❤️ ${name} thả ${payload.likeCount || 1} tim`;
    case 'follow':
      return `➕ ${name} vừa theo dõi kênh`;
    case 'join':
      return `👋 ${name} vào phòng Live`;
    case 'share':
      return `🔗 ${name} vừa chia sẻ phiên Live`;
    default:
      return `⚡ ${name} (${type})`;
  }
}
