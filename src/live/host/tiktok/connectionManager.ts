import type { LiveEvent } from '../../event.ts';
import { normalizeLiveUsername } from '../../username.ts';
import { createLiveRoom, type LiveRoom, type RoomState, type RoomStatus } from './liveRoom.ts';
import { type RoomConnectionClass, SecureConnection, SignConfig } from './roomConnection.ts';
import { createRoomIdCache, type RoomIdCache } from './roomIdCache.ts';
import { readRoomIdHint } from './roomIdHint.ts';
import {
  createIpFirstSigning,
  createIsolatedSigningClient,
  createKeyFirstSigning,
  LIBRARY_SIGNING,
  type RoomSigning,
} from './roomSigning.ts';
import type { SigningSnapshot } from './signingPolicies.ts';

export type { RoomState, RoomStatus } from './liveRoom.ts';

export interface RoomAssignment {
  readonly tenantSlug: string;
  readonly tiktokUsername: string;
}

export interface ConnectionManagerOptions {
  /**
   * A gift in a streak names it, and counts from its beginning: when its end seemed lost, more of it may
   * follow. Events that had arrived come after a `dispose`, too.
   */
  readonly onEvent?: (tenantSlug: string, event: LiveEvent, streak?: string) => void;
  /** Called at every report, repeated ones included. The text explains; it is an error only in status "error". */
  readonly onStatusChange?: (tenantSlug: string, status: RoomStatus, error: string) => void;
  readonly Connection?: RoomConnectionClass;
  readonly roomIdHintProvider?: (tenantSlug: string, username: string) => string | undefined;
  readonly roomIdCache?: RoomIdCache;
  /** Called before each connection that signs as the library's settings say: the last chance to change them. */
  readonly prepareSigning?: () => void;
  /** A signing key. The desk has none: its connections sign as the library's settings say. */
  readonly signApiKey?: string;
  /** Signs anonymously first, and with the key while that is refused. */
  readonly signingPriority?: 'legacy' | 'ip_first';
  /** Signs with the key first, and anonymously while that is refused. */
  readonly allowIpSignFallback?: boolean;
  readonly signingClientFactory?: typeof createIsolatedSigningClient;
}

/** Keeps the rooms that it is told to keep: connected while they are live, watched at no cost while they are not. */
export interface ConnectionManager {
  syncAssignments(assignments: readonly RoomAssignment[]): void;
  getStatus(tenantSlug: string): RoomState;
  /** Settles when everything that had arrived has been told. */
  dispose(): Promise<void>;
}

/** The manager as a relay uses it, with many rooms and signing keys of its own. */
export interface RelayConnectionManager extends ConnectionManager {
  /** How many rooms are not waiting for their streamer. */
  activeCount(): number;
  setSignApiKey(key: string): void;
  /** The signer has refused the key elsewhere. */
  noteSigningKeyRejection(): void;
  getSigningStatus(): SigningSnapshot;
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
  prepareSigning = () => undefined,
  signApiKey = '',
  signingPriority = 'legacy',
  allowIpSignFallback = false,
  signingClientFactory: createClient = createIsolatedSigningClient,
}: ConnectionManagerOptions = {}): RelayConnectionManager {
  let key = '';
  const signing = createSigning();
  setSignApiKey(signApiKey);

  const rooms = new Map<string, LiveRoom>();
  const refused = new Set<string>();
  const silence = setInterval(() => {
    for (const room of rooms.values()) room.checkSilence();
  }, CHECK_INTERVAL_MS).unref();
  const live = setInterval(async () => {
    for (const room of rooms.values()) await room.checkLive();
  }, CHECK_INTERVAL_MS).unref();

  function createSigning(): RoomSigning {
    const currentKey = () => key;
    if (signingPriority === 'ip_first') return createIpFirstSigning(currentKey, createClient);
    if (allowIpSignFallback) return createKeyFirstSigning(currentKey, createClient);
    return {
      ...LIBRARY_SIGNING,
      begin() {
        prepareSigning();
        return LIBRARY_SIGNING.begin();
      },
    };
  }

  function setSignApiKey(next: string): void {
    if (next === key) return;
    key = next;
    SignConfig.apiKey = key;
    delete SignConfig.cachedInstance;
  }

  function open(tenantSlug: string, username: string): void {
    const room = createLiveRoom({
      tenantSlug,
      username,
      Connection,
      signing,
      roomIdHint: roomIdHintProvider,
      roomIdCache,
      onEvent: (event, streak) => onEvent(tenantSlug, event, streak),
      onStatus: (status, error) => onStatusChange(tenantSlug, status, error),
    });
    rooms.set(tenantSlug, room);
    void room.connect();
  }

  async function close(tenantSlug: string): Promise<void> {
    const room = rooms.get(tenantSlug);
    rooms.delete(tenantSlug);
    await room?.close();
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
        void close(tenantSlug);
        roomIdCache.forget(tenantSlug);
      }
      for (const [tenantSlug, username] of wanted) {
        if (!rooms.has(tenantSlug)) open(tenantSlug, username);
      }
    },
    getStatus: (tenantSlug) =>
      rooms.get(tenantSlug)?.state() ?? (refused.has(tenantSlug) ? REFUSED : UNKNOWN),
    activeCount: () => [...rooms.values()].filter((room) => !room.isWaiting()).length,
    setSignApiKey,
    noteSigningKeyRejection: signing.noteKeyRejection,
    getSigningStatus: signing.status,
    async dispose() {
      clearInterval(silence);
      clearInterval(live);
      await Promise.all([...rooms.keys()].map(close));
    },
  };
}
