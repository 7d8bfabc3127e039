import { readFile } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { join } from 'node:path';
import { BUILD } from '../../../desk/buildSettings.ts';
import { writeFileAtomic } from '../../../lib/host/atomicFile.ts';
import { parseJson } from '../../../lib/read.ts';
import { sendFile } from '../../../server/host/files.ts';
import type { JarAssetCounts } from '../../calls.ts';
import { type JarAsset, type JarLibrary, readList, verifyJarManifest } from './jarList.ts';
import { createPictureFiles } from './pictureFiles.ts';
import { createPictureSource } from './pictureSource.ts';

export interface JarAssetCacheOptions {
  /** Where the pictures are kept. */
  readonly root: string;
  /** The signed list that came with the app. */
  readonly manifest: unknown;
  readonly publicKey: string;
  /** A folder that may have the same pictures already. */
  readonly publicRoot?: string;
  /** Where the service's list and pictures are fetched. */
  readonly origin?: string;
  readonly maxBytes?: number;
  readonly concurrency?: number;
  /** Whether a picture can be shown. */
  readonly decodeImage?: ((file: string) => Promise<boolean>) | undefined;
}

export interface JarAssetCache {
  has(path: string): boolean;
  /** The file of a listed picture, which is fetched when it isn't there. */
  get(path: string): Promise<string | undefined>;
  /** Has these pictures at hand, all of them, and keeps them until the account's next set. */
  pin(scope: string, paths: readonly string[]): Promise<{ ready: true; count: number }>;
  /** Answers a request for a picture, unless it is none of the list. */
  serve(response: ServerResponse, path: string, scope?: string): Promise<boolean>;
  /** Takes the service's list when it is newer, and tells the version that counts. */
  refresh(): Promise<string>;
  snapshot(): JarAssetCounts;
  stop(): Promise<void>;
}

const MOST_PINS = 24;

/** The coloured jars' pictures: exactly those of the signed list, checked before anybody sees them. */
export function createJarAssetCache(options: JarAssetCacheOptions): JarAssetCache {
  const { root, publicKey, publicRoot, decodeImage } = options;
  const { origin = BUILD.serviceBase, maxBytes = 256 * 1024 * 1024, concurrency = 4 } = options;
  const ownList = join(root, 'manifest.json');
  const stopping = new AbortController();
  const files = createPictureFiles(root, maxBytes);
  const source = createPictureSource({
    files,
    origin,
    concurrency,
    decodeImage,
    stopping: stopping.signal,
    copiesOf: (path, { sha256 }) => [
      // What an installer has kept of an older version.
      join(root, 'legacy', `${sha256}.webp`),
      ...(publicRoot ? [join(publicRoot, path)] : []),
    ],
  });
  const fetching = new Map<string, Promise<void>>();
  /** The set that each account asked for last. */
  const newest = new Map<string, readonly string[]>();
  const held = new Set<readonly string[]>();
  let hits = 0;
  let library = verifyJarManifest(options.manifest, publicKey);

  const ready = getReady();
  // Whoever waits for it hears of its failure.
  ready.catch(() => undefined);

  async function getReady(): Promise<void> {
    await files.open();
    try {
      library = newer(parseJson(await readFile(ownList, 'utf8'))) ?? library;
    } catch {
      // There is none yet, or it is damaged: the app's own list counts.
    }
  }

  function newer(manifest: unknown): JarLibrary | undefined {
    const found = verifyJarManifest(manifest, publicKey);
    return found.revision > library.revision ? found : undefined;
  }

  async function requireOpen(): Promise<void> {
    await ready;
    if (stopping.signal.aborted) throw new Error('Ứng dụng đang đóng');
  }

  async function get(path: string): Promise<string | undefined> {
    const asset = library.assets.get(path);
    if (!asset) return;
    await requireOpen();
    const file = files.fileOf(asset);
    if (await files.isWhole(file, asset)) {
      hits += 1;
      files.use(asset);
    } else {
      await bringOnce(path, asset);
    }
    return file;
  }

  function bringOnce(path: string, asset: JarAsset): Promise<void> {
    const underway = fetching.get(asset.sha256);
    if (underway) return underway;
    const begun = source
      .bring(path, asset)
      .then(makeRoom)
      .finally(() => fetching.delete(asset.sha256));
    fetching.set(asset.sha256, begun);
    return begun;
  }

  async function makeRoom(): Promise<void> {
    await files.makeRoom([...fetching.keys(), ...[...held].flat()]);
    await files.write();
  }

  /** None of these pictures gives way to others meanwhile. */
  async function whileHeld(
    digests: readonly string[],
    work: () => Promise<unknown>,
  ): Promise<void> {
    held.add(digests);
    await work().finally(() => held.delete(digests));
  }

  const digestsOf = (paths: readonly string[]) =>
    paths.flatMap((path) => library.assets.get(path)?.sha256 ?? []);

  async function pin(scope: string, paths: readonly string[]) {
    const wanted = [...new Set(paths)].filter((path) => library.assets.has(path));
    if (wanted.length > MOST_PINS) throw new Error('Quá nhiều lớp ảnh');
    const digests = digestsOf(wanted);
    newest.set(scope, digests);
    await whileHeld(digests, () => Promise.all(wanted.map(get)));

    // The account may want another set by now, and doesn't wait for this one.
    if (newest.get(scope) === digests) {
      files.pin(scope, digests);
      await makeRoom();
    }
    return { ready: true, count: wanted.length } as const;
  }

  /** Whoever shows a jar needs both its layers, and the next time, too. */
  function keepJar(path: string, scope: string): void {
    const [, jar] = /^(.+)-(?:back|front)\.webp$/.exec(path) ?? [];
    if (!jar) return;
    const layers = ['back', 'front', 'thumb'].map((name) => `${jar}-${name}.webp`);
    if (digestsOf(layers).join() === files.pinned(scope).join()) return;
    // The picture that was asked for tells by itself whether it came.
    pin(scope, layers).catch(() => undefined);
  }

  async function send(response: ServerResponse, path: string, asset: JarAsset): Promise<void> {
    await whileHeld([asset.sha256], async () => {
      await get(path);
      await sendFile(response, { path: files.fileOf(asset), size: asset.size }, 'no-cache', {
        ETag: `"${asset.sha256}"`,
        'X-Quorvela-Asset': 'disk-cache',
      });
    });
  }

  return {
    has: (path) => library.assets.has(path),
    get,
    pin,
    async serve(response, path, scope) {
      const asset = library.assets.get(path);
      if (!asset) return false;
      if (scope) keepJar(path, scope);
      await send(response, path, asset).catch(() => refuse(response));
      return true;
    },
    async refresh() {
      await requireOpen();
      const manifest = await readList(origin, stopping.signal);
      const found = newer(manifest);
      if (found) {
        await writeFileAtomic(ownList, JSON.stringify(manifest));
        library = found;
      }
      return library.version;
    },
    snapshot: () => ({
      hits,
      ...source.counts(),
      inflight: fetching.size,
      version: library.version,
    }),
    async stop() {
      stopping.abort();
      await Promise.allSettled(fetching.values());
      await ready;
      await files.write();
    },
  };
}

function refuse(response: ServerResponse): void {
  if (response.headersSent) {
    response.destroy();
    return;
  }
  response.writeHead(503, {
    'Content-Type': 'text/plain; charset=utf-8',
    'Cache-Control': 'no-store',
    'Retry-After': '2',
  });
  response.end('Không tải được ảnh Hũ. Kiểm tra mạng rồi thử lại.');
}
