export type UpdateStatus =
  | 'idle'
  | 'checking'
  | 'available'
  | 'not-available'
  | 'downloading'
  | 'downloaded'
  | 'installing'
  | 'installed'
  | 'error';

/** The updater as every reader sees it. Readers drop one whose revision is older than their own. */
export interface UpdaterSnapshot {
  readonly currentVersion: string;
  readonly channel: 'latest';
  readonly feedUrl: string;
  readonly status: UpdateStatus;
  readonly availableVersion: string;
  readonly releaseNotes: string;
  readonly releaseDate: string;
  readonly progressPercent: number;
  readonly lastCheckedAt: string;
  readonly error: string;
  readonly isPackaged: boolean;
  readonly blockedByLive: boolean;
  readonly installOnStartup: boolean;
  readonly installOnNextLaunch: boolean;
  readonly installationSucceeded: boolean;
  readonly installedVersion: string;
  readonly transferred: number;
  readonly total: number;
  readonly bytesPerSecond: number;
  readonly revision: number;
}

export interface InstallResult {
  readonly success: boolean;
  readonly restarting?: true;
  readonly blockedByLive?: true;
  readonly error?: string;
  readonly updater: UpdaterSnapshot;
}

export interface Updater {
  snapshot(): UpdaterSnapshot;
  checkForUpdates(): Promise<UpdaterSnapshot>;
  quitAndInstall(): InstallResult;
  /** Fails when the success notice can't be marked as read. */
  dismissNotice(): UpdaterSnapshot;
  stopSchedule(): void;
}

/** What the desk tells its updater, and hears from it. */
export interface UpdaterLinks {
  /** Nothing is installed while this holds. */
  isLiveActive(): boolean;
  onStateChange(snapshot: UpdaterSnapshot): void;
}
