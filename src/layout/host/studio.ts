import type { Account } from '../../account/account.ts';
import { channelUrl } from '../../account/address.ts';
import type { ServiceClient } from '../../account/service.ts';
import type { Fields } from '../../lib/read.ts';
import type { CanvasRatio } from '../../widgets/widget.ts';
import { configOf } from '../configs.ts';
import { applyEdit } from '../edit.ts';
import type {
  RemoteSyncResult,
  StageItems,
  StudioLayout,
  StudioLayoutSaveRequest,
} from '../layout.ts';
import { readDirtyIds } from './dirtyItems.ts';
import { createPreviewSender, previewOf } from './previews.ts';
import { createStage } from './stage.ts';
import { createStudioService } from './studioService.ts';
import { createLayoutSync } from './sync.ts';

export interface StudioOptions {
  readonly service: ServiceClient;
  /** Never the same number twice. */
  readonly nextRevision: () => number;
  /** How the stage was turned last. */
  readonly ratio: () => CanvasRatio;
  /** For the diagnostics. */
  readonly log?: (event: string, detail: string) => void;
}

/** The stage of one account, from its sign-in to the next change of the account. */
export interface Studio {
  /** Whether nobody else has signed in meanwhile: to be asked after every wait. */
  isCurrent(): boolean;
  layout(): StudioLayout;
  edit(request: StudioLayoutSaveRequest): void;
  /** Gives whether the service was read. */
  pull(): Promise<boolean>;
  /** Applies the edit, and writes what is dirty to the service. */
  save(request: StudioLayoutSaveRequest): Promise<RemoteSyncResult>;
  /** Lets the overlays follow a drag, with what a window has edited and not saved. Nobody waits for them. */
  preview(items: readonly Fields[], unsaved?: StageItems): void;
  close(): void;
}

export function createStudio(
  { service, nextRevision, ratio, log = () => undefined }: StudioOptions,
  account: Account | null,
): Studio {
  const stage = createStage(nextRevision, ratio());
  const closed = new AbortController();
  const isCurrent = () => !closed.signal.aborted && (account?.isCurrent() ?? true);
  const { baseUrl = '', tenantSlug = '' } = account?.session ?? {};
  const online = channelUrl(baseUrl, tenantSlug) && account ? account.session : null;
  const sync =
    online &&
    createLayoutSync({
      service: createStudioService(service, online, closed.signal),
      stage,
      isCurrent,
      log,
    });
  const previews = online && createPreviewSender((call) => service.call(online, call));

  function preview(items: readonly Fields[], unsaved: StageItems = {}): void {
    const layout = applyEdit(stage.layout(), unsaved);
    for (const item of items) {
      const news = previewOf(item, layout);
      if (news) previews?.send(news);
    }
  }

  return {
    isCurrent,
    layout: stage.layout,
    edit: stage.edit,
    pull: async () => (sync ? sync.pullStudioLayoutFromRemote() : false),
    async save(request) {
      const { dirtyIds = [], before } = request;
      if (!before || dirtyIds.length === 0) stage.edit(request);
      const result = sync
        ? await sync.pushStudioLayoutToRemote(request)
        : { success: false, error: 'Chưa có phiên hợp lệ' };
      if (result.success && readDirtyIds(dirtyIds).giftIcons && isCurrent()) {
        preview([{ appId: 'time-game', config: configOf(stage.layout(), 'time-game') }]);
      }
      return result;
    },
    preview,
    close() {
      closed.abort();
      previews?.stop();
    },
  };
}
