/**
 * Judges a character picture by its length and first bytes and answers with its type or with a
 * refusal that carries a code and a message for the user. Emptiness counts before size, and size
 * before type.
 */
export type ReferenceMime = 'image/png' | 'image/jpeg' | 'image/webp';

interface Refused {
  readonly ok: false;
  readonly error: string;
  readonly code: string;
}

type Checked =
  { readonly ok: true; readonly mime: ReferenceMime; readonly sizeBytes: number } | Refused;

export const TOO_LARGE: Refused = {
  ok: false,
  code: 'FILE_TOO_LARGE',
  error: 'Ảnh nhân vật vượt quá giới hạn 6 MB. Vui lòng chọn ảnh nhỏ hơn.',
};

/** Whether a character picture can be sent to an image service: a PNG, JPEG or WebP by its first bytes. */
export function validateReferenceImageBuffer(bytes: Uint8Array, maxBytes: number): Checked {
  if (bytes.length === 0) {
    return {
      ok: false,
      code: 'EMPTY_FILE',
      error: 'File ảnh nhân vật trống hoặc không đọc được dữ liệu.',
    };
  }
  if (bytes.length > maxBytes) return TOO_LARGE;
  const mime = mimeOf(String.fromCharCode(...bytes.subarray(0, 12)));
  if (mime) return { ok: true, mime, sizeBytes: bytes.length };
  return {
    ok: false,
    code: 'INVALID_IMAGE_TYPE',
    error: 'Ảnh nhân vật phải là PNG, JPEG hoặc WebP.',
  };
}

function mimeOf(start: string): ReferenceMime | undefined {
  if (start.startsWith('\x89PNG\r\n\x1a\n')) return 'image/png';
  if (start.startsWith('\xff\xd8\xff')) return 'image/jpeg';
  // Bytes 4 to 7 hold a RIFF file's own length, so they are left out; WEBP fills bytes 8 to 11,
  // the end of the twelve that are read.
  if (start.startsWith('RIFF') && start.endsWith('WEBP')) return 'image/webp';
}
