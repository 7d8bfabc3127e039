import { join } from 'node:path';
import { createFileSession } from '../../../account/host/sessionStore.ts';
import { messageOf } from '../../../lib/failure.ts';
import type { SecondStartAnswer, Shell, ShellWindow } from '../../../shell/shell.ts';
import { createAutoUpdater } from '../../../updates/host/autoUpdater.ts';
import { updateFeedUrl } from '../../../updates/host/feedUrl.ts';
import type { UpdaterSnapshot } from '../../../updates/updater.ts';
import { BUILD } from '../../buildSettings.ts';
import type { Controller, ControllerOptions } from '../controller.ts';
import { createAppWindows } from './appWindows.ts';
import { openDataFolder } from './dataFolder.ts';
import { createDeskTray } from './deskTray.ts';
import { createOrderlyQuit } from './orderlyQuit.ts';
import { readStartFlags } from './startFlags.ts';
import { createStartupManager } from './startupManager.ts';

/** The taskbar's notification area can come up seconds after the login that started the desk. */
const TRAY_CHECKS_MS = [1000, 2500, 5000, 10_000, 20_000];

export interface DeskStart {
  readonly shell: Shell;
  /** The folder of the application's `package.json`: the source tree, or where the installer put it. */
  readonly appFolder: string;
  readonly createController: (options: ControllerOptions) => Controller;
  readonly args: readonly string[];
  readonly environment: NodeJS.ProcessEnv;
}

export interface Desk {
  /** One desk runs for each user: a second start shows the first one's window and ends. */
  start(): Promise<void>;
  /** For errors that nobody caught. */
  handleUnexpectedError(error: unknown): void;
}

/** The process around the controller: its window, its tray icon, and one way to quit. */
export function createDesk(options: DeskStart): Desk {
  const { shell, appFolder, environment } = options;
  const flags = readStartFlags(options.args);
  const isPackaged = shell.installedResources !== null;
  const resources = shell.installedResources ?? join(appFolder, 'resources');
  const icon = join(resources, 'icon.png');
  const startup = createStartupManager({ loginEntries: shell.loginEntries });

  let controller: Controller | undefined;
  let mainWindow: ShellWindow | undefined;
  let localOrigin = '';
  /** Somebody asked for the main window before it was there. */
  let isWanted = false;
  let showedUpdate = false;

  const quit = createOrderlyQuit(shell, async () => {
    shell.destroyWindows();
    tray.destroy();
    await controller?.stop();
  });
  const windows = createAppWindows({
    shell,
    icon,
    boundsFile: join(shell.userData, 'window-bounds.json'),
    localOrigin: () => localOrigin,
    isStopping: quit.isStopping,
  });
  const tray = createDeskTray({
    shell,
    icon,
    getPreferences: () =>
      controller?.getPreferences() ?? { closeToTray: true, trayHintShown: false },
    savePreferences: (patch) => controller?.savePreferences(patch),
    getAutoLaunch,
    setAutoLaunch,
    showMainWindow,
  });

  function showMainWindow(): void {
    if (mainWindow?.isAlive()) mainWindow.show();
    else isWanted = true;
  }

  /** Whoever starts the desk while it quits wants it back. An installer brings it back by itself. */
  function greetSecondStart(): SecondStartAnswer {
    const isInstalling = controller?.getUpdaterSnapshot().status === 'installing';
    if (quit.isStopping() && !isInstalling) return 'leaving';
    showMainWindow();
    return 'here';
  }

  function getAutoLaunch(): boolean {
    try {
      return startup.get();
    } catch {
      return false;
    }
  }

  function setAutoLaunch(enabled: boolean): void {
    startup.set(enabled);
    tray.refreshMenu();
  }

  function appControl(action: 'hide' | 'quit'): void {
    if (action === 'quit') {
      setTimeout(shell.quit, 200);
      return;
    }
    if (!tray.isAlive() || !mainWindow?.isAlive()) throw new Error('Khay hệ thống chưa sẵn sàng.');
    windows.saveBounds(mainWindow);
    mainWindow.hide();
  }

  /** The user is to see an install, but only once: a download reports many times a second. */
  function followUpdater({ installOnStartup, installationSucceeded }: UpdaterSnapshot): void {
    if (showedUpdate || !(installOnStartup || installationSucceeded)) return;
    showedUpdate = true;
    showMainWindow();
  }

  function makeController(): Controller {
    const data = shell.userData;
    const { deviceId } = openDataFolder(data);
    return options.createController({
      sessionStore: createFileSession(join(data, 'session.bin'), shell.protectedStorage),
      deviceId,
      baseUrl: (!isPackaged && environment.QUORVELA_BASE_URL) || BUILD.serviceBase,
      folders: {
        data,
        resources,
        interface: join(appFolder, 'dist', 'ui'),
        pageScripts: join(appFolder, 'dist', 'page'),
        public: join(appFolder, 'public'),
      },
      appVersion: BUILD.version,
      isPackaged,
      autoResumeLive: true,
      createUpdater: (links) =>
        createAutoUpdater({
          ...links,
          currentVersion: BUILD.version,
          isPackaged,
          wasUpdated: flags.updated,
          feedUrl: updateFeedUrl(environment.QUORVELA_UPDATE_URL),
          stateFile: join(data, 'update-state.json'),
          cacheDir: join(environment.LOCALAPPDATA || data, 'quorvela-desktop-updater'),
        }),
      host: {
        openWindow: windows.openLink,
        openToolWindow: shell.openWindow,
        protectedStorage: shell.protectedStorage,
        openExternal: shell.openExternal,
        appControl,
        getAutoLaunch,
        setAutoLaunch,
        themeChanged: shell.setTheme,
        preferencesChanged: tray.refreshMenu,
        liveStateChanged: tray.showLive,
        updaterChanged: followUpdater,
      },
    });
  }

  function renewLoginEntry(): void {
    try {
      startup.repairAfterUpdate(flags.updated);
    } catch (error) {
      console.error('[Quorvela Desktop] Không phục hồi được khởi động cùng Windows:', error);
    }
  }

  function keepTray(): void {
    tray.ensure();
    for (const delayMs of TRAY_CHECKS_MS) {
      setTimeout(() => {
        if (!quit.isStopping()) tray.ensure();
      }, delayMs).unref();
    }
  }

  async function open(): Promise<void> {
    const desk = makeController();
    controller = desk;
    followUpdater(desk.getUpdaterSnapshot());
    shell.setTheme(desk.getPreferences().theme);
    renewLoginEntry();
    keepTray();

    localOrigin = `http://127.0.0.1:${await desk.start()}`;
    if (quit.isStopping()) return;
    const startsHidden = flags.hidden && !flags.show && !isWanted;
    mainWindow = await windows.openMain(`${localOrigin}/?launch=${desk.launchSecret}`, {
      // Without the icon nobody could bring the window back.
      hidden: startsHidden && tray.isAlive(),
      closing() {
        if (!tray.isAlive() || !desk.getPreferences().closeToTray) return 'close';
        mainWindow?.hide();
        tray.showHintOnce();
        return 'keep';
      },
      closed: shell.quit,
    });
  }

  return {
    handleUnexpectedError: quit.handleUnexpectedError,
    async start() {
      if (!(await shell.claimInstance(greetSecondStart))) return shell.exit(0);
      try {
        await shell.whenReady();
        await open();
      } catch (error) {
        if (quit.isStopping()) return;
        console.error('[Quorvela Desktop] Không khởi động được:', error);
        quit.fail('Lỗi khởi động ứng dụng Quorvela', messageOf(error));
      }
    },
  };
}
