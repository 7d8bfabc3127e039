import { Refusal } from '../../lib/refusal.ts';
import type { Room } from '../../server/host/room.ts';
import { createJarAssets, type JarAssetsOptions } from './assets/jarAssets.ts';

export type GiftJarOptions = JarAssetsOptions;

const STUDIO = /^\/(?:local|[a-z0-9-]+\/api\/tiktok)\/gift-jar-studio$/i;

/** This desk keeps no jar skins: the jar shows those that come with the app. */
export function createGiftJar(options: GiftJarOptions): Room {
  const assets = createJarAssets(options);

  return {
    routes: [
      {
        methods: ['GET', 'POST'],
        path: STUDIO,
        open: true,
        ofAccount: true,
        handle({ path, account }) {
          const [, slug] = path.split('/');
          if (slug !== 'local' && slug !== account?.session.tenantSlug) {
            throw new Refusal(409, 'Kho hũ thuộc tài khoản khác.');
          }
          throw new Refusal(503, 'Phiên bản này chưa có Hũ quà Studio.');
        },
      },
      {
        methods: ['GET', 'HEAD'],
        path: /^\/shared\/gift-jar-library\//,
        open: true,
        handle: () => ({ status: 404, body: { success: false } }),
      },
      ...assets.routes,
    ],
    stop: assets.stop,
  };
}
