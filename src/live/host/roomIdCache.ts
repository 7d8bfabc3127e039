/** Remembers the rooms of live connections for five minutes, so that a reconnect needs no look-up. */
export interface RoomIdCache {
  get(tenantSlug: string, username: string): string | undefined;
  remember(tenantSlug: string, username: string, roomId: string): void;
  forget(tenantSlug: string): void;
}
