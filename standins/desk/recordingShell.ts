/*
 * Implements the desktop shell in memory for use without a screen. Calls made through the `Shell`
 * side change local variables and lists, and the recording side exposes them for reading. The
 * user's part is played by `startAgain`, `readMessage`, `click` and `clickClose`, which run the
 * callbacks that were handed in earlier. Windows are built by `recordWindow`, each with a state of
 * its own.
 */
import type { ThemeChoice } from '../../src/settings/preferences.ts';
import type {
  LoginEntries,
  MenuItem,
  SecondStartAnswer,
  Shell,
  ShellWindow,
  TrayOptions,
  WindowOptions,
  WindowPlacement,
  WorkAreas,
} from '../../src/shell/shell.ts';

/**
 * What a test may see and do beyond `ShellWindow`. `loads` has every address asked for, including
 * those that failed.
 */
export interface RecordedWindow extends ShellWindow {
  readonly options: WindowOptions;
  readonly loads: readonly string[];
  readonly reloads: number;
  readonly isVisible: boolean;
  /** What the next reads of `placement` and `isLoading` give. */
  set(state: { readonly placement?: WindowPlacement; readonly loading?: boolean }): void;
  /** The user clicks the window's own close button. */
  clickClose(): void;
}

export interface RecordedTray {
  readonly tooltip: string;
  readonly menu: readonly MenuItem[];
  readonly balloons: readonly string[];
  click(): void;
}

/** A desktop without a screen: it does what it is told, remembers it, and plays the user. */
export interface RecordingShell extends Shell {
  readonly windows: readonly RecordedWindow[];
  /**
   * Null before a tray is made and after it is destroyed.
   */
  readonly tray: RecordedTray | null;
  readonly messages: readonly string[];
  readonly openedLinks: readonly string[];
  readonly theme: ThemeChoice | null;
  /** How the process ended, once it has. */
  readonly exitCode: number | null;
  startAgain(): SecondStartAnswer;
  /** The user closes the oldest message. */
  readMessage(): void;
}

export interface RecordingShellOptions {
  readonly userData?: string;
  readonly isFirst?: boolean;
  /** As the installer laid it down: it can start with the system. */
  readonly isInstalled?: boolean;
  readonly workAreas?: WorkAreas;
  /** Asked at every try to make the tray: it may throw, or give false on a desktop without one. */
  readonly hasTray?: () => boolean;
  /** What loading an address does. */
  readonly load?: (url: string) => Promise<void>;
}

const NO_LOGIN_ENTRIES: LoginEntries = {
  read: () => ({ entries: [], startsAtLogin: false }),
  write: () => {},
};

export function createRecordingShell(options: RecordingShellOptions = {}): RecordingShell {
  const windows: RecordedWindow[] = [];
  const messages: string[] = [];
  // One resolver per message not yet closed, oldest first.
  const unread: (() => void)[] = [];
  const openedLinks: string[] = [];
  let tray: RecordedTray | null = null;
  let theme: ThemeChoice | null = null;
  let exitCode: number | null = null;
  // The answer until `claimInstance` hands in the real callback. Likewise, quitting goes ahead
  // until `onQuit` sets a decision.
  let secondStart = (): SecondStartAnswer => 'here';
  let decideQuit: () => 'hold' | 'go' = () => 'go';

  function createTray({ onClick }: TrayOptions) {
    // Only an explicit false means no tray; without the option one is made. If `hasTray` throws,
    // the error goes to the caller before anything is recorded.
    if (options.hasTray?.() === false) return null;
    const balloons: string[] = [];
    const recorded = { tooltip: '', menu: [] as readonly MenuItem[], balloons, click: onClick };
    tray = recorded;
    return {
      // Compares identity, so a tray is no longer alive once it is destroyed or another one has
      // been made.
      isAlive: () => tray === recorded,
      setTooltip: (text: string) => {
        recorded.tooltip = text;
      },
      setMenu: (items: readonly MenuItem[]) => {
        recorded.menu = items;
      },
      showBalloon: (title: string) => balloons.push(title),
      destroy: () => {
        tray = null;
      },
    };
  }

  return {
    userData: options.userData ?? '',
    installedResources: options.isInstalled ? '' : null,
    loginEntries: options.isInstalled ? NO_LOGIN_ENTRIES : null,
    protectedStorage: {
      // Only turns text into UTF-8 bytes and back, so stored values survive the round trip without
      // a system key store.
      encrypt: (text) => new TextEncoder().encode(text),
      decrypt: (bytes) => new TextDecoder().decode(bytes),
    },

    // Getters, because these variables are reassigned later; plain properties would keep the
    // initial null. The arrays below are only added to, so they can be handed out directly.
    get tray() {
      return tray;
    },
    get theme() {
      return theme;
    },
    get exitCode() {
      return exitCode;
    },
    windows,
    messages,
    openedLinks,
    startAgain: () => secondStart(),
    // Closes the oldest open message by resolving its promise; with none open it does nothing.
    readMessage: () => unread.shift()?.(),

    claimInstance: async (onSecondStart) => {
      secondStart = onSecondStart;
      return options.isFirst ?? true;
    },
    whenReady: async () => {},
    onQuit: (decide) => {
      decideQuit = decide;
    },
    quit: () => {
      // A decision of `hold` leaves the exit code null. `??=` keeps the first code: after
      // `exit(1)`, a later quit doesn't turn it into 0.
      if (decideQuit() === 'go') exitCode ??= 0;
    },
    exit: (code) => {
      // Ends without asking `decideQuit`, unlike `quit`.
      exitCode ??= code;
    },

    openWindow: async (windowOptions) => {
      // Comes back without loading anything; an address is recorded only when the window's `load`
      // is called.
      const window = recordWindow(windowOptions, options.load);
      windows.push(window);
      return window;
    },
    destroyWindows: () => {
      // Goes straight to `destroy`, so no `closing` callback can keep a window open. Destroyed
      // windows stay in the list for inspection.
      for (const window of windows) window.destroy();
    },
    createTray,
    showMessage: (title, text) => {
      messages.push(`${title}: ${text}`);
      // The promise stays pending until `readMessage` gets to it, so whoever awaits it is held up
      // as by a real message box.
      return new Promise((done) => unread.push(done));
    },
    openExternal: async (url) => {
      openedLinks.push(url);
    },
    setTheme: (choice) => {
      theme = choice;
    },
    // Anything but `light` counts as dark, also null before a theme was set.
    usesDarkColors: () => theme !== 'light',
    workAreas: () => options.workAreas ?? { all: [], primary: null },
  };
}

function recordWindow(options: WindowOptions, open = async (_url: string) => {}): RecordedWindow {
  const loads: string[] = [];
  let reloads = 0;
  let alive = true;
  let isVisible = !options.hidden;
  let loading = false;
  // A given position overrides the zeros. A window that starts hidden is `normal` even if
  // `maximized` was asked for.
  let placement: WindowPlacement = {
    bounds: { x: 0, y: 0, ...options.position, width: options.width, height: options.height },
    state: options.maximized && isVisible ? 'maximized' : 'normal',
  };

  function destroy() {
    // A second call does nothing, so `closed` is told at most once. `alive` is already false when
    // it runs, and the callback sees a dead window.
    if (!alive) return;
    alive = false;
    isVisible = false;
    options.on?.closed?.();
  }

  return {
    options,
    loads,
    get reloads() {
      return reloads;
    },
    get isVisible() {
      return isVisible;
    },
    set: (state) => {
      // Whatever is left out keeps its value, while `loading: false` does take effect, since `??`
      // passes over only null and undefined.
      placement = state.placement ?? placement;
      loading = state.loading ?? loading;
    },
    clickClose: () => {
      // The window stays only on the answer `keep`; no callback, or another answer, destroys it.
      if (options.on?.closing?.() !== 'keep') destroy();
    },

    isAlive: () => alive,
    load: async (url) => {
      // Recorded before the attempt, so `url` gives this address even when loading fails.
      loads.push(url);
      try {
        await open(url);
      } catch (error) {
        // A failure is reported both ways: to the window's callback first, then to the caller
        // through the rejected promise.
        options.on?.loadFailed?.(url, String(error));
        throw error;
      }
    },
    reload: () => {
      reloads++;
    },
    isLoading: () => loading,
    url: () => loads.at(-1) ?? '',
    run: async () => undefined,
    show: () => {
      isVisible = true;
    },
    hide: () => {
      isVisible = false;
    },
    placement: () => placement,
    destroy,
  };
}
