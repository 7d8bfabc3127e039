/*
 * Answers three routes from one studio, which is replaced whenever the account changes. A handler
 * takes its functions from the studio before it waits and asks afterwards whether that studio is
 * still current, so a slow answer can't carry another account's stage. Plain edits and previews
 * don't wait for the service; pulls and saves do.
 */
import { isFields } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { Room } from '../../server/host/room.ts';
import { serve } from '../../server/host/serve.ts';
import type { CanvasRatio } from '../../widgets/widget.ts';
import { CHANGE_LAYOUT, PREVIEW_DRAG, READ_LAYOUT } from '../calls.ts';
import { readItems, readSaveRequest } from './saveRequest.ts';
import { createStudio, type StudioOptions } from './studio.ts';

const PREVIEWS_ALLOWED = 50;

export interface LayoutRoomOptions extends Omit<StudioOptions, 'nextRevision'> {
  readonly keepRatio: (ratio: CanvasRatio) => void;
}

/** The stage of whoever is signed in: edited here at once, and kept in step with the web service. */
export function createLayoutRoom(room: LayoutRoomOptions): Room {
  // Counted outside the studio, so a new account doesn't restart the numbers: after 7 comes 8, and
  // an old base revision is not given out twice.
  let revision = 0;
  const nextRevision = () => {
    revision += 1;
    return revision;
  };
  const options = { ...room, nextRevision };
  let studio = createStudio(options, null);

  const showLayout = serve(READ_LAYOUT, async ({ remote }) => {
    const { layout, pull, isCurrent } = studio;
    const remoteLoaded = remote === '1' && (await pull());
    if (!isCurrent()) throw accountChanged();
    return { layout: layout(), remoteLoaded };
  });

  const changeLayout = serve(CHANGE_LAYOUT, async (body, { account }) => {
    const { layout, edit, save, isCurrent } = studio;
    const request = readSaveRequest(body);
    // The ratio is kept before the save is tried, so it stays even when the save fails.
    if (request.ratio && request.ratio !== room.ratio()) room.keepRatio(request.ratio);
    const isSave = request.syncMode === 'save';
    if (isSave && account) {
      const remoteSync = await save(request);
      if (!isCurrent()) throw accountChanged();
      return { layout: layout(), remoteSync };
    }
    // The edit is applied before the refusal, so without an account it still stands on the stage,
    // and the 401 carries the resulting layout.
    edit(request);
    if (isSave) throw new Refusal(401, 'Chưa đăng nhập', { fields: { layout: layout() } });
    return { layout: layout() };
  });

  const previewDrag = serve(PREVIEW_DRAG, (asked, { account }) => {
    if (!account) throw new Refusal(200, '', { fields: { skipped: true } });

    // A body without a list of items is itself the one item.
    const posted: readonly unknown[] = Array.isArray(asked.items) ? asked.items : [asked];
    if (posted.length > PREVIEWS_ALLOWED || !posted.every(isFields)) {
      throw new Refusal(400, 'Danh sách xem trước không hợp lệ.');
    }
    studio.preview(posted, isFields(asked.unsaved) ? readItems(asked.unsaved) : {});
    return {};
  });

  return {
    routes: [showLayout, changeLayout, previewDrag],
    accountChanged(account) {
      studio.close();
      studio = createStudio(options, account);
    },
    stop: () => studio.close(),
  };
}

/** What the answer would hold is the next account's affair. */
function accountChanged(): Refusal {
  return new Refusal(409, 'Tài khoản đã thay đổi.');
}
