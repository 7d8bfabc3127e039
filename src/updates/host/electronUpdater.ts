import type { UpdateInfo } from 'electron-updater';
import type { LoadUpdatePackage } from './updatePackage.ts';

/** The installed build's own package. It needs Electron around it, so nothing else may import it. */
export const loadElectronUpdater: LoadUpdatePackage = async (feedUrl, events) => {
  const { autoUpdater } = (await import('electron-updater')).default;

  autoUpdater.channel = 'latest';
  // Naming a channel allows downgrades: an older version on the server would replace a newer one.
  autoUpdater.allowDowngrade = false;
  autoUpdater.autoDownload = true;
  autoUpdater.autoInstallOnAppQuit = false;
  autoUpdater.autoRunAppAfterInstall = true;
  autoUpdater.setFeedURL({
    provider: 'generic',
    url: feedUrl,
    channel: 'latest',
    useMultipleRangeRequest: false,
  });

  autoUpdater.on('checking-for-update', events.checking);
  autoUpdater.on('update-available', (info: UpdateInfo) =>
    events.available({
      version: info.version,
      releaseNotes: typeof info.releaseNotes === 'string' ? info.releaseNotes : '',
      releaseDate: info.releaseDate,
    }),
  );
  autoUpdater.on('update-not-available', events.notAvailable);
  autoUpdater.on('download-progress', events.progress);
  autoUpdater.on('update-downloaded', ({ version }) => events.downloaded(version));
  autoUpdater.on('error', events.failed);

  return {
    async check() {
      const result = await autoUpdater.checkForUpdates();
      // A failed download comes as an event, too. Unobserved here, it would end the whole desk.
      result?.downloadPromise?.catch(() => {});
    },
    install: () => autoUpdater.quitAndInstall(false, true),
  };
};
