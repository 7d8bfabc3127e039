import { BUILD } from '../../src/desk/buildSettings.ts';
import { createAutoUpdater } from '../../src/updates/host/autoUpdater.ts';
import type { Updater, UpdaterLinks } from '../../src/updates/updater.ts';

/** That of a development build, which never asks for anything new. It keeps no file. */
export function createQuietUpdater(links: UpdaterLinks): Updater {
  return createAutoUpdater({
    ...links,
    currentVersion: BUILD.version,
    isPackaged: false,
    wasUpdated: false,
    feedUrl: BUILD.updateFeed,
    stateFile: '',
    cacheDir: '',
  });
}
