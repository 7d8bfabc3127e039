import { fieldsOf, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import { ok, type Reply, type Route } from '../../server/host/room.ts';
import type { Updater } from '../../updates/updater.ts';
import { resolveExternalLink } from '../externalLink.ts';
import type { DeskHost } from './deskHost.ts';
import type { DiagnosticLog } from './diagnosticLog.ts';

export interface AppRoutesOptions {
  readonly baseUrl: string;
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
  return [
    {
      methods: ['POST'],
      path: '/local/open-external',
      async handle({ readJson, session }) {
        const { target, url } = fieldsOf(await readJson());
        const base = session?.baseUrl ?? baseUrl;
        const link = resolveExternalLink(textOf(target), textOf(url), base);
        if (!link) throw new Refusal(400, 'Liên kết ngoài không hợp lệ');

        await host.openExternal?.(link).catch(() => undefined);
        log.add('open_external', link);
        return ok({ url: link });
      },
    },
    {
      methods: ['GET'],
      path: '/local/updater',
      handle: () => ok({ updater: updater.snapshot() }),
    },
    {
      methods: ['POST'],
      path: '/local/updater',
      async handle({ readJson }): Promise<Reply> {
        const { action = 'check' } = fieldsOf(await readJson());
        switch (textOf(action).trim()) {
          case 'check':
            await waitAtMost(updater.checkForUpdates(), FEED_PATIENCE_MS);
            return ok({ updater: updater.snapshot() });
          case 'install': {
            const result = updater.quitAndInstall();
            return { status: result.success ? 200 : 400, body: result };
          }
          case 'dismiss':
            return ok({ updater: updater.dismissNotice() });
          default:
            throw new Refusal(400, 'Thao tác cập nhật không hợp lệ');
        }
      },
    },
    {
      methods: ['POST'],
      path: '/local/app-control',
      async handle({ readJson }) {
        const { action } = fieldsOf(await readJson());
        if (action !== 'hide' && action !== 'quit') {
          throw new Refusal(400, 'Lệnh ứng dụng không hợp lệ.');
        }
        if (!host.appControl) {
          throw new Refusal(503, 'Tính năng này cần mở trong ứng dụng Quorvela Desktop.');
        }
        try {
          await host.appControl(action);
          return ok();
        } catch {
          throw new Refusal(
            503,
            'Chưa thực hiện được lệnh. Hãy dùng biểu tượng Quorvela ở khay hệ thống.',
          );
        }
      },
    },
  ];
}
