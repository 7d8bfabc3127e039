import { BUILD } from '../../src/desk/buildSettings.ts';
import type { Updater, UpdaterLinks, UpdaterSnapshot } from '../../src/updates/updater.ts';

/** Never finds anything new. */
export function createQuietUpdater({ isLiveActive }: UpdaterLinks): Updater {
  const snapshot = (): UpdaterSnapshot => ({
    currentVersion: BUILD.version,
    channel: 'latest',
    feedUrl: BUILD.updateFeed,
    status: 'not-available',
    availableVersion: '',
    releaseNotes: '',
    releaseDate: '',
    progressPercent: 0,
    lastCheckedAt: '',
    error: '',
    isPackaged: false,
    blockedByLive: isLiveActive(),
    installOnStartup: false,
    installOnNextLaunch: false,
    installationSucceeded: false,
    installedVersion: '',
    transferred: 0,
    total: 0,
    bytesPerSecond: 0,
    revision: 1,
  });
  return {
    snapshot,
    checkForUpdates: async () => snapshot(),
    quitAndInstall: () => ({ success: false, error: 'Không có bản mới.', updater: snapshot() }),
    dismissNotice: snapshot,
    stopSchedule: () => undefined,
  };
}
