/*
 * Fetches one picture into a file and goes on from the bytes that an earlier try left there. The
 * file's length sets the Range header, the answer's status decides between appending and starting
 * over, and the bytes are counted on their way to disk.
 */
import { createWriteStream } from 'node:fs';
import { rm, stat } from 'node:fs/promises';
import { pipeline } from 'node:stream/promises';
import type { JarAsset } from './jarList.ts';

const LIMIT_MS = 45_000;

export interface Download {
  readonly asset: JarAsset;
  readonly url: string;
  /** What an earlier try has left of the picture here is continued. */
  readonly file: string;
  readonly signal: AbortSignal;
  readonly received: (bytes: number) => void;
}

/** One try to fetch a picture to its end. Whether it is the right one is for the caller to see. */
export async function download({ asset, url, file, signal, received }: Download): Promise<void> {
  const start = await resumePoint(file, asset.size);
  const answer = await fetch(url, {
    redirect: 'error',
    headers: start > 0 ? { Range: `bytes=${start}-` } : {},
    signal: AbortSignal.any([signal, AbortSignal.timeout(LIMIT_MS)]),
  });
  if (!answer.ok || !answer.body) throw new Error('Không tải được ảnh Hũ');
  const isRest = answer.status === 206;
  // Both ends count: with 100 of 2000 bytes on disk the answer must say bytes 100-1999/2000, or
  // the appended part would not fit.
  const range = `bytes ${start}-${asset.size - 1}/${asset.size}`;
  if (isRest && (start === 0 || answer.headers.get('content-range') !== range)) {
    await answer.body.cancel();
    throw new Error('Phần ảnh tải tiếp không hợp lệ');
  }

  // A 200 brings the whole picture even when only the rest was asked for.
  let size = isRest ? start : 0;
  async function* measured(chunks: AsyncIterable<Uint8Array>) {
    for await (const chunk of chunks) {
      received(chunk.length);
      size += chunk.length;
      if (size > asset.size) throw new Error('Ảnh vượt kích thước manifest');
      yield chunk;
    }
  }
  await pipeline(answer.body, measured, createWriteStream(file, { flags: isRest ? 'a' : 'w' }));
}

async function resumePoint(file: string, size: number): Promise<number> {
  const { size: length } = await stat(file).catch(() => ({ size: 0 }));
  // A full or longer file has no rest to ask for.
  if (length < size) return length;
  await rm(file, { force: true });
  return 0;
}
