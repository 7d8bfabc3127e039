/*
 * Carries out the user's changes to sources by one of two ways and keeps the desk's own settings
 * in step. Each change except undo asks the connection first: a reachable LIVE Studio is changed
 * directly while the watcher rests, otherwise the scene file is planned, backed up and rewritten.
 * Settings are mostly recorded after the change has succeeded, so that a failure doesn't leave the
 * desk keeping a size that was never applied. Only the file way saves a backup, and undo works
 * from the first one listed, on the file alone.
 */
import { resolve } from 'node:path';
import { fieldsOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { scanStudioScenes } from '../sceneModel.ts';
import { type SourceSize, sizeText } from '../sourceSize.ts';
import { newStudioMarker, normalizeStudioUrl } from '../studioLink.ts';
import type { StudioConnection } from './connection.ts';
import type { LiveScan, StudioLive } from './program/studioLive.ts';
import { fullSceneTexts, type ResizeTexts, resolutionTexts } from './resizeTexts.ts';
import { createStudioBackup, readStudioBackup } from './scene-file/backup.ts';
import type { StudioBackups } from './scene-file/backups.ts';
import {
  type AddedSourceRequest,
  prepareStudioAddSource,
  prepareStudioDefaultSize,
  prepareStudioFullscreen,
  prepareStudioResolution,
  prepareStudioVisibility,
  type StudioEditPlan,
} from './scene-file/plans.ts';
import type { SceneFile } from './scene-file/sceneFile.ts';
import type { SceneFileStore } from './scene-file/sceneFileStore.ts';
import { restoreStudioBackup } from './scene-file/undo.ts';
import {
  chooseSources,
  type SourceChoice,
  type StudioSourceRow,
  toRuntimeSources,
  withOwnMarkers,
} from './sourceRows.ts';
import {
  chooseTarget,
  type FitMode,
  managedFrom,
  manageSources,
  readStudioSettings,
  releaseSources,
  revertSources,
} from './sourceSettings.ts';
import type { StudioSettings } from './studioSettings.ts';
import { rowsOfFile } from './studioView.ts';
import type { StudioWatcher } from './watcher.ts';

export interface SourceEditsOptions {
  readonly configPath: string;
  readonly settings: StudioSettings;
  readonly connection: StudioConnection;
  readonly live: StudioLive;
  readonly watcher: StudioWatcher;
  readonly sceneFile: SceneFileStore;
  readonly backups: StudioBackups;
}

/** What was done, as a sentence for the user. */
export interface Edited {
  readonly message: string;
  readonly changedCount: number;
}

/** Changes LIVE Studio's sources: in LIVE Studio itself while it can be reached, else in its scene file. */
export interface SourceEdits {
  applyResolution(choice: SourceChoice, size: SourceSize, fit: boolean): Promise<Edited>;
  applyFullscreen(choice: SourceChoice, size: SourceSize): Promise<Edited>;
  setVisibility(choice: SourceChoice, visible: boolean): Promise<Edited>;
  restoreDefaultResolution(choice: SourceChoice): Promise<Edited>;
  addSource(request: AddedSourceRequest): Promise<Edited>;
  /** Takes back the last change of the scene file. */
  undo(): Promise<Edited>;
}

function requireSome(rows: readonly StudioSourceRow[], sentence: string): void {
  // An empty choice must stop here, or the user would be told of a success that changed nothing.
  if (rows.length === 0) throw new Refusal(400, sentence);
}

export function createSourceEdits(options: SourceEditsOptions): SourceEdits {
  const { configPath, settings, connection, live, watcher, sceneFile, backups } = options;

  async function readSceneFile(): Promise<SceneFile> {
    const file = await sceneFile.read();
    if (!file) throw new Refusal(404, 'Chưa tìm thấy file cấu hình TikTok LIVE Studio.');
    // `locked` is itself the sentence that tells why the file can't be changed.
    if (file.locked) throw new Refusal(409, file.locked);
    return file;
  }

  /** `whileRunning` is why a LIVE Studio that runs out of reach must not just be closed for the change. */
  async function eitherWay(
    inStudio: (scan: LiveScan) => Promise<Edited>,
    inFile: (file: SceneFile) => Promise<Edited>,
    whileRunning = '',
  ): Promise<Edited> {
    const found = await connection.find();
    if (found.live) return watcher.whileResting(() => inStudio(found.live));
    // The connection's own reason comes first. `whileRunning` counts only when there is none and
    // the program runs; left empty, it lets the change go on to the scene file.
    const reason = found.reason || (found.isRunning && whileRunning);
    if (reason) throw new Refusal(409, reason);
    return inFile(await readSceneFile());
  }

  // Without a named scene, a live change is confined to the open one. In the file an empty scene
  // id matches sources of all scenes.
  const chooseLive = ({ rows, openScene }: LiveScan, { sceneId, selected }: SourceChoice) =>
    chooseSources(rows, { sceneId: sceneId || openScene, selected });

  const chooseInFile = (file: SceneFile, choice: SourceChoice) => {
    const rows = rowsOfFile(file, settings.allowsExternal());
    return { rows, chosen: chooseSources(rows, choice) };
  };

  /** A change that never happened leaves nothing to undo. */
  async function write(file: SceneFile, plan: StudioEditPlan): Promise<void> {
    // Holds the settings as they are before the change, which undo later needs. Callers must
    // therefore change the settings after this, not before.
    const backup = createStudioBackup(resolve(configPath), settings.read(), {
      Sources: plan.changes,
      AddedSources: plan.added,
    });
    // Saved ahead of the scene file, so that the file is never rewritten without a way back.
    const saved = await backups.save(backup);
    try {
      await sceneFile.atomicWriteConfig(file, plan.json);
    } catch (failure) {
      // Undo takes the first backup listed; one left over from a failed write would stand in the
      // way of the real last change.
      await backups.discard(saved);
      throw failure;
    }
  }

  /** Both ways to a new size. */
  function resize(
    choice: SourceChoice,
    size: SourceSize,
    fitMode: FitMode,
    texts: ResizeTexts,
  ): Promise<Edited> {
    return eitherWay(
      async (scan) => {
        const chosen = chooseLive(scan, choice);
        requireSome(chosen, texts.noneOpen);
        const changedCount = chosen.length;
        // Needs all rows, not just the chosen ones: if two sources carry the same marker and only
        // one is chosen, the count of 2 still shows it as shared, and the chosen one gets a new
        // marker.
        const marked = withOwnMarkers(chosen, scan.rows);
        const onSources = {
          sceneId: choice.sceneId || scan.openScene,
          sources: toRuntimeSources(marked),
          ...size,
        };
        const operation =
          fitMode === 'fill'
            ? ({ op: 'fullscreen', ...onSources } as const)
            : ({ op: 'resolution', fit: fitMode === 'contain', ...onSources } as const);
        // Only an explicit false means waiting; an undefined `sceneLoaded` goes on to the direct
        // change below.
        if (scan.sceneLoaded === false) {
          const managed = marked.map((row) => managedFrom(row, size, fitMode));
          // The sizes are recorded at once, from the scanned rows, because the operation is merely
          // handed to the watcher here and there is no answer yet to take refs from.
          settings.change((now) => chooseTarget(manageSources(now, managed), size, fitMode));
          watcher.applyWhenReady(operation);
          watcher.start();
          return { changedCount, message: texts.waiting };
        }
        const { refs, message } = await live.change(scan.port, operation);
        // Built from the refs that came back rather than from the scanned rows, so the stored hash
        // belongs to the link that the answer reports.
        const managed = refs.map((ref) => managedFrom(ref, size, fitMode));
        // Sources and target change in one step: the chosen sources get this size as their own,
        // and it also becomes the default for those without one.
        settings.change((now) => chooseTarget(manageSources(now, managed), size, fitMode));
        return { changedCount, message: message || texts.applied };
      },
      async (file) => {
        const { rows, chosen } = chooseInFile(file, choice);
        requireSome(chosen, texts.none);
        const marked = withOwnMarkers(chosen, rows);
        const plan =
          fitMode === 'fill'
            ? prepareStudioFullscreen(file, marked, size)
            : prepareStudioResolution(file, marked, size, fitMode === 'contain');
        // Must succeed before the settings change: a refused write then leaves both the file and
        // the managed sizes as they were.
        await write(file, plan);
        settings.change((now) => chooseTarget(manageSources(now, plan.managed), size, fitMode));
        return { changedCount: chosen.length, message: texts.saved(chosen.length) };
      },
    );
  }

  return {
    // Without `fit` the mode is 'none': the source takes the new size but isn't fitted into its
    // scene.
    applyResolution: (choice, size, fit) =>
      resize(choice, size, fit ? 'contain' : 'none', resolutionTexts(size)),
    applyFullscreen: (choice, size) => resize(choice, size, 'fill', fullSceneTexts(size)),

    // Neither way touches the settings: a hidden source stays managed with the same size.
    setVisibility: (choice, visible) =>
      eitherWay(
        async (scan) => {
          const chosen = chooseLive(scan, choice);
          requireSome(
            chosen,
            'Chọn ít nhất một nguồn Quorvela thuộc Scene đang mở trong LIVE Studio để ẩn/hiện.',
          );
          const { message } = await live.change(scan.port, {
            op: visible ? 'show' : 'hide',
            sceneId: choice.sceneId || scan.openScene,
            sources: toRuntimeSources(chosen),
          });
          const done = `Đã ${visible ? 'hiện' : 'ẩn'} nguồn trong LIVE Studio.`;
          return { changedCount: chosen.length, message: message || done };
        },
        async (file) => {
          const { chosen } = chooseInFile(file, choice);
          requireSome(
            chosen,
            'Chọn ít nhất một nguồn Quorvela hợp lệ để ẩn/hiện (các nguồn ngoài Quorvela được giữ nguyên).',
          );
          await write(file, prepareStudioVisibility(file, chosen, visible));
          const done = visible ? 'bật hiển thị' : 'ẩn';
          return {
            changedCount: chosen.length,
            message: `Đã ${done} ${chosen.length} nguồn Quorvela trong file cấu hình.`,
          };
        },
      ),

    async restoreDefaultResolution(choice) {
      // chooseSources takes an empty selection as all sources that may be changed, so without this
      // check an empty choice would release every one of them.
      if (choice.selected.length === 0) {
        throw new Refusal(400, 'Chọn ít nhất một nguồn để hủy áp dụng độ phân giải.');
      }
      const gone = 'Nguồn đã đổi hoặc chưa được chọn. Quét lại danh sách.';
      const done = (chosen: readonly StudioSourceRow[]) => ({
        changedCount: chosen.length,
        message: `Đã hủy áp dụng khung tùy chỉnh cho ${chosen.length} nguồn, tắt độ phân giải tùy chỉnh và tự giữ khung của các nguồn này.`,
      });
      return eitherWay(
        async (scan) => {
          const chosen = chooseLive(scan, choice);
          requireSome(chosen, gone);
          // First of all: the watcher must not force the old size back.
          settings.change((now) => releaseSources(now, chosen));
          await live.change(scan.port, {
            op: 'restore-resolution',
            sceneId: choice.sceneId || scan.openScene,
            sources: toRuntimeSources(chosen),
          });
          return done(chosen);
        },
        async (file) => {
          const { chosen } = chooseInFile(file, choice);
          requireSome(chosen, gone);
          // Here the release comes after the write, unlike in the live way, because the backup
          // made inside must still hold these sources as managed for undo to bring them back.
          await write(file, prepareStudioDefaultSize(file, chosen));
          settings.change((now) => releaseSources(now, chosen));
          return done(chosen);
        },
        'Mở / Kết nối LIVE Studio trước khi hủy áp dụng trực tiếp.',
      );
    },

    addSource: (request) =>
      eitherWay(
        async (scan) => {
          // The request is spread first so that the resolved scene and the normalized link replace
          // its own. The ids and the marker are made anew for each call.
          const { message, refs } = await live.change(scan.port, {
            op: 'add',
            ...request,
            sceneId: request.sceneId || scan.openScene,
            url: normalizeStudioUrl(request.url),
            entryId: crypto.randomUUID(),
            groupId: crypto.randomUUID(),
            marker: newStudioMarker(),
          });
          const fitMode = request.fillScene ? 'fill' : 'none';
          const managed = refs.map((ref) => managedFrom(ref, request, fitMode));
          // No chooseTarget here: the size of an added source is its own and doesn't become the
          // default for others.
          settings.change((now) => manageSources(now, managed));
          const done = `Đã thêm nguồn '${request.name}' (${sizeText(request)}) trực tiếp vào LIVE Studio.`;
          return { changedCount: 1, message: message || done };
        },
        async (file) => {
          const scenes = scanStudioScenes(file.state);
          // Without a named scene the first one in the file is used; with no scenes at all the id
          // stays empty and is passed on to the plan like that.
          const sceneId = request.sceneId || scenes[0]?.Id || '';
          const plan = prepareStudioAddSource(file, { ...request, sceneId });
          await write(file, plan);
          settings.change((now) => manageSources(now, plan.managed));
          const scene = scenes.find(({ Id }) => Id === sceneId)?.Name;
          return {
            changedCount: 1,
            message: `Đã thêm nguồn '${request.name}' (${sizeText(request)}) vào Scene '${scene}' trong file cấu hình.`,
          };
        },
      ),

    async undo() {
      const [latest] = await backups.list();
      if (!latest) throw new Refusal(404, 'Chưa có bản sao lưu nào để hoàn tác.');
      const backup = readStudioBackup(await backups.read(latest));
      const file = await readSceneFile();
      // A mismatch throws while the text is being worked out, so nothing is written. The undo
      // saves no backup of its own and can't be undone in turn.
      await sceneFile.atomicWriteConfig(file, restoreStudioBackup(file, backup));
      const before = readStudioSettings(fieldsOf(backup.BeforeSettings));
      const own = [...backup.Sources, ...backup.AddedSources];
      // Only sources named in the backup go back to their earlier record. The target size, the
      // watch switch and the port stay as they are now.
      settings.change((now) => revertSources(now, before, own));
      // Comes last, so that a failure in an earlier step leaves the backup unmarked.
      await backups.markRestored(latest);
      return {
        changedCount: own.length,
        message: 'Đã hoàn tác thao tác gần nhất; các cài đặt khác được giữ nguyên.',
      };
    },
  };
}
