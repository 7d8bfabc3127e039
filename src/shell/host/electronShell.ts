/*
 * Implements the desk's shell on Electron: process-wide settings are applied first, then an object
 * is returned whose methods forward to Electron's modules. Windows and the tray are wrapped in
 * small objects that show callers only what the interface names, while the callers' callbacks are
 * hooked to Electron's events. The shell has to be created before anything takes the instance lock
 * or opens a session, because both depend on the data folder that is set here.
 */
import { join } from 'node:path';
import {
  app,
  BrowserWindow,
  dialog,
  Tray as ElectronTray,
  Menu,
  nativeImage,
  nativeTheme,
  safeStorage,
  screen,
  session,
  shell as system,
} from 'electron';
import { BUILD } from '../../desk/buildSettings.ts';
import type { LoginEntries, MenuItem, Shell, ShellWindow, Tray, WindowOptions } from '../shell.ts';
import { FALLBACK_TRAY_ICON_DATA_URL } from './fallbackTrayIcon.ts';

/** The installed build's desktop. Nothing but this file may import Electron, which only its own program can. */
export function createElectronShell(): Shell {
  app.setName(BUILD.appName);
  app.setAppUserModelId(BUILD.appUserModelId);
  app.commandLine.appendSwitch('autoplay-policy', 'no-user-gesture-required');
  // Chromium opens six connections to a server. Framed pages that wait for the service would take them all, and no
  // command would get through to the desk.
  app.commandLine.appendSwitch('ignore-connections-limit', '127.0.0.1');
  // A folder given on the command line wins. The path must be settled before `userData` is read
  // below and before the lock is requested, since Electron ties the lock to this folder.
  if (!app.commandLine.hasSwitch('user-data-dir')) {
    app.setPath('userData', join(app.getPath('appData'), BUILD.appName));
  }

  return {
    userData: app.getPath('userData'),
    installedResources: app.isPackaged ? process.resourcesPath : null,
    loginEntries: app.isPackaged ? loginEntries : null,
    protectedStorage: {
      encrypt: (text) => safeStorage.encryptString(text),
      decrypt: (bytes) => safeStorage.decryptString(Buffer.from(bytes)),
    },

    async claimInstance(onSecondStart) {
      let isWanted = false;
      // Fires in the process that holds the lock. The first item of the other start's command line
      // is the program itself and is dropped.
      app.on('second-instance', (_, [, ...args]) => {
        // Every second start is put to `onSecondStart`, but only the first one answered with
        // "leaving" books a relaunch: each call of `app.relaunch` would start one more desk after
        // the exit.
        if (onSecondStart() === 'here' || isWanted) return;
        isWanted = true;
        app.relaunch({ args });
      });
      return app.requestSingleInstanceLock();
    },
    whenReady: () => app.whenReady(),
    onQuit(decide) {
      app.on('before-quit', (event) => {
        if (decide() === 'hold') event.preventDefault();
      });
    },
    quit: () => app.quit(),
    // Emits no before-quit, unlike `quit`, so the `decide` of `onQuit` has no say.
    exit: (code) => app.exit(code),

    openWindow: async (options) => openWindow(options),
    destroyWindows() {
      // `destroy` skips the close event, so a window's `closing` can't keep it open; `closed` is
      // still called.
      for (const window of BrowserWindow.getAllWindows()) window.destroy();
    },
    createTray: ({ icon, onClick }) => createTray(icon, onClick),
    async showMessage(title, message) {
      await dialog.showMessageBox({ type: 'error', title, message: title, detail: message });
    },
    openExternal: (url) => system.openExternal(url),

    setTheme(theme) {
      nativeTheme.themeSource = theme;
    },
    usesDarkColors: () => nativeTheme.shouldUseDarkColors,
    workAreas: () => ({
      all: screen.getAllDisplays().map((display) => display.workArea),
      primary: screen.getPrimaryDisplay().workArea,
    }),
  };
}

/** The one thing that pages may do beyond drawing themselves. */
const GRANTED = 'clipboard-sanitized-write';

function openWindow(options: WindowOptions): ShellWindow {
  const { on = {}, partition, position, hidden, maximized, mayNavigate } = options;
  // The name reaches Electron unchanged, and Electron keeps such a session on disk only when the
  // name starts with `persist:`.
  const storage = partition ? session.fromPartition(partition) : session.defaultSession;
  // Chromium asks for permissions in two ways, by request and by check, and both must give the
  // same answer. The handlers belong to the session, so windows that share one set them again to
  // the same effect.
  storage.setPermissionRequestHandler((_, permission, decide) => decide(permission === GRANTED));
  storage.setPermissionCheckHandler((_, permission) => permission === GRANTED);

  // Optional values that are missing or zero spread nothing, which leaves Electron's defaults in
  // force.
  const window = new BrowserWindow({
    title: options.title,
    width: options.width,
    height: options.height,
    ...position,
    ...(options.minWidth && { minWidth: options.minWidth }),
    ...(options.minHeight && { minHeight: options.minHeight }),
    ...(options.background && { backgroundColor: options.background }),
    ...(options.icon && { icon: options.icon }),
    show: false,
    autoHideMenuBar: true,
    webPreferences: {
      session: storage,
      sandbox: true,
      contextIsolation: true,
      nodeIntegration: false,
      // The pages of others keep theirs to themselves.
      devTools: !partition,
    },
  });
  const page = window.webContents;

  window.on('page-title-updated', (event) => event.preventDefault());
  if (!hidden) {
    // Maximizing also shows a window, so it waits for the first drawable page too. A hidden window
    // skips both, and its `maximized` has no effect.
    window.once('ready-to-show', () => {
      if (maximized) window.maximize();
      window.show();
    });
  }

  page.on('will-navigate', (event) => {
    if (!mayNavigate(event.url)) event.preventDefault();
  });
  // Loads that the host starts don't raise will-navigate, but a server's redirect of such a load
  // arrives here. Redirects of frames inside the page pass unasked.
  page.on('will-redirect', (event) => {
    if (event.isMainFrame && !mayNavigate(event.url)) event.preventDefault();
  });
  page.setWindowOpenHandler(({ url }) => {
    on.windowRequested?.(url);
    return { action: 'deny' };
  });

  // Without a `closing` callback the comparison is with undefined, and the window closes.
  window.on('close', (event) => {
    if (on.closing?.() === 'keep') event.preventDefault();
  });
  window.on('closed', () => on.closed?.());
  window.on('resize', () => on.placed?.());
  window.on('move', () => on.placed?.());
  window.on('unresponsive', () => on.unresponsive?.());
  // Windows is shutting down and asks nobody: what can still be stopped in order, is.
  window.on('session-end', () => app.quit());
  page.on('render-process-gone', (_, { reason }) => {
    if (reason !== 'clean-exit' && reason !== 'killed') on.crashed?.();
  });
  page.on('did-fail-load', (_, code, reason, url, isMainFrame) => {
    if (isMainFrame && code !== ABORTED) on.loadFailed?.(url, reason);
  });

  return {
    isAlive: () => !window.isDestroyed(),
    // A load that another one replaced ends quietly, so a fulfilled promise doesn't prove that
    // this address is the one on display. Other errors reach the caller, and `loadFailed` may
    // report them as well.
    async load(url) {
      try {
        await window.loadURL(url);
      } catch (error) {
        if (!(error instanceof Error && 'errno' in error && error.errno === ABORTED)) throw error;
      }
    },
    reload: () => page.reload(),
    isLoading: () => page.isLoading(),
    url: () => page.getURL(),
    run: (script) => page.executeJavaScript(script, true),
    show() {
      if (window.isMinimized()) window.restore();
      window.show();
      window.focus();
    },
    hide: () => window.hide(),
    placement() {
      const state = window.isMaximized() ? 'maximized' : 'normal';
      return {
        bounds: window.getNormalBounds(),
        state: window.isMinimized() ? 'minimized' : state,
      };
    },
    destroy: () => window.destroy(),
  };
}

/** Chromium's code for a load that another one replaced. */
const ABORTED = -3;

function createTray(icon: string, onClick: () => void): Tray {
  const file = nativeImage.createFromPath(icon);
  // A missing or unreadable file gives an empty image rather than an error, hence the test before
  // resizing.
  const image = file.isEmpty()
    ? nativeImage.createFromDataURL(FALLBACK_TRAY_ICON_DATA_URL)
    : file.resize({ width: 32, height: 32, quality: 'best' });
  const tray = new ElectronTray(image);
  tray.on('click', onClick);
  // One double click can run `onClick` more than once, so it has to bear repetition.
  tray.on('double-click', onClick);
  return {
    isAlive: () => !tray.isDestroyed(),
    setTooltip: (text) => tray.setToolTip(text),
    setMenu: (items) => tray.setContextMenu(Menu.buildFromTemplate(items.map(menuItem))),
    showBalloon: (title, content) => tray.displayBalloon({ iconType: 'info', title, content }),
    destroy: () => tray.destroy(),
  };
}

function menuItem(item: MenuItem): Electron.MenuItemConstructorOptions {
  switch (item.kind) {
    case 'separator':
      return { type: 'separator' };
    case 'note':
      return { label: item.label, enabled: false };
    case 'command':
      return { label: item.label, click: () => item.run() };
    case 'check':
      return {
        type: 'checkbox',
        label: item.label,
        checked: item.checked,
        enabled: item.enabled,
        // Electron has already flipped the box when it calls this, so `checked` is the new state.
        click: ({ checked }) => item.change(checked),
      };
  }
}

const loginEntries: LoginEntries = {
  read(path) {
    // Electron fills `launchItems` and `executableWillLaunchAtLogin` on Windows only; elsewhere
    // `entries` is null and `openAtLogin` decides.
    const settings = app.getLoginItemSettings({ path });
    return {
      entries: settings.launchItems ?? null,
      startsAtLogin: settings.executableWillLaunchAtLogin ?? settings.openAtLogin,
    };
  },
  write({ name, executable, args, enabled }) {
    app.setLoginItemSettings({
      name,
      path: executable,
      args: [...args],
      openAtLogin: enabled,
      enabled,
    });
  },
};
