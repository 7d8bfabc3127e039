import type { LiveConnectorSnapshot } from '../../live/connector.ts';
import type { PublicPreferences, ThemeChoice } from '../../settings/preferences.ts';
import type { Shell } from '../../shell/shell.ts';
import type { UpdaterSnapshot } from '../../updates/updater.ts';

/** Where things lie; one set for development, one for the installed build. */
export interface DeskFolders {
  /** The user-data folder: what belongs to this user on this machine. */
  readonly data: string;
  /** The built interface. */
  readonly interface: string;
  /** The built scripts for pages that are not the interface. */
  readonly pageScripts: string;
  /** Fonts, icons, data files and the service's pages, served as they are. */
  readonly public: string;
  /** What the host needs beside its code. */
  readonly resources: string;
}

/** What the controller asks of the process around it. */
export interface DeskHost {
  /** Opens a page of the service, or of the desk, in an app window. */
  openWindow(url: string): void;
  /** Gives a part of the desk a window of its own to work in. */
  openToolWindow: Shell['openWindow'];
  readonly protectedStorage: Shell['protectedStorage'];
  /** Opens a link in the system's own browser or program. */
  openExternal(url: string): Promise<void>;
  /** "quit" returns before the quit begins, so that the interface gets its answer. */
  appControl(action: 'hide' | 'quit'): Promise<void> | void;
  /** False when the system doesn't tell. */
  getAutoLaunch(): boolean;
  /** Fails when the system refuses. */
  setAutoLaunch(enabled: boolean): void;
  themeChanged(theme: ThemeChoice): void;
  preferencesChanged(preferences: PublicPreferences): void;
  liveStateChanged(snapshot: LiveConnectorSnapshot): void;
  updaterChanged(snapshot: UpdaterSnapshot): void;
}
