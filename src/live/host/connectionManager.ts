import type { LiveEvent } from '../event.ts';
import type { RoomConnectionClass } from './roomConnection.ts';
import type { RoomIdCache } from './roomIdCache.ts';

export type RoomStatus = 'disconnected' | 'connecting' | 'connected' | 'error';

export interface RoomAssignment {
  readonly tenantSlug: string;
  readonly tenantId: number;
  readonly tiktokUsername: string;
}

export interface RoomState {
  readonly status: RoomStatus;
  readonly error: string;
  /** True while it is undetermined. */
  readonly isLive: boolean;
  readonly offlineConfirmed?: true;
}

export interface ConnectionManagerOptions {
  /** Only for a capture that was given a key of its own. */
  readonly signApiKey?: string;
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
  /** How many rooms are not waiting for their streamer. */
  activeCount(): number;
  setSignApiKey(key: string): void;
  dispose(): void;
}
