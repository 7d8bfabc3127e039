import { Refusal } from '../../lib/refusal.ts';
import type { Room } from '../../server/host/room.ts';
import { serve } from '../../server/host/serve.ts';
import { PREPARE_JAR_ASSETS, READ_JAR_ASSETS } from '../calls.ts';

const STUDIO = /^\/(?:local|[a-z0-9-]+\/api\/tiktok)\/gift-jar-studio$/i;

/** This desk keeps no jar skins: the jar shows those that come with the app. */
export function createGiftJar(): Room {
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
      serve(READ_JAR_ASSETS, () => ({})),
      serve(PREPARE_JAR_ASSETS, (_, { account }) => {
        if (!account) throw new Refusal(401, 'Cần đăng nhập');
        throw new Refusal(503, 'Không tải đủ ảnh Hũ. Kiểm tra mạng rồi bấm lại mẫu để thử lại.');
      }),
    ],
  };
}
