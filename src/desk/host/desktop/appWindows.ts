import { resolveExternalWindowUrl } from '../../../account/controlPages.ts';
import type { Shell, ShellWindow } from '../../../shell/shell.ts';
import { BUILD } from '../../buildSettings.ts';
import { appWindowTitle } from '../../version.ts';
import { readSavedWindowBounds, saveWindowBounds } from './windowBounds.ts';
import { clampWindowBoundsToDisplays } from './windowPlacement.ts';

/** Reloads of one window after crashes and failed loads, taken together. */
const MOST_RELOADS = 3;

export interface AppWindowsOptions {
  readonly shell: Shell;
  readonly boundsFile: string;
  readonly icon: string;
  /** The local server's own origin; empty until it listens. */
  readonly localOrigin: () => string;
  readonly isStopping: () => boolean;
}

export interface MainWindowRules {
  readonly hidden: boolean;
  closing(): 'close' | 'keep';
  closed(): void;
}

export interface AppWindows {
  openMain(url: string, rules: MainWindowRules): Promise<ShellWindow>;
  /** Opens a page of the desk or of the service; any other address opens nothing. */
  openLink(url: string): void;
  saveBounds(window: ShellWindow): void;
}

/** The windows of the desk's own pages and of the service's pages. */
export function createAppWindows(options: AppWindowsOptions): AppWindows {
  const { shell, boundsFile, icon, localOrigin, isStopping } = options;

  async function secureWindow(
    url: string,
    title: string,
    main?: MainWindowRules,
  ): Promise<ShellWindow> {
    const { width, height, position, minWidth, minHeight, isMaximized } = main
      ? readSavedWindowBounds(boundsFile, shell.workAreas())
      : { ...clampWindowBoundsToDisplays({}, shell.workAreas()), minWidth: 360, minHeight: 520 };
    let reloads = 0;
    let hasLoaded = false;
    let saving: NodeJS.Timeout | undefined;

    /** Does it later, unless the desk stops or the window closes before. */
    const later = (delayMs: number, step: () => void) =>
      setTimeout(() => {
        if (!isStopping() && window.isAlive()) step();
      }, delayMs);
    const load = () =>
      window.load(url).then(
        () => {
          hasLoaded = true;
        },
        () => {}, // `loadFailed` hears of it.
      );

    const window = await shell.openWindow({
      title,
      icon,
      width,
      height,
      ...(position && { position }),
      minWidth,
      minHeight,
      background: shell.usesDarkColors() ? '#0b0e1d' : '#f4f6fb',
      hidden: main?.hidden ?? false,
      maximized: isMaximized,
      mayNavigate: (target) =>
        URL.canParse(target) && new URL(target).origin === new URL(url).origin,
      on: {
        windowRequested: openLink,
        crashed() {
          if (isStopping() || reloads === MOST_RELOADS) return;
          reloads++;
          later(600 * reloads, () => window.reload());
        },
        unresponsive() {
          later(5000, () => {
            if (window.isLoading()) window.reload();
          });
        },
        loadFailed(failedUrl, reason) {
          if (isStopping()) return;
          const isLocal = localOrigin() !== '' && failedUrl.startsWith(`${localOrigin()}/`);
          if (isLocal && reloads < MOST_RELOADS) {
            reloads++;
            later(800, load);
          } else if (!hasLoaded) {
            void shell.showMessage('Lỗi mở trang Quorvela', reason);
          }
        },
        placed() {
          if (!main) return;
          clearTimeout(saving);
          saving = setTimeout(() => saveWindowBounds(boundsFile, window), 250);
        },
        closing() {
          if (!main) return 'close';
          saveWindowBounds(boundsFile, window);
          return main.closing();
        },
        closed: () => main?.closed(),
      },
    });
    void load();
    return window;
  }

  function openLink(url: string): void {
    const isPackaged = shell.installedResources !== null;
    const target = resolveExternalWindowUrl(url, { localOrigin: localOrigin(), isPackaged });
    if (!target || isStopping()) return;
    secureWindow(target.url, target.title).catch((error: unknown) =>
      console.error('[Quorvela Desktop] Không mở được cửa sổ:', error),
    );
  }

  return {
    openMain: (url, rules) => secureWindow(url, appWindowTitle(BUILD.version), rules),
    openLink,
    saveBounds: (window) => saveWindowBounds(boundsFile, window),
  };
}
