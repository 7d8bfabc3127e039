/*
 * Turns requests about the application itself into calls on the updater and on the desktop program
 * around the desk. What cannot be done becomes a Refusal with a message for the user, 503 when the
 * program is absent or fails and 400 when the request or the install is turned down.
 */
import { textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import type { Route } from '../../server/host/room.ts';
import { serve, serveActions } from '../../server/host/serve.ts';
import type { Updater } from '../../updates/updater.ts';
import { APP_CONTROL, OPEN_EXTERNAL, READ_UPDATER, UPDATER } from '../calls.ts';
import { resolveExternalLink } from '../externalLink.ts';
import type { DeskHost } from './deskHost.ts';
import type { DiagnosticLog } from './diagnosticLog.ts';

export interface AppRoutesOptions {
  readonly baseUrl: string;
  /**
   * Either operation may be missing: a link then stays unopened but is still answered, while hide
   * and quit are refused.
   */
  readonly host: Partial<Pick<DeskHost, 'openExternal' | 'appControl'>>;
  readonly updater: Updater;
  readonly log: DiagnosticLog;
}

/** For how long other commands wait for the update feed. The check goes on, and the state tells how it ends. */
const FEED_PATIENCE_MS = 3_000;

/** What the interface asks of the application itself: links, updates, hiding and quitting. */
export function createAppRoutes({
  baseUrl,
  host,
  updater,
  log,
}: AppRoutesOptions): readonly Route[] {
  async function control(action: 'hide' | 'quit'): Promise<object> {
    if (!host.appControl) {
      throw new Refusal(503, 'Tính năng này cần mở trong ứng dụng Quorvela Desktop.');
    }
    try {
      await host.appControl(action);
      return {};
    } catch {
      // The host's own error is dropped; the user is pointed to the tray icon instead.
      throw new Refusal(
        503,
        'Chưa thực hiện được lệnh. Hãy dùng biểu tượng Quorvela ở khay hệ thống.',
      );
    }
  }

  return [
    serve(OPEN_EXTERNAL, async ({ target, url }, { account }) => {
      // Links resolve against the service that the account signed in to, and against the desk's
      // default only when nobody is signed in.
      const base = account?.session.baseUrl ?? baseUrl;
      const link = resolveExternalLink(textOf(target), textOf(url), base);
      if (!link) throw new Refusal(400, 'Liên kết ngoài không hợp lệ');

      // A browser that fails to open is no failure of the call: the validated link is logged and
      // returned all the same.
      await host.openExternal?.(link).catch(() => undefined);
      log.add('open_external', link);
      return { url: link };
    }),
    serve(READ_UPDATER, () => ({ updater: updater.snapshot() })),
    serveActions(
      UPDATER,
      {
        async check() {
          // A check that takes 10 seconds is answered after 3, with the snapshot as it stands
          // then.
          await waitAtMost(updater.checkForUpdates(), FEED_PATIENCE_MS);
          return { updater: updater.snapshot() };
        },
        install() {
          // Success and error are split off, so the remaining fields reach the interface in both
          // cases: as the reply, or attached to the refusal.
          const { success, error = '', ...fields } = updater.quitAndInstall();
          if (!success) throw new Refusal(400, error, { fields });
          return fields;
        },
        dismiss: () => ({ updater: updater.dismissNotice() }),
      },
      'Thao tác cập nhật không hợp lệ',
      'check',
    ),
    serveActions(
      APP_CONTROL,
      { hide: () => control('hide'), quit: () => control('quit') },
      'Lệnh ứng dụng không hợp lệ.',
    ),
  ];
}
