import { spawn } from 'node:child_process';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import type { ThemeChoice } from '../../settings/preferences.ts';
import type { Shell, ShellWindow } from '../shell.ts';
import { type BrowserProfile, createBrowserProfile } from './browserProfile.ts';
import { createBrowserWindow } from './browserWindow.ts';
import { claimInstance } from './instanceLock.ts';
import { createKeyFileStorage } from './keyFileStorage.ts';

/** Chromium keeps its windows on the screen by itself: any place will do. */
const ANYWHERE = { x: -9999, y: -9999, width: 30_000, height: 30_000 };

/**
 * The desk on a machine without Electron's program, for development and tests: its windows are app
 * windows of the machine's Chromium. There is no tray, so closing the main window quits. Without a
 * display the browser runs unseen, and the address to open elsewhere is printed.
 */
export function createBrowserShell(userData: string): Shell {
  const { DISPLAY, WAYLAND_DISPLAY } = process.env;
  const isHeadless = process.platform === 'linux' && !DISPLAY && !WAYLAND_DISPLAY;
  const profiles = new Map<string, BrowserProfile>();
  const windows = new Map<Page, ShellWindow>();
  let theme: ThemeChoice = 'system';
  let decideQuit: () => 'hold' | 'go' = () => 'go';

  function profileOf(partition = 'desk'): BrowserProfile {
    const name = partition.replace(/^persist:/, '');
    const profile =
      profiles.get(name) ?? createBrowserProfile(join(userData, 'browser', name), isHeadless);
    profiles.set(name, profile);
    return profile;
  }

  const applyTheme = (page: Page) =>
    page.emulateMedia({ colorScheme: theme === 'system' ? null : theme });

  const closeBrowsers = () =>
    Promise.allSettled([...profiles.values()].map((profile) => profile.close()));

  async function exit(code: number): Promise<never> {
    await closeBrowsers();
    process.exit(code);
  }

  function quit(): void {
    if (decideQuit() === 'go') void exit(0);
  }

  return {
    userData,
    installedResources: null,
    loginEntries: null,
    protectedStorage: createKeyFileStorage(join(userData, 'storage-key')),

    claimInstance: (onSecondStart) => claimInstance(userData, onSecondStart),
    async whenReady() {
      for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, quit);
    },
    onQuit(decide) {
      decideQuit = decide;
    },
    quit,
    exit: (code) => void exit(code),

    async openWindow(options) {
      const page = await profileOf(options.partition).openPage();
      await applyTheme(page);
      const window = await createBrowserWindow(page, options);
      windows.set(page, window);
      page.once('close', () => windows.delete(page));
      return isHeadless && !options.hidden ? announce(window) : window;
    },
    destroyWindows() {
      for (const window of windows.values()) window.destroy();
      void closeBrowsers();
    },
    createTray: () => null,
    async showMessage(title, text) {
      console.error(`${title}\n${text}`);
    },
    async openExternal(url) {
      console.log(`Opening ${url}`);
      if (isHeadless) return;
      const [program, ...args] = opener(url);
      spawn(program, args, { stdio: 'ignore', detached: true })
        .on('error', (error) => console.error(error.message))
        .unref();
    },
    setTheme(choice) {
      theme = choice;
      for (const page of windows.keys()) applyTheme(page).catch(() => {}); // It may just be closing.
    },
    usesDarkColors: () => theme !== 'light',
    workAreas: () => ({ all: [ANYWHERE], primary: ANYWHERE }),
  };
}

function opener(url: string): readonly [string, ...string[]] {
  if (process.platform === 'win32') return ['rundll32', 'url.dll,FileProtocolHandler', url];
  return [process.platform === 'darwin' ? 'open' : 'xdg-open', url];
}

/** A window that nobody can see: it tells where to look, and its place is not worth keeping. */
function announce(window: ShellWindow): ShellWindow {
  let isTold = false;
  return {
    ...window,
    placement: () => ({ ...window.placement(), state: 'minimized' }),
    load(url) {
      if (!isTold)
        console.log(`No display here. Open this in a browser of this machine:\n  ${url}`);
      isTold = true;
      return window.load(url);
    },
  };
}
