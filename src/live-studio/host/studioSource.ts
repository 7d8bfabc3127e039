import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { createQueue } from '../../lib/queue.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { StudioState } from '../state.ts';
import { createStudioConnection } from './connection.ts';
import { createOpenStudio } from './openStudio.ts';
import type { Machine } from './program/machine.ts';
import { createStudioLive } from './program/studioLive.ts';
import {
  childEnvironment,
  createStudioProcess,
  resolveWinSystemBinary,
} from './program/studioProcess.ts';
import { createStudioScript } from './program/studioScript.ts';
import { createStudioBackups } from './scene-file/backups.ts';
import { createSceneFileStore } from './scene-file/sceneFileStore.ts';
import { createSourceEdits, type Edited, type SourceEdits } from './sourceEdits.ts';
import { createStudioSettings } from './studioSettings.ts';
import { emptyState, fileState, liveState } from './studioView.ts';
import { createStudioWatcher } from './watcher.ts';

export interface StudioSourceManagerOptions {
  readonly machine: Machine;
  /** The built script for LIVE Studio's windows. */
  readonly scriptFile: string;
  /** A program of its own that keeps the sources' size without the desk. */
  readonly toolFile: string;
  /** Whether the streamer's LIVE is being received. */
  readonly isOnAir: () => boolean;
  readonly watchIntervalMs?: number | undefined;
  /** How long a LIVE Studio that starts is waited for. */
  readonly patienceMs?: number | undefined;
  /** Older backups open only with the texts that they were written with. */
  readonly backupKeySalt?: string;
  readonly backupKeySuffix?: string;
}

/** The desk's one hand on TikTok LIVE Studio. What it can't do it refuses with the reason. */
export interface StudioSourceManager {
  /** Without `preferLive`, LIVE Studio itself is not asked. */
  scan(how: { readonly preferLive: boolean }): Promise<StudioState>;
  openOrConnect(): Promise<StudioState>;
  /** Changes sources, one change at a time, and tells how things stand then. */
  edit(change: (sources: SourceEdits) => Promise<Edited>): Promise<StudioState & Edited>;
  setWatch(watch: boolean): Promise<StudioState>;
  setAllowExternal(allowed: boolean): Promise<StudioState>;
  launchStandaloneTool(background: boolean): Promise<string>;
  /** Watches over the sources' sizes, where the user hasn't turned that off. */
  startWatcher(): void;
  stop(): void;
}

export function createStudioSourceManager(
  options: StudioSourceManagerOptions,
): StudioSourceManager {
  const { machine, scriptFile, toolFile, isOnAir, watchIntervalMs, patienceMs } = options;
  const { backupKeySalt = 'quorvela-studio-backup-v1', backupKeySuffix = 'live-studio-source' } =
    options;
  const { environment, home } = machine;
  const roaming = environment.APPDATA || join(home, 'AppData', 'Roaming');
  const local = environment.LOCALAPPDATA || join(home, 'AppData', 'Local');
  const configPath = join(roaming, 'TikTok LIVE Studio', 'TTStore', 'services.json');
  const dataRoot = join(local, 'Quorvela', 'StudioSourceTool');

  const settings = createStudioSettings(dataRoot);
  const program = createStudioProcess(machine);
  const script = createStudioScript(scriptFile, settings.allowsExternal);
  const live = createStudioLive(script, resolveWinSystemBinary('powershell.exe', machine));
  const connection = createStudioConnection(settings, program, live);
  const watcher = createStudioWatcher({ settings, connection, live, intervalMs: watchIntervalMs });
  const sceneFile = createSceneFileStore(configPath, program.isRunning);
  const backups = createStudioBackups({
    folder: join(dataRoot, 'backups-json'),
    configPath,
    passPhrase: `${machine.user}@${machine.name}:${backupKeySuffix}`,
    salt: backupKeySalt,
  });
  const edits = createSourceEdits({
    configPath,
    settings,
    connection,
    live,
    watcher,
    sceneFile,
    backups,
  });
  const open = createOpenStudio({
    settings,
    program,
    connection,
    watcher,
    isOnAir,
    patienceMs,
  });
  /** Other rooms add sources, too. */
  const inTurn = createQueue();

  /** How things stand. A scene file that can't be read is told as the message of a state that is not `ok`. */
  async function look(preferLive: boolean): Promise<StudioState> {
    const found = preferLive
      ? await connection.find()
      : { live: undefined, isRunning: await program.isRunning(), reason: '' };
    const current = settings.read();
    if (found.live && current.Watch) watcher.start();
    const common = {
      watch: current.Watch,
      watcherRunning: watcher.isRunning(),
      allowExternal: settings.allowsExternal(),
      backupCount: (await backups.list()).length,
      toolExeAvailable: existsSync(toolFile),
      controlPort: current.ControlPort,
    };
    if (found.live) return liveState(found.live, common, current, watcher.news());

    const isRunning = found.isRunning !== false;
    try {
      const file = await sceneFile.read();
      return file
        ? fileState(file, common, isRunning, found.reason)
        : emptyState(common, isRunning, '');
    } catch (failure) {
      if (!(failure instanceof Refusal)) throw failure;
      return emptyState(common, isRunning, failure.message);
    }
  }

  /** What was done stays done, also where the scene file can't be read afterwards. */
  async function after(message: string, preferLive = true): Promise<StudioState> {
    return { ...(await look(preferLive)), ok: true, message };
  }

  return {
    async scan({ preferLive }) {
      const state = await look(preferLive);
      if (!state.ok) throw new Refusal(400, state.message);
      return state;
    },
    openOrConnect: () =>
      inTurn(async () => {
        const waiting = await open();
        return waiting ? after(waiting) : look(true);
      }),
    edit: (change) =>
      inTurn(async () => {
        const done = await change(edits);
        return { ...(await after(done.message)), changedCount: done.changedCount };
      }),
    async setWatch(Watch) {
      settings.change((current) => ({ ...current, Watch }));
      if (Watch) {
        watcher.start();
        await watcher.look();
      } else watcher.stop();
      return after(
        Watch
          ? 'Đã bật tự giữ độ phân giải đã lưu; bạn vẫn kéo vị trí và thu phóng tự do trong Studio.'
          : 'Đã tắt tự giữ độ phân giải nguồn.',
        false,
      );
    },
    setAllowExternal(allowed) {
      settings.allowExternal(allowed);
      return after(
        allowed
          ? 'Đã cho phép chỉnh cả nguồn ngoài Quorvela (chỉ nguồn bạn tích mới bị thay đổi).'
          : 'Đã khoá nguồn ngoài Quorvela: app chỉ chỉnh link Quorvela và link do app thêm.',
      );
    },
    async launchStandaloneTool(background) {
      if (!existsSync(toolFile)) {
        throw new Refusal(404, 'Không tìm thấy file Quorvela-Studio-1080.exe đi kèm.');
      }
      const args = background ? ['--background'] : [];
      await machine.start(toolFile, args, childEnvironment(machine.environment));
      return background
        ? 'Đã bật trình theo dõi giữ khung 1080×1920 chạy nền (DPI Watcher).'
        : 'Đã mở công cụ Quorvela-Studio-1080.exe (Win32 DPI Watcher).';
    },
    startWatcher() {
      if (settings.read().Watch) watcher.start();
    },
    stop() {
      watcher.stop();
      script.stop();
    },
  };
}
