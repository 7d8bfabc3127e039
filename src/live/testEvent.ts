/*
 * Makes simulated events and prepares them for the service. createTestEvent picks the sample
 * viewer for the requested type and fills the payload from the caller's values, then the sample's.
 * eventToTestInput takes such an event and cuts its texts and counts down to the accepted ranges.
 * The two are separate steps, so an event can hold values that the request body will not.
 */
import { type Fields, numberOf, textOf } from '../lib/read.ts';
import type { TestEventRequest } from './connector.ts';
import type { LivePayload, SimulatedEvent } from './event.ts';

type TestEventType = 'comment' | 'like' | 'follow' | 'join' | 'share' | 'gift';

interface Sample {
  /**
   * The picture is left out because createTestEvent gives all samples the same one.
   */
  readonly user: Omit<SimulatedEvent['user'], 'avatarUrl'>;
  /** The caller's own values come before the sample's. */
  readonly payload?: (given: Fields) => Omit<LivePayload, 'eventId'>;
}

/**
 * Only an undefined value takes the sample's; a null is converted like any other.
 */
const text = (value: unknown, otherwise: string) =>
  value === undefined ? otherwise : textOf(value);
/**
 * What converts to NaN becomes 0, not the sample's number.
 */
const number = (value: unknown, otherwise: number) =>
  value === undefined ? otherwise : numberOf(value) || 0;

/**
 * A sample without a payload function yields an event that carries nothing but its ID. The others
 * copy just the fields they name, so unknown fields from the caller are dropped.
 */
const SAMPLES: Readonly<Record<TestEventType, Sample>> = {
  comment: {
    user: { id: '10001', uniqueId: 'khach_xem_live', name: 'Khách Xem Live' },
    payload: (given) => ({ text: text(given.text, 'Chúc idol buổi live bùng nổ! 🔥') }),
  },
  like: {
    user: { id: '10002', uniqueId: 'fan_cung_qv', name: 'Fan Cứng QV' },
    payload: (given) => ({
      likeCount: number(given.likeCount, 25),
      totalLikeCount: number(given.totalLikeCount, 1500),
    }),
  },
  follow: { user: { id: '10003', uniqueId: 'nguoi_xem_moi', name: 'Người Xem Mới' } },
  join: { user: { id: '10004', uniqueId: 'vip_dai_gia', name: 'VIP Đại Gia' } },
  share: { user: { id: '10006', uniqueId: 'chia_se_live', name: 'Khách Chia Sẻ' } },
  gift: {
    user: { id: '10005', uniqueId: 'idol_tang_qua', name: 'Idol Tặng Quà' },
    payload: (given) => ({
      giftId: text(given.giftId, '5655'),
      giftName: text(given.giftName, 'Hoa Hồng'),
      giftCount: number(given.giftCount, 10),
      giftValue: number(given.giftValue, 10),
    }),
  },
};

/**
 * Looks at own keys only, so a type such as "toString" is not mistaken for a sample.
 */
function hasSample(type: string): type is TestEventType {
  return Object.hasOwn(SAMPLES, type);
}

/** An event of a sample viewer. A type that has no sample gives a gift. */
export function createTestEvent(
  { type = 'gift', payload: given = {} }: TestEventRequest,
  now = Date.now(),
): SimulatedEvent {
  const known = hasSample(type) ? type : 'gift';
  const { user, payload } = SAMPLES[known];
  // The random end tells apart events made within the same millisecond.
  const eventId = `test-app-${now}-${Math.random().toString(36).slice(2, 7)}`;
  return {
    type: known,
    timestamp: now,
    user: { ...user, avatarUrl: '/shared/tiktok/default-viewer-avatar.svg' },
    payload: { eventId: text(given.eventId, eventId), ...payload?.(given) },
  };
}

/** The body of the service's test route; the field names are the service's. */
export interface TestEventInput {
  readonly type: string;
  readonly name: string;
  /**
   * Left out when nothing remains after trimming.
   */
  readonly eventId?: string;
  readonly username: string;
  readonly userId: string;
  readonly giftId?: string;
  readonly giftName?: string;
  readonly giftCount?: number;
  readonly giftValue?: number;
  readonly text?: string;
  readonly likeCount?: number;
  readonly totalLikeCount?: number;
}

/** Within what the service accepts. Null for a comment that says nothing. */
export function eventToTestInput({ type, user, payload }: SimulatedEvent): TestEventInput | null {
  // Trimmed before it is cut, so leading spaces don't use up the 128 characters.
  const eventId = payload.eventId.trim().slice(0, 128);
  const common = {
    type,
    name: user.name,
    ...(eventId && { eventId }),
    username: user.uniqueId,
    userId: user.id,
  };
  if (type === 'comment') {
    const said = (payload.text ?? '').trim().slice(0, 500);
    return said ? { ...common, text: said } : null;
  }
  if (type === 'like') {
    const likeCount = within(payload.likeCount, 1, 1_000_000_000);
    // The total can't fall below the likes of this very event: 25 likes with no total give a total
    // of 25.
    const totalLikeCount = within(payload.totalLikeCount, likeCount, 1_000_000_000);
    return { ...common, likeCount, totalLikeCount };
  }
  if (type === 'gift') {
    // An ID that isn't 1 to 12 digits is replaced by the sample gift's, while the name and value
    // stay the caller's. A count of 800 is lowered to 500, and 0 is raised to 1.
    const giftId = (payload.giftId ?? '').trim();
    return {
      ...common,
      giftId: /^\d{1,12}$/.test(giftId) ? giftId : '5655',
      giftName: (payload.giftName || 'Hoa Hồng').slice(0, 100),
      giftCount: within(payload.giftCount, 1, 500),
      giftValue: within(payload.giftValue, 1, 1_000_000),
    };
  }
  return common;
}

/** The whole part of a count between two limits; the lower one when there is none. */
function within(count = 0, least: number, most: number): number {
  // With limits of 1 and 500, 12.9 gives 12, and a missing count starts at 0 and ends at 1.
  return Math.min(Math.max(Math.trunc(count), least), most);
}
