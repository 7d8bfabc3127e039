export type ThemeChoice = 'dark' | 'light' | 'system';

/** Kept in `preferences.json`; keys that the desk doesn't know stay as they came. */
export interface Preferences {
  readonly theme: ThemeChoice;
  readonly sidebarCollapsed: boolean;
  readonly closeToTray: boolean;
  readonly trayHintShown: boolean;
  readonly autoResumeLive: boolean;
  readonly [other: string]: unknown;
}

/** With the start-with-Windows entry, which only the operating system keeps. */
export interface PublicPreferences extends Preferences {
  readonly autoLaunch: boolean;
}

export interface Onboarding {
  readonly completed: boolean;
  readonly skipped: boolean;
  readonly currentStep: number;
  readonly stepsDone: Readonly<Record<string, unknown>>;
  readonly updatedAt: string;
  readonly autoShow: boolean;
}
