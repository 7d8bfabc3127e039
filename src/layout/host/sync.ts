import { createQueue } from '../../lib/queue.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { EventRule } from '../../rules/rule.ts';
import { layerSettings } from '../../widgets/layerSettings.ts';
import { keepUnsavedTimeGameIcons } from '../giftIcons.ts';
import type { RemoteSyncResult, StudioLayoutSaveRequest } from '../layout.ts';
import { valueEqual } from '../merge.ts';
import { readDirtyIds } from './dirtyItems.ts';
import { type RemoteBaseSnapshot, remoteBaseOf } from './remoteBase.ts';
import { changedSettings, type RemoteSettings } from './remoteSettings.ts';
import { planSave } from './savePlan.ts';
import type { Stage } from './stage.ts';
import { areFromLegend, ICONS_NOT_SAVED, type StudioService } from './studioService.ts';
import type { StageEdit } from './windowEdit.ts';

export interface LayoutSyncOptions {
  readonly service: StudioService;
  readonly stage: Stage;
  /** Whether the stage's account is still the signed-in one. */
  readonly isCurrent: () => boolean;
  /** For the diagnostics. */
  readonly log: (event: string, detail: string) => void;
}

const OTHER_ACCOUNT = 'Tài khoản đã thay đổi; không lưu cấu hình cũ.';
const ASK = 'Web vừa đổi cùng mục cài đặt này.';
const TOO_OLD = 'Bản cài đặt đã quá cũ. Hãy tải lại trước khi lưu để tránh ghi đè dữ liệu.';

export interface LayoutSync {
  /** Reads the service's settings into the stage. False when they could not be read, or came too late. */
  pullStudioLayoutFromRemote(): Promise<boolean>;
  /** Writes the edits of the request's dirty items to the service. One at a time. */
  pushStudioLayoutToRemote(request: StudioLayoutSaveRequest): Promise<RemoteSyncResult>;
}

interface Read {
  readonly settings: RemoteSettings;
  readonly timeGameRules: readonly EventRule[];
  readonly hasRules: boolean;
}

/** Sends a write of the edit, and gives the sentence of its refusal; empty when it was saved. */
type Send = (edit: StageEdit, write: () => Promise<string>) => Promise<string>;

export function createLayoutSync({
  service,
  stage,
  isCurrent,
  log,
}: LayoutSyncOptions): LayoutSync {
  let savesBegun = 0;
  let isSaving = false;
  /** Side by side, a read could put older values over newer ones. */
  const readInTurn = createQueue();

  async function readEverything(): Promise<Read | undefined> {
    const [settings, rules] = await Promise.all([
      service.readSettings(),
      service.readRules().catch(() => undefined),
    ]);
    // The legend knows less: it must not replace rules that were read once.
    const needsLegend = !rules && areFromLegend(stage.known().timeGameRules);
    const legend = needsLegend ? await service.readLegend().catch(() => undefined) : undefined;
    const timeGameRules = rules ?? legend ?? stage.known().timeGameRules;
    return settings && { settings, timeGameRules, hasRules: rules !== undefined };
  }

  async function readOnlySettings(): Promise<Read | undefined> {
    const settings = await service.readSettings();
    return settings && { settings, timeGameRules: stage.known().timeGameRules, hasRules: false };
  }

  async function pull(): Promise<boolean> {
    if (isSaving) return false;

    const savesBefore = savesBegun;
    const read = await readEverything();
    // What was read before or during a save would undo it.
    if (!read || !isCurrent() || savesBegun !== savesBefore) return false;

    const now = remoteBaseOf(read.settings, read.timeGameRules, stage.layout().ratio);
    stage.read(now, read.hasRules);
    return true;
  }

  async function push(request: StudioLayoutSaveRequest, send: Send): Promise<RemoteSyncResult> {
    const dirty = readDirtyIds(request.dirtyIds ?? []);
    const read = await (stage.isLoaded() ? readOnlySettings() : readEverything());
    requireCurrent();
    if (!read) throw new Refusal(502, 'Không đọc được cấu hình hiện tại');
    if (!stage.remembers(request)) throw new Refusal(409, TOO_OLD);

    const { settings, timeGameRules, hasRules } = read;
    const now = remoteBaseOf(settings, timeGameRules, stage.known().ratio);
    const edit = stage.editOf(request, dirty, now);
    const plan = planSave(settings, { ...edit, now }, dirty);
    const conflicts = plan.conflicts.length > 0 && !edit.isBlind && { conflicts: plan.conflicts };
    if (conflicts && request.conflictPolicy === 'ask') {
      return { success: false, needsConfirm: true, ...conflicts, error: ASK };
    }

    const changes = changedSettings(settings, plan.settings);
    const refusal =
      Object.keys(changes).length > 0 && (await send(edit, () => service.saveSettings(changes)));
    requireCurrent();
    const icons = dirty.giftIcons && (await saveIcons(request, now, send));
    if (refusal) throw new Refusal(502, refusal);

    const rules = icons ? icons.rules : timeGameRules;
    const after = remoteBaseOf(plan.settings, rules, edit.local.ratio);
    stage.saved(icons ? icons.edit : edit, after, hasRules || dirty.giftIcons);
    return { success: true, ...conflicts };
  }

  /** Writes the icons that were moved into the rules as they are now. */
  async function saveIcons(request: StudioLayoutSaveRequest, now: RemoteBaseSnapshot, send: Send) {
    const rules = await service.readRules().catch(() => undefined);
    requireCurrent();
    if (!rules) {
      throw new Refusal(502, 'Không đọc được luật Time Game hiện tại. Chưa ghi vị trí icon.');
    }
    const dirty = readDirtyIds(request.dirtyIds ?? []);
    const edit = stage.editOf(request, dirty, { ...now, timeGameRules: rules });
    const { local, base } = edit;
    const clock = layerSettings('time-game', base);
    const moved = keepUnsavedTimeGameIcons(rules, local.timeGameRules, base.timeGameRules, clock);
    if (valueEqual(moved, rules)) return { edit, rules };

    const refusal = await send(edit, () => service.saveRules(moved)).catch(() => ICONS_NOT_SAVED);
    requireCurrent();
    if (refusal) throw new Refusal(502, refusal);
    return { edit, rules: moved };
  }

  function requireCurrent(): void {
    if (!isCurrent()) throw new Refusal(409, OTHER_ACCOUNT);
  }

  function failedSave(failure: unknown): RemoteSyncResult {
    if (!isCurrent()) return { success: false, error: OTHER_ACCOUNT };
    const isAnswer = failure instanceof Refusal;
    return {
      success: false,
      error: isAnswer ? failure.message : 'Không kết nối được máy chủ Quorvela để lưu',
    };
  }

  return {
    pullStudioLayoutFromRemote: () => readInTurn(pull).catch(() => false),

    async pushStudioLayoutToRemote(request) {
      const { dirtyIds = [], before, baseRevision } = request;
      if (dirtyIds.length === 0) return { success: true, unchanged: true };

      savesBegun += 1;
      isSaving = true;
      const sent: StageEdit[] = [];
      const send: Send = (edit, write) => {
        sent.push(edit);
        return write();
      };
      const result = await push(request, send).catch(failedSave);
      isSaving = false;
      const { success, conflicts = [] } = result;
      log(
        'studio_layout_save',
        `dirty=${dirtyIds.join()} ok=${success} conflicts=${conflicts.length}`,
      );
      if (success || sent.length === 0) return result;

      if (!before) for (const edit of sent) stage.mayHaveArrived(edit, baseRevision);
      return { ...result, unsure: true };
    },
  };
}
