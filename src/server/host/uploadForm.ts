import { Refusal } from '../../lib/refusal.ts';

/** The parts of a multipart upload, as views of a body that lies in memory: nothing is copied. */
export interface UploadForm {
  /** Long texts are cut: no field of an upload needs more. */
  readonly fields: readonly { readonly name: string; readonly value: string }[];
  readonly files: readonly UploadFile[];
}

export interface UploadFile {
  /** The name of its field. */
  readonly field: string;
  readonly name: string;
  readonly type: string;
  readonly size: number;
  readonly chunks: () => Iterable<Buffer>;
}

export interface UploadFormReader {
  /** Looks for the borders between the parts while the body arrives, so that no step takes long. */
  add(chunk: Buffer): void;
  /** After the last chunk. Refuses what is no form. */
  end(): UploadForm;
}

const MAX_BORDERS = 200;
const HEADER_BYTES = 8 * 1024;
const TEXT_BYTES = 16 * 1024;

/** Reads a form of any size without holding up the event loop, as the platform's own parser does. */
export function createUploadFormReader(contentType: string): UploadFormReader {
  const boundary = /boundary=(?:"([^"]+)"|([^;\s]+))/i.exec(contentType);
  const border = Buffer.from(`\r\n--${boundary?.[1] ?? boundary?.[2] ?? ''}`);
  const chunks: Buffer[] = [];
  const found: number[] = [];
  let size = 0;
  /** What came last, too short to hold a border. The very first border has no line before it. */
  let tail: Buffer = Buffer.from('\r\n');

  function search(bytes: Buffer, offset: number): void {
    for (let at = bytes.indexOf(border); at >= 0; at = bytes.indexOf(border, at + 1)) {
      if (found.length <= MAX_BORDERS) found.push(offset + at);
    }
  }

  function* slice(start: number, end: number): Iterable<Buffer> {
    let offset = 0;
    for (const chunk of chunks) {
      if (offset >= end) return;
      const part = chunk.subarray(Math.max(0, start - offset), end - offset);
      if (part.length > 0) yield part;
      offset += chunk.length;
    }
  }
  const read = (start: number, end: number) => Buffer.concat([...slice(start, end)]);

  return {
    add(chunk) {
      const seam = Buffer.concat([tail, chunk.subarray(0, border.length - 1)]);
      search(seam, size - tail.length);
      search(chunk, size);
      chunks.push(chunk);
      size += chunk.length;
      tail = (chunk.length < border.length ? seam : chunk).subarray(1 - border.length);
    },

    end() {
      if (!boundary || found.length > MAX_BORDERS) throw invalidForm();

      // Anything else behind the same signs belongs to a part's content.
      const borders = found
        .map((at) => ({ at, end: at + border.length }))
        .filter(({ end }) => ['\r\n', '--'].includes(read(end, end + 2).toString('latin1')));
      if (borders.length === 0) throw invalidForm();

      const fields: { name: string; value: string }[] = [];
      const files: UploadFile[] = [];
      for (const [index, next] of borders.slice(1).entries()) {
        const start = (borders[index]?.end ?? 0) + 2;
        const head = read(start, Math.min(start + HEADER_BYTES, next.at));
        const headLength = head.indexOf('\r\n\r\n');
        if (headLength < 0) throw invalidForm();

        const { name, fileName, type } = readHead(head.toString('utf8', 0, headLength));
        const content = start + headLength + 4;
        if (fileName === undefined) {
          const text = read(content, Math.min(content + TEXT_BYTES, next.at));
          fields.push({ name, value: text.toString() });
        } else {
          files.push({
            field: name,
            name: fileName,
            type,
            size: next.at - content,
            chunks: () => slice(content, next.at),
          });
        }
      }
      return { fields, files };
    },
  };
}

const invalidForm = () => new Refusal(400, 'Dữ liệu upload không hợp lệ');

function readHead(head: string) {
  const disposition = /^content-disposition:(.*)$/im.exec(head)?.[1] ?? '';
  return {
    name: /\bname="([^"]*)"/i.exec(disposition)?.[1] ?? '',
    fileName: /\bfilename="([^"]*)"/i.exec(disposition)?.[1],
    type: /^content-type:\s*(.*?)\s*$/im.exec(head)?.[1] ?? '',
  };
}
