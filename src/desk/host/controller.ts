import type { SessionStore } from '../../account/session.ts';
import type { LiveConnectorSnapshot } from '../../live/connector.ts';
import type { PublicPreferences, ThemeChoice } from '../../settings/preferences.ts';
import type { Updater, UpdaterLinks, UpdaterSnapshot } from '../../updates/updater.ts';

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
  /** Opens a link in the system's own browser or program. */
  openExternal(url: string): Promise<void>;
  /** "quit" returns before the quit begins, so that the interface gets its answer. */
  appControl(action: 'hide' | 'quit'): Promise<void> | void;
  getAutoLaunch(): boolean;
  /** Fails when the system refuses. */
  setAutoLaunch(enabled: boolean): void;
  themeChanged(theme: ThemeChoice): void;
  preferencesChanged(preferences: PublicPreferences): void;
  liveStateChanged(snapshot: LiveConnectorSnapshot): void;
  updaterChanged(snapshot: UpdaterSnapshot): void;
}

export interface ControllerOptions {
  readonly sessionStore: SessionStore;
  readonly deviceId: string;
  /** The web service that sign-in talks to. */
  readonly baseUrl: string;
  readonly folders: DeskFolders;
  readonly appVersion: string;
  readonly isPackaged: boolean;
  /** Without one, or where it lacks an operation, the desk runs outside its desktop program. */
  readonly host?: Partial<DeskHost>;
  /** Makes the one updater of the process. */
  readonly createUpdater: (links: UpdaterLinks) => Updater;
  /** Whether the desk may wait for the streamer's room by itself after start-up and sign-in. */
  readonly autoResumeLive?: boolean;
  /** Opens the local server to the windows that carry it. */
  readonly launchSecret?: string;
  readonly fetch?: typeof fetch;
}

export interface Controller {
  readonly launchSecret: string;
  getPreferences(): PublicPreferences;
  /** Fails when the start-with-Windows entry did not take the asked value; then nothing is saved. */
  savePreferences(patch: Partial<PublicPreferences>): PublicPreferences;
  getLiveSnapshot(): LiveConnectorSnapshot;
  getUpdaterSnapshot(): UpdaterSnapshot;
  /** Listens on 127.0.0.1, on any free port unless named, and gives the port. */
  start(port?: number): Promise<number>;
  /** One orderly stop, however often it is asked for. Never fails. */
  stop(): Promise<void>;
}
