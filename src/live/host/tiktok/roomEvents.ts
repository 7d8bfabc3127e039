import { fieldsOf } from '../../../lib/read.ts';
import type { LiveEvent } from '../../event.ts';
import {
  normalizeBarrageJoin,
  normalizeBarrageLevelUp,
  normalizeChat,
  normalizeFollow,
  normalizeLike,
  normalizeMember,
  normalizeShare,
  type RoomMessage,
} from '../../normalize.ts';
import { ControlEvent, type RoomConnection, WebcastEvent } from './roomConnection.ts';

/** What a connection tells of its room. */
export interface RoomListener {
  /** False once the connection has no say any more: of what it still reads, only the events are told. */
  isActive(): boolean;
  /** A message of any kind. */
  onMessage(): void;
  /** A viewer did something, whether or not an event comes of it. Called before `onEvent`. */
  onViewer(): void;
  onEvent(event: LiveEvent): void;
  /** Any message about a gift: of a streak, there is one for every tap. */
  onGift(message: RoomMessage): void;
  onStreamEnd(): void;
  onDisconnected(): void;
  /** Where it happened, in the library's words, and the cause when that is known. */
  onError(info: unknown, cause: unknown): void;
}

type Normalizer = (tenantSlug: string, message: RoomMessage) => LiveEvent | undefined;

const NORMALIZERS: readonly (readonly [WebcastEvent, Normalizer])[] = [
  [WebcastEvent.CHAT, normalizeChat],
  [WebcastEvent.MEMBER, normalizeMember],
  [
    WebcastEvent.BARRAGE,
    (slug, message) =>
      normalizeBarrageLevelUp(slug, message) ?? normalizeBarrageJoin(slug, message),
  ],
  [WebcastEvent.LIKE, normalizeLike],
  [WebcastEvent.FOLLOW, normalizeFollow],
  [WebcastEvent.SHARE, normalizeShare],
];

export function listenTo(
  connection: RoomConnection,
  tenantSlug: string,
  listener: RoomListener,
): void {
  /** The library takes an error thrown by a listener for one of the connection. */
  const on = (event: string, handle: (message: RoomMessage) => void) =>
    connection.on(event, (message) => {
      try {
        handle(fieldsOf(message));
      } catch (failure) {
        console.error(`[${tenantSlug}] ${event}:`, failure);
      }
    });

  const whileActive = (event: string, handle: (message: RoomMessage) => void) =>
    on(event, (message) => {
      if (listener.isActive()) handle(message);
    });

  whileActive(ControlEvent.DISCONNECTED, () => listener.onDisconnected());
  whileActive(ControlEvent.ERROR, ({ info, exception }) => listener.onError(info, exception));
  whileActive(ControlEvent.DECODED_DATA, () => listener.onMessage());
  whileActive(WebcastEvent.STREAM_END, () => listener.onStreamEnd());
  whileActive(WebcastEvent.GIFT, () => listener.onViewer());
  on(WebcastEvent.GIFT, (message) => listener.onGift(message));
  for (const [event, normalize] of NORMALIZERS) {
    whileActive(event, () => listener.onViewer());
    on(event, (message) => {
      const normalized = normalize(tenantSlug, message);
      if (normalized) listener.onEvent(normalized);
    });
  }
}
