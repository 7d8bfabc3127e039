import type { UpdaterSnapshot } from '../updater.ts';
import { isNewerVersion } from '../version.ts';
import type { UpdateReceipt } from './receipt.ts';

/** The updater's own record; the rest of its snapshot depends on the moment. */
export type UpdaterState = Omit<UpdaterSnapshot, 'blockedByLive' | 'installOnStartup'>;

export interface Launch {
  readonly currentVersion: string;
  readonly isPackaged: boolean;
  readonly feedUrl: string;
  /** The installer started this run. */
  readonly wasUpdated: boolean;
}

/** What the last run left behind: a download to install, an install that didn't happen, or one that did. */
export function firstState(receipt: UpdateReceipt | null, launch: Launch): UpdaterState {
  const { currentVersion, isPackaged, feedUrl } = launch;
  const idle: UpdaterState = {
    currentVersion,
    isPackaged,
    feedUrl,
    channel: 'latest',
    status: 'idle',
    availableVersion: '',
    releaseNotes: '',
    releaseDate: '',
    progressPercent: 0,
    lastCheckedAt: '',
    error: '',
    installOnNextLaunch: false,
    installationSucceeded: false,
    installedVersion: '',
    transferred: 0,
    total: 0,
    bytesPerSecond: 0,
    revision: Date.now(),
  };

  if (receipt && isNewerVersion(receipt.version, currentVersion)) {
    const waiting = { ...idle, availableVersion: receipt.version };
    if (receipt.phase === 'ready') return { ...waiting, installOnNextLaunch: true };
    if (receipt.phase !== 'installing') return idle;
    return {
      ...waiting,
      status: 'error',
      error:
        'Lần cài trước chưa hoàn tất. App đang giữ bản hiện tại; hãy kiểm tra cập nhật để thử lại.',
    };
  }
  // Versions that wrote no receipt are confirmed by their installer's flag.
  const isConfirmed = receipt ? receipt.phase !== 'acknowledged' : launch.wasUpdated;
  if (!isConfirmed) return idle;
  return {
    ...idle,
    status: 'installed',
    installationSucceeded: true,
    installedVersion: currentVersion,
  };
}
