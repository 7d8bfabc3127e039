/*
 * Turns decoded room messages into the app's own live events. Each normalizer picks out its
 * payload, and mkEvent adds what all events share: the viewer, the event id and the time. A
 * normalizer that can return undefined does so when the message isn't an event of its kind or
 * lacks what the event needs, so callers have to expect nothing. The fields of a message are
 * untyped, which is why they pass through tolerant readers before use. No state is kept between
 * messages.
 */
import { type Fields, fieldsOf, listOf, numberOf, textOf } from '../lib/read.ts';
import { EVENT_TYPES, type LiveEvent, type LiveEventType, type LivePayload } from './event.ts';
import { firstId, firstText, nonNegativeInteger } from './message.ts';
import { readViewer, stableUserId } from './viewer.ts';

/** Gift names by gift id. */
export type GiftMap = ReadonlyMap<string, string>;

/** A room message as the client library decodes it. Its own types lack names that do arrive. */
export type RoomMessage = Fields;

/**
 * Given to nonNegativeInteger in place of its default ceiling of 1,000,000, which a room's total
 * of likes may pass.
 */
const MOST_LIKES = Number.MAX_SAFE_INTEGER;
const HIGHEST_LEVEL = 1_000;

const GIFTER_LEVEL_UP = 8;
const TEAM_LEVEL_UP = 10;

export function mkEvent(
  type: LiveEventType,
  tenantSlug: string,
  user: Fields,
  payload: Omit<LivePayload, 'eventId'>,
  message: RoomMessage = {},
): LiveEvent {
  // The time is that of the conversion, not one from the message. The id comes from common first,
  // where '0' counts as absent, and is empty when neither place has one.
  return {
    type,
    platform: 'tiktok',
    tenant: tenantSlug,
    user: readViewer(user, message),
    payload: { ...payload, eventId: firstId(fieldsOf(message.common).msgId, message.msgId) },
    timestamp: Date.now(),
  };
}

export function normalizeChat(tenantSlug: string, message: RoomMessage): LiveEvent | undefined {
  // The older field is read when content is null or undefined; an empty content is final and gives
  // no event.
  const text = textOf(message.content ?? message.comment).trim();
  if (!text) return;
  return mkEvent(EVENT_TYPES.COMMENT, tenantSlug, fieldsOf(message.user), { text }, message);
}

/** A gift that can be sent in a streak arrives with every tap; only its last message holds the final count. */
export function isInStreak({ gift, repeatEnd }: RoomMessage): boolean {
  // With a gift of type 1, any repeatEnd that doesn't read as 1 means that the streak goes on.
  // Gifts of other types are never held back.
  return fieldsOf(gift).type === 1 && numberOf(repeatEnd) !== 1;
}

/** Tells one streak from all others; empty for a gift outside of one, and when TikTok names none. */
export function streakOf({ user, gift, giftId, groupId }: RoomMessage): string {
  const group = firstId(groupId);
  if (fieldsOf(gift).type !== 1 || !group) return '';
  // Viewer 7001 sending gift 5655 in group 42 gives '7001:5655:42'. The group alone would not keep
  // apart two viewers who share its number.
  return [stableUserId(fieldsOf(user)), firstId(giftId), group].join(':');
}

export function normalizeGift(
  tenantSlug: string,
  message: RoomMessage,
  giftMap: GiftMap,
): LiveEvent | undefined {
  // Dropping the taps in between keeps a streak from being counted again and again: each message
  // repeats the running count.
  if (isInStreak(message)) return;

  const gift = fieldsOf(message.gift);
  const extended = fieldsOf(message.extendedGiftInfo);
  // giftValue is the price of one gift, not multiplied by the count, which the leaderboard does
  // itself. The || lets a 0 fall through to the next source, so a repeatCount of 0 becomes 1.
  const payload = {
    giftId: firstId(message.giftId),
    ...resolveGiftName(message, giftMap),
    giftValue: numberOf(gift.diamondCount) || numberOf(extended.diamondCount) || 0,
    giftCount: numberOf(message.repeatCount) || 1,
    giftImage: firstText(
      listOf(fieldsOf(gift.image).urlList)[0],
      listOf(fieldsOf(extended.image).url_list)[0],
    ),
  };
  return mkEvent(EVENT_TYPES.GIFT, tenantSlug, fieldsOf(message.user), payload, message);
}

function resolveGiftName(message: RoomMessage, giftMap: GiftMap) {
  const giftId = firstId(message.giftId);
  const extended = fieldsOf(message.extendedGiftInfo);
  // The message's own name wins over the map, and giftNameSource records which source was used. An
  // id of 12 that nothing names becomes 'Gift #12'.
  const own = firstText(fieldsOf(message.gift).name);
  const further = firstText(extended.name, extended.giftName, extended.gift_name);
  const mapped = giftMap.get(giftId);

  if (own) return { giftName: own, giftNameSource: 'gift' };
  if (further) return { giftName: further, giftNameSource: 'extendedGiftInfo' };
  if (mapped) return { giftName: mapped, giftNameSource: 'giftMap.json' };
  return { giftName: giftId ? `Gift #${giftId}` : 'Gift', giftNameSource: 'unmapped' };
}

/** Somebody enters. The same message also tells of subscriptions and the like, which are no event. */
export function normalizeMember(tenantSlug: string, message: RoomMessage): LiveEvent | undefined {
  // An absent action becomes 0, which is an entry. Text that is no number matches neither 0 nor 1
  // below and is dropped.
  const action = Math.trunc(numberOf(message.action || 0));
  const user = withId(fieldsOf(message.user), message.userId);
  if ((action !== 0 && action !== 1) || !user) return;

  const payload = {
    joinSource: 'tiktok-member',
    memberAction: action,
    enterType: nonNegativeInteger(message.enterType, 1_000),
  } as const;
  return mkEvent(EVENT_TYPES.JOIN, tenantSlug, user, payload, message);
}

export function normalizeBarrageLevelUp(
  tenantSlug: string,
  message: RoomMessage,
): LiveEvent | undefined {
  const kind = numberOf(message.msgType);
  if (kind !== GIFTER_LEVEL_UP && kind !== TEAM_LEVEL_UP) return;

  const ofGifter = kind === GIFTER_LEVEL_UP;
  // Each kind of banner has its grade in a field of its own, so the kind must be settled before
  // the level is read.
  const grade = fieldsOf(ofGifter ? message.userGradeParam : message.fansLevelParam);
  const level = nonNegativeInteger(grade.currentGrade, HIGHEST_LEVEL);
  // For gifters the grade may hold a bare userId beside an unnamed user; this is the last resort
  // after all the places that barrageUser searches.
  const user =
    barrageUser(message) ?? (ofGifter ? withId(fieldsOf(grade.user), grade.userId) : undefined);
  // A level that is absent or unreadable arrives here as 0 and gives no event, as does a banner
  // about nobody.
  if (!level || !user) return;

  const type = ofGifter ? EVENT_TYPES.GIFTER_LEVEL_UP : EVENT_TYPES.TEAM_LEVEL_UP;
  return mkEvent(type, tenantSlug, user, { level }, message);
}

/** Some entries, those of super fans among them, are only told by a banner. */
export function normalizeBarrageJoin(
  tenantSlug: string,
  message: RoomMessage,
): LiveEvent | undefined {
  const kind = numberOf(message.msgType);
  // The two kinds that normalizeBarrageLevelUp takes are left to it, so one banner can't give both
  // a level-up and an entry.
  if (kind === GIFTER_LEVEL_UP || kind === TEAM_LEVEL_UP) return;

  const displayKey = firstText(
    fieldsOf(message.content).key,
    fieldsOf(message.commonBarrageContent).key,
  );
  // Lower case serves the comparisons alone; the payload keeps the key as it came, cut to 240
  // characters.
  const key = displayKey.toLowerCase();
  const user = barrageUser(message);
  if (!key.includes('join') || !user) return;

  const payload = {
    joinSource: key.includes('superfan') ? 'tiktok-super-fan' : 'tiktok-barrage',
    synthetic: false,
    displayKey: displayKey.slice(0, 240),
  } as const;
  return mkEvent(EVENT_TYPES.JOIN, tenantSlug, user, payload, message);
}

export function normalizeLike(tenantSlug: string, message: RoomMessage): LiveEvent {
  // likeCount wins over count even when it is 0, because ?? passes on null and undefined only.
  const payload = {
    likeCount: nonNegativeInteger(message.likeCount ?? message.count, MOST_LIKES),
    totalLikeCount: nonNegativeInteger(message.totalLikeCount ?? message.total, MOST_LIKES),
  };
  return mkEvent(EVENT_TYPES.LIKE, tenantSlug, fieldsOf(message.user), payload, message);
}

/**
 * Follows and shares become events without a check for a viewer, unlike entries and level-ups.
 */
export function normalizeFollow(tenantSlug: string, message: RoomMessage): LiveEvent {
  return mkEvent(EVENT_TYPES.FOLLOW, tenantSlug, fieldsOf(message.user), {}, message);
}

export function normalizeShare(tenantSlug: string, message: RoomMessage): LiveEvent {
  return mkEvent(EVENT_TYPES.SHARE, tenantSlug, fieldsOf(message.user), {}, message);
}

/** The user when it is somebody, else with the id that the message holds beside it. */
function withId(user: Fields, userId: unknown): Fields | undefined {
  if (stableUserId(user)) return user;
  const id = firstId(userId);
  // The other fields of the user are kept: { id: '0', nickname: 'Mai' } with userId '81' becomes
  // Mai with the id '81'.
  return id ? { ...user, id } : undefined;
}

/** Whom a banner is about: the first of its places for a user that names somebody. */
function barrageUser(message: RoomMessage): Fields | undefined {
  const pieces = [message.content, message.commonBarrageContent].flatMap((text) =>
    listOf(fieldsOf(text).pieces),
  );
  // The order matters when several places name somebody: the message's own user comes first, then
  // the two grades, then the users mentioned in the text.
  const candidates = [
    message.user,
    fieldsOf(message.fansLevelParam).user,
    fieldsOf(message.userGradeParam).user,
    ...pieces.map((piece) => fieldsOf(fieldsOf(piece).userValue).user),
  ];
  // Absent places become empty fields and name nobody, so the search passes over them.
  return candidates.map(fieldsOf).find((user) => stableUserId(user) !== '');
}
