/*
 * Takes uploads, gives them back by address, and plays a background removal that changes nothing.
 * An upload goes into the map `uploads` through `keep`; when processing is asked for it also goes
 * into `jobs`, and asking for that job keeps the same file under a second address. The media list
 * is fixed and does not grow with uploads. Speech is answered with one second of silence made by
 * hand.
 */
import { randomUUID } from 'node:crypto';
import { extname } from 'node:path';
import { textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import type { StandinRoute } from '../route.ts';

/** Uploaded files live as long as the program. */
const uploads = new Map<string, File>();

/** Keeps the file under the name, and gives its address. */
function keep(name: string, file: File): string {
  // The extension comes from the uploaded file with its dot: `cat.png` kept as `abc` becomes
  // `abc.png`. This whole name is the key that `/r2/media/:name` looks up.
  const whole = name + extname(file.name);
  uploads.set(whole, file);
  return `/r2/media/${whole}`;
}

/** The files whose background is being removed, by job. */
const jobs = new Map<string, File>();

const SAMPLE_RATE = 8_000;

/** A second of quiet, as WAV. */
function silence(): Buffer {
  // The fixed tags already stand at their offsets in these 44 bytes; the dots hold places for the
  // numbers written below.
  const header = Buffer.from('RIFF....WAVEfmt ....................data....');
  // RIFF counts what follows its first 8 bytes: 36 more bytes of header and 8000 samples, 8036
  // together.
  header.writeUInt32LE(36 + SAMPLE_RATE, 4);
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(SAMPLE_RATE, 24);
  // Bytes per second equal samples per second here, as one channel of 8 bits takes one byte per
  // sample. Another format would change this field and the block size below.
  header.writeUInt32LE(SAMPLE_RATE, 28);
  header.writeUInt16LE(1, 32);
  header.writeUInt16LE(8, 34);
  header.writeUInt32LE(SAMPLE_RATE, 40);
  // WAV samples of 8 bits are unsigned, so quiet is the middle value 128 and not zero.
  return Buffer.concat([header, Buffer.alloc(SAMPLE_RATE, 128)]);
}

/** What every channel has uploaded before. */
const LIBRARY = [
  { id: 1, kind: 'image', url: '/shared/trees/tree-03-small.webp', name: 'Cây mùa hè' },
  { id: 2, kind: 'image', url: '/shared/avatars/khung.svg', name: '', filename: 'khung.svg' },
  { id: 3, kind: 'audio', url: '/r2/media/chuong.mp3', name: 'Chuông' },
];

export const routes: readonly StandinRoute[] = [
  {
    route: 'POST /:slug/api/upload',
    auth: 'device',
    async handle({ headers, bytes }) {
      // A Response parses the form. It needs the request's headers, since the content type names
      // the boundary between the parts.
      const form = await new Response(new Uint8Array(bytes), { headers }).formData();
      // The first file counts, whatever its field is called.
      const file = [...form.values()].find((value) => value instanceof File);
      if (!file) throw new Refusal(400, 'Thiếu tệp');

      const mediaId = randomUUID();
      const stored = { success: true, url: keep(mediaId, file), mediaId };
      const processingMode = textOf(form.get('processingMode')) || 'none';
      if (processingMode === 'none') return stored;

      // The media id doubles as the job id, so the job route finds the file without a table
      // between the two.
      jobs.set(mediaId, file);
      return { ...stored, processing: true, processingJobId: mediaId, processingMode };
    },
  },
  {
    // Whoever looks finds the work done: the picture as it was, at an address of its own.
    route: 'GET /:slug/api/video-processing/:job',
    auth: 'device',
    handle({ params: { job = '' } }) {
      const file = jobs.get(job);
      if (!file) throw new Refusal(404, 'Không tìm thấy tác vụ');
      // Asking again stores the same file under the same `-done` name, so the address stays the
      // same however often somebody looks.
      return { success: true, job: { status: 'completed', url: keep(`${job}-done`, file) } };
    },
  },
  {
    route: 'GET /:slug/api/media',
    auth: 'device',
    handle: () => ({ success: true, data: LIBRARY }),
  },
  {
    route: 'GET /r2/media/:name',
    auth: 'none',
    handle({ params }) {
      const file = uploads.get(params.name ?? '');
      if (!file) throw new Refusal(404, 'Không tìm thấy tệp');
      return new Response(file);
    },
  },
  {
    route: 'POST /:slug/api/tiktok/local-world-tts',
    auth: 'device',
    handle({ body }) {
      if (!textOf(body.text)) throw new Refusal(400, 'Thiếu nội dung');
      // The text has to be there but does not shape the sound; the duration header matches the
      // 8000 samples of `silence`.
      return new Response(new Uint8Array(silence()), {
        headers: { 'content-type': 'audio/wav', 'x-audio-duration-ms': '1000' },
      });
    },
  },
];
