import { readFileSync, statSync } from 'node:fs';
import { type Fields, fieldsOf, own, parseJson, textOf } from '../../../lib/read.ts';
import { cleanUsername, isSameUser } from '../../username.ts';

/** Where a streamer's current LIVE was last seen, as both room-id files hold it. */
export interface RoomIdRecord {
  readonly tenantSlug: string;
  readonly username: string;
  readonly roomId: string;
  readonly verifiedAt: string;
  readonly expiresAt: string;
}

export const ROOM_ID = /^\d{12,25}$/;

const LONGEST_VALIDITY_MS = 43_200_000;
/** The program that wrote the record may have a clock that is a little fast. */
const CLOCK_LEAD_MS = 60_000;
const LARGEST_FILE = 65_536;

/** The room id of a record that holds for this channel and this user now. */
export function validateRoomIdHint(
  record: unknown,
  tenantSlug: string,
  username: string,
  now = Date.now(),
): string | undefined {
  const hint = fieldsOf(record);
  const roomId = textOf(hint.roomId);
  const verifiedAt = Date.parse(textOf(hint.verifiedAt));
  const expiresAt = Date.parse(textOf(hint.expiresAt));
  const valid =
    hint.tenantSlug === tenantSlug &&
    isSameUser(textOf(hint.username), cleanUsername(username)) &&
    ROOM_ID.test(roomId) &&
    verifiedAt <= now + CLOCK_LEAD_MS &&
    verifiedAt >= now - LONGEST_VALIDITY_MS &&
    expiresAt > now &&
    expiresAt <= verifiedAt + LONGEST_VALIDITY_MS;
  return valid ? roomId : undefined;
}

/** The records of a room-id file by channel; none when it is missing, too large or damaged. */
export function readRoomIdFile(file: string): Fields {
  try {
    if (statSync(file).size > LARGEST_FILE) return {};
    return fieldsOf(parseJson(readFileSync(file, 'utf8')));
  } catch {
    return {};
  }
}

/** Another program may know the room: it leaves its records in a file that the desk only reads. */
export function readRoomIdHint(tenantSlug: string, username: string): string | undefined {
  const records = readRoomIdFile(process.env.TIKTOK_ROOM_ID_HINTS_FILE || 'room-id-hints.json');
  return validateRoomIdHint(own(records, tenantSlug), tenantSlug, username);
}
