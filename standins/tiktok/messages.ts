import {
  BarrageTypeFansLevelParam,
  CommonMessageData,
  Gift,
  ImageModel,
  User,
  UserHonor,
  WebcastBarrageMessage,
  WebcastChatMessage,
  WebcastControlMessage,
  WebcastGiftMessage,
  WebcastLikeMessage,
  WebcastMemberMessage,
  WebcastRoomUserSeqMessage,
  WebcastSocialMessage,
} from 'tiktok-live-connector';

export interface StandinViewer {
  readonly id: string;
  readonly name: string;
  readonly uniqueId: string;
  readonly avatar?: string;
  readonly gifterLevel?: number;
}

export interface StandinGift {
  readonly id: string;
  /** Left out, the desk must find it in its own list. */
  readonly name?: string;
  readonly coins: number;
  /** Can be sent in a streak. */
  readonly streak?: boolean;
}

/** One message of a room, encoded as TikTok sends it. */
export interface StandinMessage {
  readonly method: string;
  readonly payload: Buffer;
}

interface Codec<T> {
  encode(message: T): { finish(): Uint8Array };
  decode(bytes: Uint8Array): T;
}

/** A whole record: what isn't named stands as when TikTok leaves it out. */
export function record<T extends object>(codec: Codec<T>, fields: Partial<T>): T {
  return Object.assign(codec.decode(new Uint8Array()), fields);
}

export function encode<T extends object>(codec: Codec<T>, fields: Partial<T>): Buffer {
  return Buffer.from(codec.encode(record(codec, fields)).finish());
}

let lastId = BigInt(Date.now()) * 1_000_000n;

/** Ids as long as TikTok's own: 19 digits. */
export function nextId(): string {
  lastId += 1n;
  return String(lastId);
}

function message<T extends { common: CommonMessageData | undefined }>(
  method: string,
  codec: Codec<T>,
  fields: Partial<T>,
  displayKey = '',
): StandinMessage {
  const displayText = { key: displayKey, defaultPattern: '', defaultFormat: undefined, pieces: [] };
  const common = record(CommonMessageData, { msgId: nextId(), displayText });
  return { method, payload: encode(codec, { ...fields, common }) };
}

function userOf({ id, name, uniqueId, avatar, gifterLevel = 0 }: StandinViewer) {
  return record(User, {
    id,
    nickname: name,
    displayId: uniqueId,
    avatarThumb: record(ImageModel, { urlList: avatar ? [avatar] : [] }),
    payGrade: record(UserHonor, { level: gifterLevel }),
  });
}

export function chat(viewer: StandinViewer, content: string): StandinMessage {
  return message('WebcastChatMessage', WebcastChatMessage, { user: userOf(viewer), content });
}

/** The messages of one gift: for a streak one for every tap and one that ends it. */
export function gift(
  viewer: StandinViewer,
  { id, name = '', coins, streak = false }: StandinGift,
  count = 1,
): readonly StandinMessage[] {
  const user = userOf(viewer);
  const groupId = nextId();
  const content = record(Gift, { id, name, diamondCount: coins, type: streak ? 1 : 2 });
  const tap = (repeatCount: number, repeatEnd = 0) =>
    message('WebcastGiftMessage', WebcastGiftMessage, {
      user,
      giftId: id,
      groupId,
      gift: content,
      repeatCount,
      repeatEnd,
    });
  if (!streak) return [tap(count)];
  return [...Array.from({ length: count }, (_, index) => tap(index + 1)), tap(count, 1)];
}

export function like(viewer: StandinViewer, count: number, total = count): StandinMessage {
  const fields = { user: userOf(viewer), count, total: String(total) };
  return message('WebcastLikeMessage', WebcastLikeMessage, fields);
}

export function join(viewer: StandinViewer): StandinMessage {
  const fields = { user: userOf(viewer), action: 1 };
  return message('WebcastMemberMessage', WebcastMemberMessage, fields);
}

/** TikTok tells these two apart by the key of their text alone. */
export function follow(viewer: StandinViewer): StandinMessage {
  const key = 'pm_main_follow_message_viewer_2';
  return message('WebcastSocialMessage', WebcastSocialMessage, { user: userOf(viewer) }, key);
}

export function share(viewer: StandinViewer): StandinMessage {
  const key = 'pm_mt_guidance_share';
  return message('WebcastSocialMessage', WebcastSocialMessage, { user: userOf(viewer) }, key);
}

/** The banner for a viewer who has reached a level in the streamer's team. */
export function teamLevelUp(viewer: StandinViewer, currentGrade: number): StandinMessage {
  const user = userOf(viewer);
  const fansLevelParam = record(BarrageTypeFansLevelParam, { currentGrade, user });
  const fields = { msgType: 10, fansLevelParam };
  return message('WebcastBarrageMessage', WebcastBarrageMessage, fields);
}

/** How many are watching. It comes even when nobody says a word, and becomes no event. */
export function audience(total: number): StandinMessage {
  const fields = { total: String(total) };
  return message('WebcastRoomUserSeqMessage', WebcastRoomUserSeqMessage, fields);
}

export function streamEnd(): StandinMessage {
  return message('WebcastControlMessage', WebcastControlMessage, { action: 3 });
}

/** A message whose content nobody can read. */
export function garbled(): StandinMessage {
  return { method: 'WebcastChatMessage', payload: Buffer.from([0x0a, 0xff, 0x01]) };
}
