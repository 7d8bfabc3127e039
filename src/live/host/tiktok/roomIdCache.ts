/*
 * Keeps the latest room of each channel in a map that starts from the file and is written back to
 * it. A look-up checks the record against the clock every time, so one that has run out may stay
 * in the map until the next write sweeps it away. A file that can't be read or written raises no
 * error: the memory goes on without it.
 */
import { renameSync, writeFileSync } from 'node:fs';
import { fieldsOf, textOf } from '../../../lib/read.ts';
import { cleanUsername } from '../../username.ts';
import { ROOM_ID, type RoomIdRecord, readRoomIdFile, validateRoomIdHint } from './roomIdHint.ts';

/** Remembers the rooms of live connections for five minutes, so that a reconnect needs no look-up. */
export interface RoomIdCache {
  get(tenantSlug: string, username: string): string | undefined;
  remember(tenantSlug: string, username: string, roomId: string): void;
  forget(tenantSlug: string): void;
}

export interface RoomIdCacheOptions {
  readonly file?: string;
  readonly now?: () => number;
}

const LIFETIME_MS = 300_000;
const MOST_RECORDS = 200;
const WRITE_EVERY_MS = 30_000;
const SLUG = /^[A-Za-z0-9_-]{1,64}$/;

export function createRoomIdCache({
  file = 'room-id-cache.json',
  now = Date.now,
}: RoomIdCacheOptions = {}): RoomIdCache {
  const records = new Map<string, unknown>(
    Object.entries(readRoomIdFile(file)).slice(0, MOST_RECORDS),
  );
  // Lets the first room remembered after a start be written, even when the file already held it.
  let writtenAt = Number.NEGATIVE_INFINITY;

  /** A record that lives longer than the cache's own was put there by somebody else. */
  function get(tenantSlug: string, username: string): string | undefined {
    const record = records.get(tenantSlug);
    const { verifiedAt, expiresAt } = fieldsOf(record);
    const span = Date.parse(textOf(expiresAt)) - Date.parse(textOf(verifiedAt));
    // A date that can't be parsed makes the span NaN, and the comparison fails.
    return span <= LIFETIME_MS
      ? validateRoomIdHint(record, tenantSlug, username, now())
      : undefined;
  }

  function write(): void {
    for (const [slug, record] of records) {
      if (!get(slug, textOf(fieldsOf(record).username))) records.delete(slug);
    }
    // A channel that is remembered again keeps its place in the map, so the channels that came
    // first go, not those unused for longest. Up to 200 records the slice is empty.
    for (const slug of [...records.keys()].slice(0, -MOST_RECORDS)) records.delete(slug);
    writtenAt = now();
    try {
      // The rename swaps the whole file in, so a write that breaks off leaves the old one
      // readable.
      writeFileSync(`${file}.tmp`, JSON.stringify(Object.fromEntries(records)), { mode: 0o600 });
      renameSync(`${file}.tmp`, file);
    } catch {
      // Without the file the next start looks the room up.
    }
  }

  return {
    get,
    remember(tenantSlug, username, roomId) {
      if (!SLUG.test(tenantSlug) || !ROOM_ID.test(roomId)) return;

      const time = now();
      const name = cleanUsername(username);
      const before = fieldsOf(records.get(tenantSlug));
      // Replaced even when nothing is written below, so that the five minutes in memory count from
      // the latest call.
      records.set(tenantSlug, {
        tenantSlug,
        username: name,
        roomId,
        verifiedAt: new Date(time).toISOString(),
        expiresAt: new Date(time + LIFETIME_MS).toISOString(),
      } satisfies RoomIdRecord);
      const changed = before.roomId !== roomId || before.username !== name;
      if (changed || time - writtenAt >= WRITE_EVERY_MS) write();
    },
    forget(tenantSlug) {
      if (records.delete(tenantSlug)) write();
    },
  };
}
