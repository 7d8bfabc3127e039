/*
 * Keeps WebP pictures in one folder under their SHA-256 digests, within a byte budget, and beside
 * it an index of sizes, last uses and pins. The maps hold the working state: open fills them from
 * the index and the folder, and the other methods read and change them in memory. Changes reach
 * the index only through write, so open has to come first and write after whatever should outlive
 * the run.
 */
import { createHash } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { copyFile, mkdir, readdir, readFile, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { renameWithRetry, writeFileAtomic } from '../../../lib/host/atomicFile.ts';
import { createQueue } from '../../../lib/queue.ts';
import { type Fields, fieldsOf, isFields, listOf, numberOf, parseJson } from '../../../lib/read.ts';
import type { JarAsset } from './jarList.ts';

const PICTURE = /^([0-9a-f]{64})\.webp$/;

/** The pictures on the disk, each named by its digest: when they were used, and for whom they stay. */
export function createPictureFiles(root: string, maxBytes: number) {
  const folder = join(root, 'objects');
  const indexFile = join(root, 'index.json');
  const writeInTurn = createQueue();
  const files = new Map<string, { readonly size: number; used: number }>();
  const pins = new Map<string, readonly string[]>();
  /** What a file looked like when its digest was right. */
  const checked = new Map<string, string>();
  let index: Fields = { schema: 1 };

  /** After a crash, or when the folder was moved, the index follows what is there. */
  async function open(): Promise<void> {
    await mkdir(folder, { recursive: true });
    const stored = fieldsOf(parseJson(await readFile(indexFile, 'utf8').catch(() => '')));
    if (stored.schema === 1 && isFields(stored.files) && isFields(stored.pins)) {
      // The stored object is kept whole because write spreads it first: fields that this code does
      // not know go back to the disk unchanged.
      index = stored;
      for (const [sha256, file] of Object.entries(stored.files)) {
        const { size, used } = fieldsOf(file);
        files.set(sha256, { size: numberOf(size) || 0, used: numberOf(used) || 0 });
      }
      for (const [scope, kept] of Object.entries(stored.pins)) {
        pins.set(scope, listOf(kept).map(String));
      }
    }
    for (const name of await readdir(folder)) {
      const [, sha256] = PICTURE.exec(name) ?? [];
      if (!sha256 || files.has(sha256)) continue;
      // A picture that the index does not list counts as last used when it was modified, which
      // gives it a place in the order of removal.
      const { size, mtimeMs } = await stat(join(folder, name));
      files.set(sha256, { size, used: mtimeMs });
    }
  }

  const fileOf = ({ sha256 }: JarAsset) => join(folder, `${sha256}.webp`);

  async function isWhole(file: string, { sha256, size }: JarAsset): Promise<boolean> {
    try {
      const found = await stat(file);
      if (found.size !== size) return false;
      // Hashing a file again is skipped while its size, expected digest and both times are those
      // of the last good check. Once either time differs, the file is read in full.
      const look = `${sha256} ${found.mtimeMs} ${found.ctimeMs}`;
      if (checked.get(file) === look) return true;

      const hash = createHash('sha256');
      await pipeline(createReadStream(file), hash);
      if (hash.digest('hex') !== sha256) return false;
      checked.set(file, look);
      return true;
    } catch {
      return false;
    }
  }

  function use({ sha256, size }: JarAsset): void {
    files.set(sha256, { size, used: Date.now() });
  }

  function write(): Promise<void> {
    // The maps become JSON only when the turn comes, so a waiting write stores what they hold
    // then, not what they held at the call.
    return writeInTurn(() =>
      writeFileAtomic(
        indexFile,
        JSON.stringify({
          ...index,
          files: Object.fromEntries(files),
          pins: Object.fromEntries(pins),
        }),
      ),
    );
  }

  return {
    open,
    fileOf,
    isWhole,
    use,
    write,
    pinned: (scope: string) => pins.get(scope) ?? [],
    pin: (scope: string, digests: readonly string[]) => void pins.set(scope, digests),
    /** A copy is checked when it is used. */
    async copy(source: string, asset: JarAsset) {
      await copyFile(source, fileOf(asset));
      use(asset);
    },
    async take(download: string, asset: JarAsset) {
      await renameWithRetry(download, fileOf(asset));
      use(asset);
    },
    /** Gives up what nobody has used for longest, until the rest has its place. */
    async makeRoom(inUse: Iterable<string>) {
      const kept = new Set([...inUse, ...[...pins.values()].flat()]);
      let total = [...files.values()].reduce((sum, { size }) => sum + size, 0);
      const oldestFirst = [...files].sort(([, a], [, b]) => a.used - b.used);
      for (const [sha256, { size }] of oldestFirst) {
        // With a limit of 100 and sizes 60, 50 and 40 from oldest to newest, the total is 150: the
        // 60 goes, 90 is left and the loop ends. Were the 60 pinned, the 50 would go instead, and
        // 100 is within the limit.
        if (total <= maxBytes) return;
        // Keys come from the index file as they are, so only 64 hex digits may become a path to
        // delete.
        if (kept.has(sha256) || !PICTURE.test(`${sha256}.webp`)) continue;
        await rm(join(folder, `${sha256}.webp`), { force: true }).catch(() => undefined);
        files.delete(sha256);
        total -= size;
      }
    },
  };
}

export type PictureFiles = ReturnType<typeof createPictureFiles>;
