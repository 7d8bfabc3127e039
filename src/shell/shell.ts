import type { ThemeChoice } from '../settings/preferences.ts';

/** What the desk asks of the desktop that it runs on. */
export interface Shell {
  /** The folder of what belongs to this user on this machine. */
  readonly userData: string;
  /** The resources that the installer laid down; null when the desk runs from its source tree. */
  readonly installedResources: string | null;

  /**
   * Whether this process is the user's only one. If not, the first one hears of the second start. When that one
   * answers that it is leaving, the desk starts anew as soon as it has gone.
   */
  claimInstance(onSecondStart: () => SecondStartAnswer): Promise<boolean>;
  whenReady(): Promise<void>;
  /** Asked at every quit, whoever wants it; "hold" keeps the process alive. */
  onQuit(decide: () => 'hold' | 'go'): void;
  quit(): void;
  /** Ends the process at once. */
  exit(code: number): void;

  openWindow(options: WindowOptions): Promise<ShellWindow>;
  /** Closes every window without asking anyone. */
  destroyWindows(): void;
  /** Null on a desktop without a tray. */
  createTray(options: TrayOptions): Tray | null;
  /** A notice with one button. It never holds up the process; the promise ends when it was read. */
  showMessage(title: string, text: string): Promise<void>;
  /** Hands a link to the program that the user has for it. */
  openExternal(url: string): Promise<void>;

  setTheme(theme: ThemeChoice): void;
  usesDarkColors(): boolean;
  workAreas(): WorkAreas;

  readonly protectedStorage: ProtectedStorage;
  /** Null when the desk runs from its source tree, which the system can't start. */
  readonly loginEntries: LoginEntries | null;
}

export type SecondStartAnswer = 'here' | 'leaving';

export interface Rectangle {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface WorkAreas {
  readonly all: readonly Rectangle[];
  readonly primary: Rectangle | null;
}

export interface WindowOptions {
  readonly title: string;
  readonly width: number;
  readonly height: number;
  /** Left to the desktop when missing. */
  readonly position?: { readonly x: number; readonly y: number };
  readonly minWidth?: number;
  readonly minHeight?: number;
  readonly icon?: string;
  readonly background?: string;
  /** Out of sight until `show`. Any other window appears as soon as its page can be drawn. */
  readonly hidden?: boolean;
  /** How a window appears that is not hidden. */
  readonly maximized?: boolean;
  /** Cookies and storage of the window's own, kept from run to run. Without: those of the desk. */
  readonly partition?: string;
  /** Where the page may go by itself. Everything else is cancelled. */
  mayNavigate(url: string): boolean;
  readonly on?: WindowEvents;
}

export interface WindowEvents {
  /** The user closes the window. "keep" leaves it open. */
  closing?(): 'close' | 'keep';
  closed?(): void;
  /** Moved or resized. */
  placed?(): void;
  /** The page asked for another window, which it never gets. */
  windowRequested?(url: string): void;
  /** The page's process died by itself. */
  crashed?(): void;
  unresponsive?(): void;
  /** The window's page didn't load, whoever asked for it. A load that another one replaced is no failure. */
  loadFailed?(url: string, reason: string): void;
}

export interface WindowPlacement {
  /** The size and place that the window has when it is neither maximised nor minimised. */
  readonly bounds: Rectangle;
  readonly state: 'normal' | 'maximized' | 'minimized';
}

/** A window whose page is sandboxed and reaches nothing of the host. */
export interface ShellWindow {
  isAlive(): boolean;
  /** Ends when the page has loaded, or fails with what went wrong. */
  load(url: string): Promise<void>;
  reload(): void;
  isLoading(): boolean;
  url(): string;
  /** Runs a script in the page, as if the user had asked for it, and gives its JSON result. */
  run(script: string): Promise<unknown>;
  /** Brings the window before the user, also out of the task bar. */
  show(): void;
  hide(): void;
  placement(): WindowPlacement;
  destroy(): void;
}

export interface TrayOptions {
  readonly icon: string;
  onClick(): void;
}

export interface Tray {
  isAlive(): boolean;
  setTooltip(text: string): void;
  setMenu(items: readonly MenuItem[]): void;
  showBalloon(title: string, text: string): void;
  destroy(): void;
}

export type MenuItem =
  | { readonly kind: 'separator' }
  | { readonly kind: 'note'; readonly label: string }
  | { readonly kind: 'command'; readonly label: string; run(): void }
  | {
      readonly kind: 'check';
      readonly label: string;
      readonly checked: boolean;
      readonly enabled: boolean;
      change(checked: boolean): void;
    };

/** Encryption that only this user of this machine can undo. Both operations fail when it is not available. */
export interface ProtectedStorage {
  encrypt(text: string): Uint8Array;
  decrypt(bytes: Uint8Array): string;
}

/** The programs that the system starts when the user signs in. */
export interface LoginEntries {
  read(executable: string): LoginState;
  write(entry: {
    readonly name: string;
    readonly executable: string;
    readonly args: readonly string[];
    readonly enabled: boolean;
  }): void;
}

export interface LoginState {
  /** As the user has approved them; null when the system doesn't tell. */
  readonly entries: readonly LoginEntry[] | null;
  /** Without a list: whether the executable starts at login. */
  readonly startsAtLogin: boolean;
}

export interface LoginEntry {
  readonly name: string;
  readonly path: string;
  readonly scope: string;
  readonly enabled: boolean;
}
