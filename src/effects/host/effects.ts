/*
 * Answers the effect studio's paths on a desk without one. Asset requests get a plain 404 with no
 * look at the account, while other studio requests pass the account checks and still end in a
 * refusal.
 */
import { tenantScopeKey } from '../../account/session.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { Room } from '../../server/host/room.ts';

/** This desk holds no effect studio: whoever may use one learns that. */
export function createEffects(): Room {
  return {
    routes: [
      {
        path: /^\/local\/effect-studio\/assets\//,
        open: true,
        handle: () => ({ status: 404, body: { success: false } }),
      },
      {
        path: /^\/local\/effect-studio\//,
        ofAccount: true,
        // The order decides what the caller learns: no account gives 401, a tenant header that is
        // missing or of another account gives 409, and only a matching one hears 503.
        handle({ request, account }) {
          if (!account) throw new Refusal(401, 'Cần đăng nhập trong App');
          if (request.headers['x-quorvela-tenant'] !== tenantScopeKey(account.session)) {
            throw new Refusal(409, 'Tài khoản đã thay đổi hoặc thiếu phạm vi tài khoản');
          }
          throw new Refusal(503, 'Phiên bản này chưa có Studio hiệu ứng.', {
            code: 'LOCAL_STUDIO_UNAVAILABLE',
          });
        },
      },
    ],
  };
}
