/*
 * Feeds hand-made room messages to the normalizers and compares the events that come out. Most
 * cases are tables in which undefined means that the message must not become an event. The
 * expected objects are mostly partial: toMatchObject checks the fields a row names and lets the
 * others be. Viewer details such as levels and guardian badges are tested through whole events,
 * since the normalizers hand the user on to the viewer reader.
 */
import { describe, expect, test } from 'vitest';
import type { LiveEvent } from './event.ts';
import {
  normalizeBarrageJoin,
  normalizeBarrageLevelUp,
  normalizeChat,
  normalizeFollow,
  normalizeGift,
  normalizeLike,
  normalizeMember,
  type RoomMessage,
} from './normalize.ts';

const mai = { id: '7001', nickname: 'Mai', displayId: 'mai.xinh' };

/** What a table below compares: the type with the payload's and the viewer's most telling fields. */
const gist = (event: LiveEvent | undefined) =>
  event && { type: event.type, user: event.user.id, ...event.payload };

// Both ids of '0' have to give way: the event takes '99' from the message itself and the viewer
// 'MS4w' from secUid. The numbers are tidied too: rank 2.9 becomes 2, follow role 25 becomes 10,
// and a pay grade of 0 leaves the gifter level to the badge's 31.
test('a comment carries its viewer, and an id that TikTok left out counts as none', () => {
  const event = normalizeChat('lan-live', {
    common: { msgId: '0' },
    msgId: '99',
    content: '  Chào chị Lan ',
    user: {
      ...mai,
      id: '0',
      secUid: 'MS4w',
      avatarThumb: { urlList: ['https://p16/a.webp'] },
      userAttr: { isChannelAdmin: true },
      followRole: 25,
      topGifterRank: 2.9,
      payGrade: { level: 0 },
      badgeList: [{ sceneType: 8, privilegeLogExtra: { level: '31' } }],
      fansClubInfo: { fansLevel: '12' },
    },
  });
  expect(event).toEqual({
    type: 'comment',
    platform: 'tiktok',
    tenant: 'lan-live',
    user: {
      id: 'MS4w',
      name: 'Mai',
      uniqueId: 'mai.xinh',
      avatar: 'https://p16/a.webp',
      topGifterRank: 2,
      gifterLevel: 31,
      teamMemberLevel: 12,
      followRole: 10,
      isModerator: true,
      isGuardian: false,
    },
    payload: { text: 'Chào chị Lan', eventId: '99' },
    timestamp: expect.any(Number),
  });
  // Text of nothing but spaces is no comment, even from a known viewer.
  expect(normalizeChat('lan-live', { content: '   ', user: mai })).toBeUndefined();
});

// A streak gift counts once, at its end, with the final number: 9 roses make one event. Outside a
// streak a repeatCount of 0 still means one gift. The names come from the gift, then the map, then
// the id, and an id of '0' leaves the bare 'Gift'.
test.each<[string, RoomMessage, object | undefined]>([
  ['in the middle of a streak', { gift: { type: 1 }, repeatCount: 4, repeatEnd: 0 }, undefined],
  [
    'at the end of a streak',
    { gift: { type: 1, name: 'Rose', diamondCount: 1 }, repeatCount: 9, repeatEnd: 1 },
    { giftName: 'Rose', giftNameSource: 'gift', giftCount: 9, giftValue: 1 },
  ],
  [
    'outside a streak',
    { giftId: '5655', gift: { type: 2, diamondCount: 500 }, repeatCount: 0, repeatEnd: 0 },
    { giftId: '5655', giftName: 'Hoa Hồng', giftNameSource: 'giftMap.json', giftCount: 1 },
  ],
  [
    'that nothing names',
    { giftId: '12' },
    { giftName: 'Gift #12', giftNameSource: 'unmapped', giftValue: 0 },
  ],
  ['without an id', { giftId: '0' }, { giftId: '', giftName: 'Gift' }],
])('a gift %s', (_, message, expected) => {
  const event = normalizeGift('lan-live', message, new Map([['5655', 'Hoa Hồng']]));
  if (expected) expect(event?.payload).toMatchObject(expected);
  else expect(event).toBeUndefined();
});

describe('entries', () => {
  // An absent action counts as an entry, while 3 and a text that is no number don't. The id beside
  // the user stands in for '0', but a nickname alone names nobody.
  test.each<[string, RoomMessage, object | undefined]>([
    ['without an action', { user: mai, enterType: 6 }, { user: '7001', memberAction: 0 }],
    ['named only beside the user', { user: { id: '0' }, userId: '81' }, { user: '81' }],
    ['of nobody', { action: 1, user: { nickname: 'Ai đó' }, userId: '0' }, undefined],
    ['that is a subscription', { action: 3, user: mai }, undefined],
    ['with an unknown action', { action: 'moved', user: mai }, undefined],
  ])('a member message %s', (_, message, expected) => {
    const event = gist(normalizeMember('lan-live', message));
    if (expected) expect(event).toMatchObject({ type: 'join', ...expected });
    else expect(event).toBeUndefined();
  });

  // The key must contain 'join' in any case of letters, and 'superfan' in it changes the source.
  // The last row has a fitting key, but its msgType marks a level-up, which another normalizer
  // handles.
  test.each<[string, RoomMessage, string | undefined]>([
    ['ttlive_SuperFan_commentNotif_superFanJoined', {}, 'tiktok-super-fan'],
    ['live_join_banner', {}, 'tiktok-barrage'],
    ['live_gift_banner', {}, undefined],
    ['live_join_banner', { msgType: 10 }, undefined],
  ])('a banner with the key %s and %o', (key, message, joinSource) => {
    // The first piece holds no user, so the search has to go on to the second.
    const pieces = [{ stringValue: 'x' }, { userValue: { user: mai } }];
    const event = normalizeBarrageJoin('lan-live', { ...message, content: { key, pieces } });
    if (joinSource)
      expect(gist(event)).toMatchObject({ user: '7001', joinSource, displayKey: key });
    else expect(event).toBeUndefined();
  });
});

// A level of 5000 is cut to 1000 and a level of 0 gives no event. The row with userId '81' has no
// user object at all, and msgType 3 is no level-up even though a grade is present.
test.each<[RoomMessage, object | undefined]>([
  [
    { msgType: 10, fansLevelParam: { currentGrade: 25, user: mai } },
    { type: 'team_level_up', user: '7001', level: 25 },
  ],
  [{ msgType: 10, fansLevelParam: { currentGrade: 5000, user: mai } }, { level: 1000 }],
  [{ msgType: 10, fansLevelParam: { currentGrade: 0, user: mai } }, undefined],
  [
    { msgType: 8, userGradeParam: { currentGrade: 7, userId: '81' } },
    { type: 'gifter_level_up', user: '81', level: 7 },
  ],
  [{ msgType: 3, userGradeParam: { currentGrade: 7, user: mai } }, undefined],
])('the banner %j', (message, expected) => {
  const event = normalizeBarrageLevelUp('lan-live', message);
  if (expected) expect(gist(event)).toMatchObject(expected);
  else expect(event).toBeUndefined();
});

// The user object still says 6 while the banner says 7; the event must not contradict its own
// payload.
test('on a level-up banner the viewer already has the new level', () => {
  const user = { ...mai, payGrade: { level: 6 } };
  const message = { msgType: 8, userGradeParam: { currentGrade: 7, user } };
  expect(normalizeBarrageLevelUp('lan-live', message)?.user.gifterLevel).toBe(7);
});

// The count arrives under its shorter name and the total as text. Unlike a chat message without
// text, an empty like message is kept, with zeros and an empty event id.
test('likes are counted, and a message that holds nothing still becomes an event', () => {
  expect(gist(normalizeLike('lan-live', { user: mai, count: 15, total: '88000' }))).toMatchObject({
    likeCount: 15,
    totalLikeCount: 88_000,
  });
  expect(gist(normalizeLike('lan-live', {}))).toMatchObject({ likeCount: 0, eventId: '' });
});

// The name has to match as a whole word, with or without the space and however its accents are
// encoded, so 'guardians' and 'xguardian' fail. An icon counts by its file name, whatever number
// or ending follows, but just with scene type 16: the same icon with type 4 is refused.
test.each([
  [true, { str: { str: 'Guardian' } }],
  [true, { text: { pieces: ['Hộvệ'] } }],
  [true, { combine: { text: { defaultPattern: 'HỘ VỆ'.normalize('NFD') } } }],
  [false, { name: 'guardians' }],
  [false, { badges: [{ name: 'xguardian' }] }],
  [true, { sceneType: 16, combine: { icon: { uri: 'a/guardian-badge-icon-3.png~tplv.image' } } }],
  [true, { sceneType: 16, image: { image: { urlList: ['b/guardian-badge-icon-12.png?x'] } } }],
  [false, { sceneType: 4, icon: { uri: 'a/guardian-badge-icon-3.png' } }],
])('guardian %s: %j', (isGuardian, badge) => {
  const event = normalizeFollow('lan-live', { user: { ...mai, badges: [badge] } });
  expect(event.user.isGuardian).toBe(isGuardian);
});
