import type { LiveEvent } from '../event.ts';
import { normalizeLiveUsername } from '../username.ts';
import { createLiveRoom, type LiveRoom, type RoomState, type RoomStatus } from './liveRoom.ts';
import { type RoomConnectionClass, SecureConnection } from './roomConnection.ts';
import { createRoomIdCache, type RoomIdCache } from './roomIdCache.ts';
import { readRoomIdHint } from './roomIdHint.ts';

export type { RoomState, RoomStatus } from './liveRoom.ts';

export interface RoomAssignment {
  readonly tenantSlug: string;
  readonly tiktokUsername: string;
}

export interface ConnectionManagerOptions {
  readonly onEvent?: (tenantSlug: string, event: LiveEvent) => void;
  /** Called at every report, repeated ones included. The text explains; it is an error only in status "error". */
  readonly onStatusChange?: (tenantSlug: string, status: RoomStatus, error: string) => void;
  readonly Connection?: RoomConnectionClass;
  readonly roomIdHintProvider?: (tenantSlug: string, username: string) => string | undefined;
  readonly roomIdCache?: RoomIdCache;
}

/** Keeps the rooms that it is told to keep: connected while they are live, watched at no cost while they are not. */
export interface ConnectionManager {
  syncAssignments(assignments: readonly RoomAssignment[]): void;
  getStatus(tenantSlug: string): RoomState;
  dispose(): void;
}

const CHECK_INTERVAL_MS = 30_000;
const NO_USERNAME = 'Username TikTok không hợp lệ.';

const UNKNOWN: RoomState = { status: 'disconnected', error: '', isLive: true };
const REFUSED: RoomState = { status: 'error', error: NO_USERNAME, isLive: true };

export function createConnectionManager({
  onEvent = () => undefined,
  onStatusChange = () => undefined,
  Connection = SecureConnection,
  roomIdHintProvider = readRoomIdHint,
  roomIdCache = createRoomIdCache(),
}: ConnectionManagerOptions = {}): ConnectionManager {
  const rooms = new Map<string, LiveRoom>();
  const refused = new Set<string>();
  const silence = setInterval(() => {
    for (const room of rooms.values()) room.checkSilence();
  }, CHECK_INTERVAL_MS).unref();
  const live = setInterval(async () => {
    for (const room of rooms.values()) await room.checkLive();
  }, CHECK_INTERVAL_MS).unref();

  function open(tenantSlug: string, username: string): void {
    const room = createLiveRoom({
      tenantSlug,
      username,
      Connection,
      roomIdHint: roomIdHintProvider,
      roomIdCache,
      onEvent: (event) => onEvent(tenantSlug, event),
      onStatus: (status, error) => onStatusChange(tenantSlug, status, error),
    });
    rooms.set(tenantSlug, room);
    void room.connect();
  }

  function close(tenantSlug: string): void {
    rooms.get(tenantSlug)?.close();
    rooms.delete(tenantSlug);
  }

  return {
    syncAssignments(assignments) {
      const wanted = new Map<string, string>();
      refused.clear();
      for (const { tenantSlug, tiktokUsername } of assignments) {
        const username = normalizeLiveUsername(tiktokUsername);
        if (username) {
          wanted.set(tenantSlug, username);
        } else {
          refused.add(tenantSlug);
          onStatusChange(tenantSlug, 'error', NO_USERNAME);
        }
      }
      for (const [tenantSlug, { username }] of rooms) {
        if (wanted.get(tenantSlug) === username) continue;
        close(tenantSlug);
        roomIdCache.forget(tenantSlug);
      }
      for (const [tenantSlug, username] of wanted) {
        if (!rooms.has(tenantSlug)) open(tenantSlug, username);
      }
    },
    getStatus: (tenantSlug) =>
      rooms.get(tenantSlug)?.state() ?? (refused.has(tenantSlug) ? REFUSED : UNKNOWN),
    dispose() {
      clearInterval(silence);
      clearInterval(live);
      for (const tenantSlug of [...rooms.keys()]) close(tenantSlug);
    },
  };
}
