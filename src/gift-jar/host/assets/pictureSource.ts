/*
 * Gets a picture into the picture files: bring takes the first local copy whose size and digest
 * match, and only without one waits for a download slot. A download is written to a part file
 * beside its final place and moved there once it has passed the digest and, where a decoder is
 * given, the decoder. The counters follow each picture through waiting, fetching and failing.
 */
import { rm } from 'node:fs/promises';
import { BUILD } from '../../../desk/buildSettings.ts';
import { createLimit } from '../../../lib/limit.ts';
import { download } from './download.ts';
import type { JarAsset } from './jarList.ts';
import type { PictureFiles } from './pictureFiles.ts';

export interface PictureSourceOptions {
  readonly files: PictureFiles;
  /** Where the service's pictures are fetched. */
  readonly origin: string;
  /** Where this machine may have a picture already. */
  readonly copiesOf: (path: string, asset: JarAsset) => readonly string[];
  /** How many are fetched at once. */
  readonly concurrency: number;
  /** Whether a picture can be shown. */
  readonly decodeImage?: ((file: string) => Promise<boolean>) | undefined;
  readonly stopping: AbortSignal;
}

const ATTEMPTS = 3;

/** Brings pictures to their place: from a folder of this machine when one has them, else from the service. */
export function createPictureSource(options: PictureSourceOptions) {
  const { files, origin, copiesOf, concurrency, decodeImage, stopping } = options;
  const inSlot = createLimit(concurrency);
  const counts = { misses: 0, networkBytes: 0, retries: 0, errors: 0, active: 0, queued: 0 };

  async function bring(path: string, asset: JarAsset): Promise<void> {
    for (const copy of copiesOf(path, asset)) {
      if (await files.isWhole(copy, asset)) return files.copy(copy, asset);
    }
    counts.misses += 1;
    // The picture counts as queued until its slot opens, then as active. The finally block below
    // takes it off again after a failure too.
    counts.queued += 1;
    await inSlot(async () => {
      counts.queued -= 1;
      counts.active += 1;
      try {
        await fetchPicture(asset);
      } finally {
        counts.active -= 1;
      }
    });
  }

  async function fetchPicture(asset: JarAsset): Promise<void> {
    // The tries share one slot and follow each other without a pause. The third failure goes to
    // the caller, and the signal is looked at before each try so that none begins while the app is
    // closing.
    for (let attempt = 1; ; attempt++) {
      if (stopping.aborted) throw new Error('Ứng dụng đang đóng');
      try {
        return await tryToFetch(asset);
      } catch (failure) {
        counts.retries += 1;
        if (attempt < ATTEMPTS) continue;
        counts.errors += 1;
        throw failure;
      }
    }
  }

  async function tryToFetch(asset: JarAsset): Promise<void> {
    const part = `${files.fileOf(asset)}.part`;
    await download({
      asset,
      url: asset.url.replace(BUILD.serviceBase, origin),
      file: part,
      signal: stopping,
      received(bytes) {
        counts.networkBytes += bytes;
      },
    });
    const fault = await faultOf(part, asset);
    if (fault) {
      // The part file has the same name at each try, so bad bytes are removed before the next one.
      await rm(part, { force: true });
      throw new Error(fault);
    }
    await files.take(part, asset);
  }

  async function faultOf(file: string, asset: JarAsset): Promise<string | undefined> {
    if (!(await files.isWhole(file, asset))) return 'Ảnh tải về không khớp SHA256';
    if (decodeImage && !(await decodeImage(file))) return 'Không giải mã được ảnh Hũ';
  }

  return { bring, counts: (): Readonly<typeof counts> => counts };
}
