export const EVENT_TYPES = {
  COMMENT: 'comment',
  GIFT: 'gift',
  FOLLOW: 'follow',
  JOIN: 'join',
  LIKE: 'like',
  SHARE: 'share',
  TEAM_LEVEL_UP: 'team_level_up',
  GIFTER_LEVEL_UP: 'gifter_level_up',
} as const;

export type LiveEventType = (typeof EVENT_TYPES)[keyof typeof EVENT_TYPES];

export interface LiveUser {
  readonly id: string;
  readonly name: string;
  readonly uniqueId: string;
  readonly avatar: string;
  readonly topGifterRank: number;
  readonly gifterLevel: number;
  readonly teamMemberLevel: number;
  readonly followRole: number;
  readonly isModerator: boolean;
  readonly isGuardian: boolean;
}

/** The fields depend on the event's type; `eventId` is always there, though it may be empty. */
export interface LivePayload {
  readonly eventId: string;
  readonly text?: string;
  readonly giftId?: string;
  readonly giftName?: string;
  readonly giftNameSource?: string;
  readonly giftValue?: number;
  readonly giftCount?: number;
  readonly giftImage?: string;
  readonly likeCount?: number;
  readonly totalLikeCount?: number;
  readonly level?: number;
  readonly joinSource?: 'tiktok-member' | 'tiktok-super-fan' | 'tiktok-barrage';
  readonly memberAction?: number;
  readonly enterType?: number;
  readonly synthetic?: boolean;
  readonly displayKey?: string;
}

/** One event of the room, as it travels to the service and to everything on this machine that reacts to it. */
export interface LiveEvent {
  readonly type: LiveEventType;
  readonly platform: 'tiktok';
  readonly tenant: string;
  readonly user: LiveUser;
  readonly payload: LivePayload;
  readonly timestamp: number;
}

/** A test event of the desk: the same shape with a sample viewer, and neither platform nor tenant. */
export interface SimulatedEvent {
  readonly type: LiveEventType;
  readonly user: {
    readonly id: string;
    readonly uniqueId: string;
    readonly name: string;
    readonly avatarUrl: string;
  };
  readonly payload: LivePayload;
  readonly timestamp: number;
}

export interface LiveEventMeta {
  readonly tenantSlug: string;
  readonly username: string;
  readonly source: 'live_connector' | 'simulate_event';
}
