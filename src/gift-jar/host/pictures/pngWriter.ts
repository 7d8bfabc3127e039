/*
 * Builds a whole PNG file in memory: signature, header, one chunk with all deflated lines, and an
 * empty end chunk. The signature is shared with the code that reads such files.
 */
import { crc32, deflateSync } from 'node:zlib';
import type { Picture } from '../../engine/picture.ts';

export const PNG_SIGNATURE = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);

/**
 * The length counts the data alone, while the checksum covers the name too.
 */
function chunk(type: string, data: Uint8Array): Buffer {
  const named = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const check = Buffer.alloc(4);
  check.writeUInt32BE(crc32(named));
  return Buffer.concat([length, named, check]);
}

/** A PNG file of eight bits a channel, with unfiltered lines. */
export function encodeRgbaToPngBuffer({ width, height, rgba }: Picture): Buffer {
  const line = width * 4;
  // Without this, missing lines would quietly stay zero and come out transparent.
  if (rgba.length < line * height) throw new RangeError('The picture has too few pixels');

  // The zeros of a new buffer already are the filter bytes for "unfiltered"; the lines are copied
  // in behind them.
  const lines = Buffer.alloc((line + 1) * height);
  for (let row = 0; row < height; row++) {
    lines.set(rgba.subarray(row * line, (row + 1) * line), row * (line + 1) + 1);
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  // Eight bits, colours with alpha. The three bytes left at 0 stand for the standard compression
  // and filtering, and for no interlacing.
  header.set([8, 6], 8);
  return Buffer.concat([
    PNG_SIGNATURE,
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(lines, { level: 6 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}
