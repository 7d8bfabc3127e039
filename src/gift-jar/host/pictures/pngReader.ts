/*
 * Unpacks a PNG file into four bytes a pixel. The chunks are walked once for the header and the
 * compressed pieces; these are joined, inflated, unfiltered in place and then spread out to RGBA.
 * The size that the header claims is checked before anything is inflated, and the inflating has a
 * limit of its own, so a small file can't take up memory without bound. Unfiltering has to come
 * before the spreading, as it needs the channels and filter bytes of the file.
 */
import { inflateSync } from 'node:zlib';
import { messageOf } from '../../../lib/failure.ts';
import type { Picture } from '../../engine/picture.ts';
import { PNG_SIGNATURE } from './pngWriter.ts';

/**
 * Holds for the size that the header claims as well as for what the data really inflate to.
 */
const MOST_BYTES = 64 * 1024 * 1024;
/**
 * The limit for one side, not for the area.
 */
const MOST_PIXELS = 4096;
const TOO_LARGE = 'Kích thước giải nén PNG vượt quá giới hạn 64MB';

/** Grey, colours, grey with alpha, colours with alpha: how many bytes a pixel has. */
const CHANNELS: Readonly<Record<number, number>> = { 0: 1, 2: 3, 4: 2, 6: 4 };

interface Header {
  readonly width: number;
  readonly height: number;
  readonly channels: number;
}

/** The pixels of a PNG file of eight bits a channel. Fails with a sentence for the user. */
export function decodePngBufferToRgba(file: Buffer): Picture {
  if (file.length < 33) throw new Error('File PNG quá nhỏ hoặc bị hỏng.');
  if (!file.subarray(0, 8).equals(PNG_SIGNATURE)) throw new Error('Chữ ký PNG không hợp lệ.');

  const { header, data } = readChunks(file);
  const { width, height, channels } = header;
  const stride = width * channels;
  // Each line has one filter byte ahead of its values. At 4096x4096 with alpha this makes 4096 *
  // 16385 = 67112960 bytes, 4096 over the limit, while the same size without alpha passes.
  const needed = height * (1 + stride);
  if (needed > MOST_BYTES) throw new Error(TOO_LARGE);
  // The pieces are one zlib stream cut at any place, so they can't be inflated one by one.
  const lines = inflate(Buffer.concat(data));
  // Bytes beyond the needed ones are accepted and never read.
  if (lines.length < needed) {
    throw new Error(
      `Dữ liệu giải nén không đủ scanlines: cần ${needed} bytes nhưng chỉ có ${lines.length} bytes.`,
    );
  }
  unfilter(lines, height, stride, channels);
  return { width, height, rgba: toRgba(lines, header) };
}

function readChunks(file: Buffer): { readonly header: Header; readonly data: readonly Buffer[] } {
  const data: Buffer[] = [];
  let header: Header | undefined;
  // A file may also stop without an end chunk: the loop ends when no further length and name fit
  // in.
  for (let at = 8; at + 8 <= file.length; ) {
    const length = file.readUInt32BE(at);
    const type = file.toString('latin1', at + 4, at + 8);
    const start = at + 8;
    // Steps over the data and the four bytes of checksum, which is not compared.
    at = start + length + 4;
    // The length comes from the file and may point past its end; subarray would then quietly give
    // a shorter piece.
    if (at > file.length) throw new Error(`File PNG bị cắt ngắn ở chunk ${type}.`);

    const content = file.subarray(start, start + length);
    if (type === 'IHDR') {
      if (header) throw new Error('Phát hiện nhiều chunk IHDR không hợp lệ.');
      header = readHeader(content);
    } else if (type === 'IDAT') {
      if (!header) throw new Error('Chunk IDAT xuất hiện trước IHDR.');
      data.push(content);
    } else if (type === 'IEND') {
      break;
    }
  }
  if (!header) throw new Error('Không tìm thấy chunk IHDR trong file PNG.');
  if (data.length === 0) throw new Error('Không tìm thấy dữ liệu ảnh (IDAT) trong file PNG.');
  return { header, data };
}

function readHeader(content: Buffer): Header {
  if (content.length < 13) throw new Error('Kích thước chunk IHDR không đủ 13 bytes.');
  const [width, height] = [content.readUInt32BE(0), content.readUInt32BE(4)];
  const [depth, colours = 0, compression, filter, interlace] = content.subarray(8);
  const size = `${width}x${height}`;
  if (width === 0 || height === 0) throw new Error(`Kích thước PNG không hợp lệ: ${size}`);
  if (Math.max(width, height) > MOST_PIXELS) {
    throw new Error(`Kích thước PNG vượt quá giới hạn cho phép: ${size}`);
  }
  if (depth !== 8) {
    throw new Error(
      `Chỉ hỗ trợ bitDepth=8 - Chỉ hỗ trợ độ sâu bit (bitDepth) = 8 (nhận được ${depth})`,
    );
  }
  if (compression !== 0) throw new Error(`Phương thức nén không được hỗ trợ: ${compression}`);
  if (filter !== 0) throw new Error(`Phương thức lọc không được hỗ trợ: ${filter}`);
  if (interlace !== 0) throw new Error('PNG interlaced (Adam7) không được hỗ trợ');
  // A type without an entry, such as 3 for a palette, gives undefined and is refused below.
  const channels = CHANNELS[colours];
  if (!channels) throw new Error(`Color type ${colours} không được hỗ trợ trực tiếp.`);
  return { width, height, channels };
}

function inflate(data: Buffer): Buffer {
  try {
    // Inflating stops with an error as soon as the output passes the limit, so a bomb is never
    // unpacked whole.
    return inflateSync(data, { maxOutputLength: MOST_BYTES });
  } catch (error) {
    const isTooLarge =
      error instanceof Error && 'code' in error && error.code === 'ERR_BUFFER_TOO_LARGE';
    throw new Error(isTooLarge ? TOO_LARGE : `Lỗi giải nén zlib PNG: ${messageOf(error)}`);
  }
}

/** Every line tells by its first byte how its values follow from those to the left and above. */
function unfilter(lines: Uint8Array, height: number, stride: number, channels: number): void {
  // Goes from top to bottom and from left to right, because each value builds on neighbours that
  // must already be restored.
  for (let row = 0; row < height; row++) {
    // Skips the filter byte: with a stride of 4, the lines start at 1, 6, 11.
    const start = row * (stride + 1) + 1;
    const filter = lines[start - 1] ?? 0;
    if (filter > 4) {
      throw new Error(`Loại bộ lọc PNG không hợp lệ (${filter}) tại dòng ${row}`);
    }
    if (filter === 0) continue;
    for (let column = 0; column < stride; column++) {
      const at = start + column;
      // The left neighbour is the same channel one pixel back. Neighbours outside the picture
      // count as 0.
      const hasLeft = column >= channels;
      const left = hasLeft ? (lines[at - channels] ?? 0) : 0;
      const above = row > 0 ? (lines[at - stride - 1] ?? 0) : 0;
      const corner = hasLeft && row > 0 ? (lines[at - stride - 1 - channels] ?? 0) : 0;
      // The byte array keeps the sum modulo 256, as PNG wants it: 200 + 100 is stored as 44.
      lines[at] = (lines[at] ?? 0) + predict(filter, left, above, corner);
    }
  }
}

function predict(filter: number, left: number, above: number, corner: number): number {
  if (filter === 1) return left;
  if (filter === 2) return above;
  if (filter === 3) return (left + above) >> 1;
  // The Paeth filter takes the neighbour closest to left + above - corner. With 10, 20 and 12 that
  // is 18; the distances are 8, 2 and 6, so above wins. On a tie left goes before above and above
  // before corner, and an encoder counts on this order.
  const [toLeft, toAbove] = [Math.abs(above - corner), Math.abs(left - corner)];
  const toCorner = Math.abs(left + above - 2 * corner);
  if (toLeft <= toAbove && toLeft <= toCorner) return left;
  return toAbove <= toCorner ? above : corner;
}

function toRgba(lines: Uint8Array, { width, height, channels }: Header): Uint8Array {
  const rgba = new Uint8Array(width * height * 4);
  // One or two channels are grey, three or four have colours; an even count ends with alpha.
  const hasColours = channels > 2;
  const hasAlpha = channels % 2 === 0;
  let to = 0;
  for (let row = 0; row < height; row++) {
    let from = row * (width * channels + 1) + 1;
    for (let column = 0; column < width; column++, from += channels, to += 4) {
      const first = lines[from] ?? 0;
      rgba[to] = first;
      rgba[to + 1] = hasColours ? (lines[from + 1] ?? 0) : first;
      rgba[to + 2] = hasColours ? (lines[from + 2] ?? 0) : first;
      // Alpha is the last byte of its pixel; a file without it becomes fully opaque.
      rgba[to + 3] = hasAlpha ? (lines[from + channels - 1] ?? 0) : 255;
    }
  }
  return rgba;
}
