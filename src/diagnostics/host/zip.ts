/*
 * Writes a ZIP archive: each file behind its local header, then the central directory, then the
 * end record. One pass over the entries fills both lists, while a running offset ties each
 * directory entry to its file.
 */
import { crc32, deflateRawSync } from 'node:zlib';

export interface ZipEntry {
  readonly name: string;
  readonly content: string | Uint8Array;
}

const LOCAL_HEADER = 0x04034b50;
const CENTRAL_HEADER = 0x02014b50;
const END_RECORD = 0x06054b50;
const VERSION = 20;
const NAMES_IN_UTF8 = 0x0800;
const DEFLATE = 8;

/** Little-endian numbers of two or four bytes, one after the other. */
function record(...fields: readonly (readonly [width: 2 | 4, value: number])[]): Buffer {
  const bytes = Buffer.alloc(fields.reduce((size, [width]) => size + width, 0));
  let offset = 0;
  // writeUIntLE returns the position after the written bytes, which is the next offset. It throws
  // when a value doesn't fit its width, so a number too large is never cut short silently.
  for (const [width, value] of fields) offset = bytes.writeUIntLE(value, offset, width);
  return bytes;
}

/** A small archive, built in memory: no folders, no dates. */
export function buildZipArchive(entries: readonly ZipEntry[]): Buffer {
  const files: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;

  for (const { name, content } of entries) {
    const nameBytes = Buffer.from(name);
    const bytes = Buffer.from(content);
    // Raw deflate, without the zlib header and checksum, as ZIP method 8 requires.
    const packed = deflateRawSync(bytes);
    // Both headers share these fields.
    const description = record(
      [2, VERSION],
      [2, NAMES_IN_UTF8],
      [2, DEFLATE],
      [4, 0],
      [4, crc32(bytes)],
      [4, packed.length],
      [4, bytes.length],
      [2, nameBytes.length],
      [2, 0],
    );
    const file = Buffer.concat([record([4, LOCAL_HEADER]), description, nameBytes, packed]);
    files.push(file);
    directory.push(
      record([4, CENTRAL_HEADER], [2, VERSION]),
      description,
      record([2, 0], [2, 0], [2, 0], [4, 0], [4, offset]),
      nameBytes,
    );
    // Moved on only after the directory entry has taken the start of this file. With a 5-byte name
    // and 10 packed bytes the file takes 30 + 5 + 10 = 45, so the next starts at 45.
    offset += file.length;
  }

  // Counts bytes, not parts: each entry adds four buffers to the directory, which is why the count
  // comes from entries.
  const size = directory.reduce((sum, part) => sum + part.length, 0);
  const count = entries.length;
  const end = record(
    [4, END_RECORD],
    [2, 0],
    [2, 0],
    [2, count],
    [2, count],
    [4, size],
    [4, offset],
    [2, 0],
  );
  return Buffer.concat([...files, ...directory, end]);
}
