import { fieldsOf, isFields } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { type Exchange, ok, type Reply, type Room } from '../../server/host/room.ts';
import { readSaveRequest } from './saveRequest.ts';
import { createStudio, type StudioOptions } from './studio.ts';

const KIB = 1024;
const PREVIEWS_ALLOWED = 50;

/** The stage of whoever is signed in: edited here at once, and kept in step with the web service. */
export function createLayoutRoom(options: StudioOptions): Room {
  let studio = createStudio(options, null);

  async function showLayout({ url }: Exchange): Promise<Reply> {
    const { layout, pull, isCurrent } = studio;
    const remoteLoaded = url.searchParams.get('remote') === '1' && (await pull());
    if (!isCurrent()) throw accountChanged();
    return ok({ layout: layout(), remoteLoaded });
  }

  async function changeLayout({ session, readJson }: Exchange): Promise<Reply> {
    const { layout, edit, save, isCurrent } = studio;
    const body = await readJson(256 * KIB);
    if (!isCurrent()) throw accountChanged();
    if (!isFields(body)) throw new Refusal(400, 'Yêu cầu không hợp lệ');

    const request = readSaveRequest(body);
    const isSave = request.syncMode === 'save';
    if (isSave && session) {
      const remoteSync = await save(request);
      return ok({ ...(isCurrent() && { layout: layout() }), remoteSync });
    }
    edit(request);
    if (isSave) throw new Refusal(401, 'Chưa đăng nhập', { fields: { layout: layout() } });
    return ok({ layout: layout() });
  }

  async function previewDrag({ session, readJson }: Exchange): Promise<Reply> {
    const { preview, isCurrent } = studio;
    if (!session?.tenantSlug) return { status: 200, body: { success: false, skipped: true } };

    const body = await readJson(128 * KIB);
    if (!isCurrent()) throw accountChanged();

    const { items } = fieldsOf(body);
    const posted: readonly unknown[] = Array.isArray(items) ? items : [body];
    if (posted.length > PREVIEWS_ALLOWED || !posted.every(isFields)) {
      throw new Refusal(400, 'Danh sách xem trước không hợp lệ.');
    }
    preview(posted);
    return ok();
  }

  return {
    routes: [
      { methods: ['GET'], path: '/local/studio-layout', handle: showLayout },
      { methods: ['POST'], path: '/local/studio-layout', handle: changeLayout },
      { methods: ['POST'], path: '/local/studio-live-preview', handle: previewDrag },
    ],
    accountChanged(session) {
      studio.close();
      studio = createStudio(options, session);
    },
    stop: () => studio.close(),
  };
}

/** What the answer would hold is the next account's affair. */
function accountChanged(): Refusal {
  return new Refusal(409, 'Tài khoản đã thay đổi.');
}
