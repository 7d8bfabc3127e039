import { createQueue } from '../../lib/queue.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { EventRule } from '../../rules/rule.ts';
import { layerSettings } from '../../widgets/layerSettings.ts';
import { keepUnsavedTimeGameIcons } from '../giftIcons.ts';
import type { RemoteSyncResult, StudioLayoutSaveRequest } from '../layout.ts';
import { valueEqual } from '../merge.ts';
import { type DirtyItems, readDirtyIds } from './dirtyItems.ts';
import { mergeBases, withSaved } from './mergeBases.ts';
import { createOwnWrites } from './ownWrites.ts';
import { type RemoteBaseSnapshot, remoteBaseOf, stageAsBase } from './remoteBase.ts';
import { changedSettings } from './remoteSettings.ts';
import { planSave } from './savePlan.ts';
import type { Stage } from './stage.ts';
import { areFromLegend, ICONS_NOT_SAVED, type StudioService } from './studioService.ts';

export interface LayoutSyncOptions {
  readonly service: StudioService;
  readonly stage: Stage;
  /** Whether the stage's account is still the signed-in one. */
  readonly isCurrent: () => boolean;
  /** For the diagnostics. */
  readonly log: (event: string, detail: string) => void;
}

type SaveOptions = Pick<StudioLayoutSaveRequest, 'baseRevision' | 'conflictPolicy'>;

const OTHER_ACCOUNT = 'Tài khoản đã thay đổi; không lưu cấu hình cũ.';
const ASK = 'Web vừa đổi cùng mục cài đặt này.';
const TOO_OLD = 'Bản cài đặt đã quá cũ. Hãy tải lại trước khi lưu để tránh ghi đè dữ liệu.';

export interface LayoutSync {
  /** Reads the service's settings into the stage. False when they could not be read, or came too late. */
  pullStudioLayoutFromRemote(): Promise<boolean>;
  /** Writes the dirty items' edits to the service. One at a time. */
  pushStudioLayoutToRemote(
    dirtyIds: readonly string[],
    options?: SaveOptions,
  ): Promise<RemoteSyncResult>;
}

export function createLayoutSync({
  service,
  stage,
  isCurrent,
  log,
}: LayoutSyncOptions): LayoutSync {
  const ownWrites = createOwnWrites(stage);
  let savesBegun = 0;
  let isSaving = false;
  /** Side by side, a read could put older values over newer ones. */
  const readInTurn = createQueue();

  async function pull(): Promise<boolean> {
    if (isSaving) return false;

    const savesBefore = savesBegun;
    const [settings, rules] = await Promise.all([
      service.readSettings(),
      service.readRules().catch(() => undefined),
    ]);
    // The legend knows less: it must not replace rules that were read once.
    const needsLegend = !rules && areFromLegend(stage.known().timeGameRules);
    const legend = needsLegend ? await service.readLegend().catch(() => undefined) : undefined;
    // What was read before or during a save would undo it.
    if (!settings || !isCurrent() || savesBegun !== savesBefore) return false;

    const layout = stage.layout();
    const timeGameRules = rules ?? legend ?? stage.known().timeGameRules;
    const base = remoteBaseOf(settings, timeGameRules, layout.ratio);
    ownWrites.settle('settings', base);
    if (rules) ownWrites.settle('rules', base);
    // The first read takes the account's stage as it is.
    const known = stage.isLoaded() ? stage.known() : undefined;
    stage.rememberRemoteBase(mergeBases(base, stageAsBase(layout), known), base);
    return true;
  }

  async function push(
    dirty: DirtyItems,
    { baseRevision, conflictPolicy }: SaveOptions,
  ): Promise<RemoteSyncResult> {
    const settings = await service.readSettings();
    requireCurrent();
    if (!settings) throw new Refusal(502, 'Không đọc được cấu hình hiện tại');

    const now = remoteBaseOf(settings, stage.known().timeGameRules, stage.known().ratio);
    ownWrites.settle('settings', now);
    const [known, start] = [stage.known(), stage.baseAt(baseRevision)];
    if (!start) throw new Refusal(409, TOO_OLD);

    const local = stageAsBase(stage.layout());
    const plan = planSave(settings, { local, known, start, now }, dirty);
    // Nobody can tell what the web has changed since a read that never was.
    const isConflict = plan.conflicts.length > 0 && start !== stage.baseAt(0);
    const conflicts = isConflict && { conflicts: plan.conflicts };
    if (conflicts && conflictPolicy === 'ask') {
      return { success: false, needsConfirm: true, ...conflicts, error: ASK };
    }

    const changes = changedSettings(settings, plan.settings);
    const after = withSaved(known, local, { ...dirty, giftIcons: false });
    const refusal =
      Object.keys(changes).length > 0 &&
      (await ownWrites.send('settings', { before: known, after, baseRevision }, () =>
        service.saveSettings(changes),
      ));
    requireCurrent();
    const rules = dirty.giftIcons ? await saveIcons(local, baseRevision) : known.timeGameRules;
    if (refusal) throw new Refusal(502, refusal);

    ownWrites.forget('settings');
    if (dirty.giftIcons) ownWrites.forget('rules');
    const base = remoteBaseOf(plan.settings, rules, local.ratio);
    stage.rememberRemoteBase(mergeBases(base, local, withSaved(stage.known(), local, dirty)), base);
    return { success: true, ...conflicts };
  }

  /** Writes the icons that the desk has moved into the rules as they are now, and gives these. */
  async function saveIcons(
    local: RemoteBaseSnapshot,
    baseRevision: number | undefined,
  ): Promise<readonly EventRule[]> {
    if (local.timeGameRules.length === 0) return [];

    const rules = await service.readRules().catch(() => undefined);
    requireCurrent();
    if (!rules) {
      throw new Refusal(502, 'Không đọc được luật Time Game hiện tại. Chưa ghi vị trí icon.');
    }
    ownWrites.settle('rules', { ...stage.known(), timeGameRules: rules });
    const known = stage.known();
    const clock = layerSettings('time-game', known);
    const moved = keepUnsavedTimeGameIcons(rules, local.timeGameRules, known.timeGameRules, clock);
    if (valueEqual(moved, rules)) return rules;

    const after = { ...known, timeGameRules: local.timeGameRules };
    const refusal = await ownWrites
      .send('rules', { before: known, after, baseRevision }, () => service.saveRules(moved))
      .catch(() => ICONS_NOT_SAVED);
    requireCurrent();
    if (refusal) throw new Refusal(502, refusal);
    return moved;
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

    async pushStudioLayoutToRemote(dirtyIds, options = {}) {
      if (dirtyIds.length === 0) return { success: true, unchanged: true };

      savesBegun += 1;
      isSaving = true;
      const result = await push(readDirtyIds(dirtyIds), options).catch(failedSave);
      isSaving = false;
      const { success, conflicts = [] } = result;
      log(
        'studio_layout_save',
        `dirty=${dirtyIds.join()} ok=${success} conflicts=${conflicts.length}`,
      );
      return result;
    },
  };
}
