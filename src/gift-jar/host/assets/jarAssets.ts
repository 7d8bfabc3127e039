/*
 * Serves the pictures of the coloured jars to the desk's pages, reports on their cache and has
 * whole sets fetched ahead for an account. The cache is opened from the signed list on the first
 * call that finds a usable one and is then shared by the routes. Picture requests go through
 * findAll, which asks the service for a newer list when a path is unknown; after that a path
 * outside the list is refused.
 */
import { readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { accountKey } from '../../../account/host/accountKey.ts';
import { BUILD } from '../../../desk/buildSettings.ts';
import { messageOf } from '../../../lib/failure.ts';
import { listOf, parseJson } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { Room } from '../../../server/host/room.ts';
import { serve } from '../../../server/host/serve.ts';
import type { Shell } from '../../../shell/shell.ts';
import { PREPARE_JAR_ASSETS, READ_JAR_ASSETS } from '../../calls.ts';
import { createJarAssetCache, type JarAssetCache } from './jarAssetCache.ts';
import { createJarImageDecoder } from './jarImageDecoder.ts';

export interface JarAssetsOptions {
  readonly folders: { readonly data: string; readonly public: string };
  /** The web service. */
  readonly baseUrl: string;
  readonly isPackaged: boolean;
  /** Without it, what was fetched is not tried out. */
  readonly openWindow?: Shell['openWindow'] | undefined;
  readonly log: (event: string, detail?: string) => void;
}

/**
 * Splits an optional channel from the path that the list knows:
 * /lan-live/shared/jars/variants/v3/glass/jade-back.webp gives lan-live and the rest from /shared
 * on.
 */
const PICTURES = /^(?:\/([a-z0-9-]+))?(\/shared\/jars\/variants\/v[23]\/.*\.webp)$/i;
const LOOK_AGAIN_MS = 10_000;

/** The coloured jars' pictures for every page of this machine. */
export function createJarAssets(
  options: JarAssetsOptions,
): Required<Pick<Room, 'routes' | 'stop'>> {
  const { folders, baseUrl, isPackaged, openWindow, log } = options;
  const jars = join(folders.public, 'shared/jars');
  const list = join(jars, 'desktop-manifest.json');
  const decoder = openWindow && createJarImageDecoder(openWindow);
  let cache: JarAssetCache | undefined;
  // The date of the list that failed last, so that it is read and logged once until the file
  // changes.
  let damaged = 0;
  // Makes the first look due at once; performance.now starts near 0, so a 0 here would block it
  // for ten seconds.
  let lookedAt = Number.NEGATIVE_INFINITY;
  let looking: Promise<unknown> = Promise.resolve();

  const dateOf = (file: string) => statSync(file, { throwIfNoEntry: false })?.mtimeMs;

  /** The list comes with the app; a source checkout makes it beside the running desk. */
  function openCache(): JarAssetCache | undefined {
    // With a cache open the file isn't looked at any more; newer lists then come through refresh.
    const date = cache ? undefined : dateOf(list);
    if (date === undefined || date === damaged) return cache;
    try {
      const ownKey = join(jars, 'jarAssetPublicKey.pem');
      cache = createJarAssetCache({
        root: join(folders.data, 'jar-assets'),
        manifest: parseJson(readFileSync(list, 'utf8')),
        publicKey: dateOf(ownKey) ? readFileSync(ownKey, 'utf8') : BUILD.jarListKey,
        publicRoot: folders.public,
        origin: baseUrl,
        decodeImage: decoder?.decode,
      });
    } catch (failure) {
      damaged = date;
      log('jar-pictures', messageOf(failure));
    }
    return cache;
  }

  /** The service may have a newer list. */
  function lookForNews(known: JarAssetCache): Promise<unknown> {
    // Callers within ten seconds share one look and its outcome, so a page full of unknown
    // pictures costs one request. A failure is logged and the old list stays in use.
    if (performance.now() - lookedAt > LOOK_AGAIN_MS) {
      lookedAt = performance.now();
      looking = known.refresh().catch((failure) => log('jar-pictures', messageOf(failure)));
    }
    return looking;
  }

  async function findAll(paths: readonly string[]): Promise<JarAssetCache | undefined> {
    const found = openCache();
    // Asked twice, since the look in between may have replaced the list.
    const hasAll = () => paths.every((path) => found?.has(path));
    if (found && !hasAll()) await lookForNews(found);
    return hasAll() ? found : undefined;
  }

  const first = openCache();
  if (first && isPackaged) void lookForNews(first);

  return {
    routes: [
      serve(READ_JAR_ASSETS, () => openCache()?.snapshot() ?? {}),
      serve(PREPARE_JAR_ASSETS, async ({ paths }, { account }) => {
        if (!account) throw new Refusal(401, 'Cần đăng nhập');
        const wanted = listOf(paths).map(String);
        // Anything but an array ends as false and is refused like an unlisted path.
        const found = Array.isArray(paths) && (await findAll(wanted));
        if (!found) throw new Refusal(400, 'Ảnh không thuộc thư viện Hũ');
        try {
          return await found.pin(accountKey(account.session), wanted);
        } catch (failure) {
          log('jar-pictures', messageOf(failure));
          throw new Refusal(503, 'Không tải đủ ảnh Hũ. Kiểm tra mạng rồi bấm lại mẫu để thử lại.');
        }
      }),
      {
        methods: ['GET', 'HEAD'],
        path: PICTURES,
        open: true,
        async handle({ path: asked, account, response }) {
          const [, channel, path = ''] = PICTURES.exec(asked) ?? [];
          const session = account?.session;
          // A channel needs a session with the same slug, in whatever case; without one the
          // request passes on.
          if (channel && channel.toLowerCase() !== session?.tenantSlug.toLowerCase()) return 'next';
          // Without a list the pictures are those of the source, as they are drawn.
          if (!openCache() && dateOf(list) === undefined) return 'next';

          const found = await findAll([path]);
          const scope = session && accountKey(session);
          // serve answers a failed fetch itself with a 503, so the 404 is left for pictures that
          // the list doesn't have.
          if (await found?.serve(response, path, scope)) return 'sent';
          throw new Refusal(404, 'Ảnh chưa có trong thư viện đã xác minh');
        },
      },
    ],
    async stop() {
      await Promise.all([cache?.stop(), decoder?.close()]);
    },
  };
}
