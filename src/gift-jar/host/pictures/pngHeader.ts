/*
 * Reads size and colour format from fixed places at the start of a file, without walking through
 * its chunks or unpacking pixels. Each check makes sure of what the next one reads, and every
 * refusal has status 400 and the same code.
 */
import { Refusal } from '../../../lib/refusal.ts';
import { PNG_SIGNATURE } from './pngWriter.ts';

interface PngHeader {
  readonly width: number;
  readonly height: number;
}

/** The size of a PNG file that can be a jar's layer; refuses any other file. */
export function inspectPngBuffer(file: Buffer): PngHeader {
  const refuse = (sentence: string) => new Refusal(400, sentence, { code: 'INVALID_PNG_BINARY' });
  // The least a PNG can have: 8 bytes of signature, 25 of header chunk and 12 of end chunk.
  if (file.length < 45) throw refuse('File PNG bị hỏng hoặc quá nhỏ.');
  if (!file.subarray(0, 8).equals(PNG_SIGNATURE)) throw refuse('Chữ ký PNG không hợp lệ.');
  if (file.toString('latin1', 12, 16) !== 'IHDR') throw refuse('Thiếu header IHDR trong PNG.');

  // The header's data start at 16, behind the signature, a length of four bytes and the name.
  const [width, height] = [file.readUInt32BE(16), file.readUInt32BE(20)];
  if (Math.min(width, height) < 64 || Math.max(width, height) > 4096) {
    throw refuse(`Kích thước PNG không hợp lệ (${width}x${height}).`);
  }
  const [depth, colours] = file.subarray(24);
  if (depth !== 8 || colours !== 6) {
    throw refuse('Ảnh hũ phải ở định dạng PNG RGBA có kênh trong suốt (colorType=6).');
  }
  return { width, height };
}
