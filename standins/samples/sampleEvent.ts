import type { LiveEvent, LiveEventType, LivePayload, LiveUser } from '../../src/live/event.ts';

let count = 0;

/** An event for tests, with an id of its own. */
export function sampleEvent(
  type: LiveEventType,
  payload: Partial<LivePayload> = {},
  user: Partial<LiveUser> = {},
): LiveEvent {
  count += 1;
  return {
    type,
    platform: 'tiktok',
    tenant: 'lan-live',
    user: {
      id: '7001',
      name: 'Mai',
      uniqueId: 'mai.xinh',
      avatar: '',
      topGifterRank: 0,
      gifterLevel: 0,
      teamMemberLevel: 0,
      followRole: 0,
      isModerator: false,
      isGuardian: false,
      ...user,
    },
    payload: { eventId: `sample-${count}`, ...payload },
    timestamp: Date.now(),
  };
}
