/*
 * Holds the updater's state in one closure and moves it along as timers, callers and the update
 * package's events come in. checkForUpdates loads the package when needed and asks the feed; the
 * events then go through change, which replaces the state, raises the revision and notifies the
 * listener. A finished download is saved as a 'ready' receipt, which firstState turns into a due
 * install at the next launch. quitAndInstall saves 'installing' before the installer starts, so
 * the next start can tell a finished install from a broken one. After stopSchedule no installer is
 * started.
 */
import { finiteOr } from '../../lib/numbers.ts';
import { withTimeLimit } from '../../lib/timeLimit.ts';
import type { InstallResult, Updater, UpdaterLinks, UpdaterSnapshot } from '../updater.ts';
import { isNewerVersion } from '../version.ts';
import { loadElectronUpdater } from './electronUpdater.ts';
import { firstState, type Launch, type UpdaterState } from './firstState.ts';
import { cleanupInstalledUpdate } from './installedCleanup.ts';
import { createUpdateStateStore, type ReceiptPhase } from './receipt.ts';
import type { LoadUpdatePackage, UpdateEvents, UpdatePackage } from './updatePackage.ts';

const FIRST_CHECK_MS = 4000;
const SIX_HOURS_MS = 6 * 60 * 60 * 1000;
/** Between the end of a due download and its install, so that the user sees what happens. */
const INSTALL_DELAY_MS = 1500;
/** How long a due install, or a user who asked, waits for a feed that says nothing. */
const FEED_PATIENCE_MS = 20_000;

export interface AutoUpdaterOptions extends Launch, UpdaterLinks {
  readonly stateFile: string;
  /** The download cache of the update package. */
  readonly cacheDir: string;
  readonly loadPackage?: LoadUpdatePackage;
}

/**
 * Keeps the installed desk at the newest version: downloads in the background, installs at the next
 * launch or when the user asks, and never during a live.
 */
export function createAutoUpdater(options: AutoUpdaterOptions): Updater {
  const { currentVersion, isPackaged, isLiveActive, loadPackage = loadElectronUpdater } = options;
  const store = createUpdateStateStore(options.stateFile);
  let state = firstState(store.load(), options);
  // Saves 'installed' so that the notice survives another start and cleanupInstalledUpdate may do
  // its work. This runs before the variables below are initialised, so trySaving must not touch
  // them.
  if (state.installationSucceeded) trySaving('installed', currentVersion);

  /** A download of an earlier run is to be installed as soon as the package has it ready. */
  let isDue = state.installOnNextLaunch;
  let isInstalling = false;
  let isStopped = false;
  let installer: UpdatePackage | undefined;
  let check: Promise<void> | undefined;
  let installTimer: NodeJS.Timeout | undefined;

  const snapshot = (): UpdaterSnapshot => ({
    ...state,
    installOnStartup: isDue || isInstalling,
    blockedByLive: isLiveActive(),
  });

  function change(changes: Partial<UpdaterState>): void {
    state = { ...state, ...changes, revision: state.revision + 1 };
    options.onStateChange(snapshot());
  }

  const now = () => new Date().toISOString();

  // Leaves the receipt alone: after a failed check a 'ready' one still stands for the next launch,
  // while after a failed installer start 'installing' stays and the next start shows an error. The
  // text in unsaid is used when the error brings no message.
  function fail(error: unknown, unsaid: string): void {
    clearTimeout(installTimer);
    isDue = false;
    isInstalling = false;
    const message = error instanceof Error ? error.message : '';
    change({ status: 'error', error: message || unsaid, lastCheckedAt: now() });
  }

  /** Whether the receipt was written. An installer must not start without one. */
  function trySaving(phase: ReceiptPhase, version: string): Error | null {
    try {
      store.save({ phase, version });
      return null;
    } catch (error) {
      return error instanceof Error ? error : new Error(String(error));
    }
  }

  function nothingNew(): void {
    isDue = false;
    change({
      status: 'not-available',
      availableVersion: '',
      progressPercent: 0,
      lastCheckedAt: now(),
      error: '',
    });
  }

  const events: UpdateEvents = {
    checking: () => change({ status: 'checking', error: '' }),
    notAvailable: nothingNew,
    available({ version, releaseNotes, releaseDate }) {
      // The version is compared here as well as in downloaded: with 2.5.7 running, an offer of
      // 2.5.6 ends as 'not-available'.
      if (!isNewerVersion(version, currentVersion)) return nothingNew();
      change({
        status: 'available',
        availableVersion: version,
        releaseNotes,
        releaseDate,
        lastCheckedAt: now(),
        error: '',
      });
    },
    progress({ percent, transferred, total, bytesPerSecond }) {
      // The download of the earlier run is gone: fetching it again may take long.
      isDue = false;
      // 41.6 percent becomes 42, 100.6 rounds to 101 and is held at 100, and a negative number
      // becomes 0.
      change({
        status: 'downloading',
        progressPercent: Math.min(100, Math.round(atLeastZero(percent))),
        transferred: atLeastZero(transferred),
        total: atLeastZero(total),
        bytesPerSecond: atLeastZero(bytesPerSecond),
      });
    },
    downloaded(version) {
      if (!isNewerVersion(version, currentVersion)) return nothingNew();
      const unsaved = trySaving('ready', version);
      if (unsaved) return fail(unsaved, '');

      change({
        status: 'downloaded',
        availableVersion: version,
        progressPercent: 100,
        installOnNextLaunch: true,
      });
      // Only a download left from an earlier run installs by itself; a fresh one waits for the
      // user or the next launch.
      if (!isDue || isStopped) return;
      clearTimeout(installTimer);
      installTimer = setTimeout(() => {
        if (!isStopped) quitAndInstall();
      }, INSTALL_DELAY_MS);
    },
    failed: (error) => fail(error, 'Không kiểm tra được bản cập nhật mới'),
  };

  /** None in a development build, and while the package can't be loaded. */
  async function findInstaller(): Promise<UpdatePackage | undefined> {
    if (installer || !isPackaged) return installer;
    const { cacheDir } = options;
    await cleanupInstalledUpdate({ cacheDir, currentVersion, receipt: store.load() }).catch(
      () => {}, // It is tried again at the next start.
    );
    try {
      installer = await loadPackage(state.feedUrl, events);
    } catch (error) {
      console.error('[Quorvela Desktop] Không nạp được gói cập nhật:', error);
    }
    return installer;
  }

  async function runCheck(): Promise<void> {
    change({ status: 'checking', lastCheckedAt: now(), error: '' });
    const found = await findInstaller();
    if (!found) {
      isDue = false;
      return change({ status: 'not-available' });
    }

    const unreachable = 'Không thể kết nối máy chủ cập nhật';
    // The limit covers the feed's answer, not the download after it. A feed that answers too late
    // still reaches events, but fail has cleared isDue, so its download no longer installs by
    // itself in this run.
    await withTimeLimit(found.check(), FEED_PATIENCE_MS, unreachable).catch((error: unknown) =>
      fail(error, unreachable),
    );
  }

  async function checkForUpdates(): Promise<UpdaterSnapshot> {
    // A finished download is left alone: another check would set the status back to 'checking',
    // and quitAndInstall accepts 'downloaded' only.
    const isSettled = isInstalling || (state.status === 'downloaded' && !isDue);
    if (!check && !isSettled) {
      check = runCheck().finally(() => {
        check = undefined;
      });
    }
    await check;
    return snapshot();
  }

  function quitAndInstall(): InstallResult {
    const refuse = (error: string): InstallResult => ({
      success: false,
      error,
      updater: snapshot(),
    });
    if (isInstalling) return { success: true, restarting: true, updater: snapshot() };
    // Asked before the download is looked at. Status and receipt stay as they are, so the same
    // download can be installed after the live, by another call or at the next launch.
    if (isLiveActive()) {
      const error =
        'Đang trong phiên phát LIVE trực tiếp. Vui lòng dừng phiên LIVE trước khi khởi động lại ứng dụng để cập nhật.';
      isDue = false;
      change({ error });
      return { ...refuse(error), blockedByLive: true };
    }
    const version = state.availableVersion;
    // availableVersion alone proves no download: after a start with a 'ready' receipt for 2.6.0 it
    // is filled while the status is still 'idle'.
    if (!installer || state.status !== 'downloaded' || !isNewerVersion(version, currentVersion)) {
      return refuse('Chưa có bản cập nhật đã tải xong để cài đặt.');
    }
    const unsaved = trySaving('installing', version);
    if (unsaved) {
      fail(unsaved, '');
      return refuse(state.error);
    }

    isInstalling = true;
    change({ status: 'installing', error: '' });
    setImmediate(install, installer, version); // The caller gets its answer first.
    return { success: true, restarting: true, updater: snapshot() };
  }

  function install(found: UpdatePackage, version: string): void {
    // The desk stopped between the answer and this call. Without 'ready' put back, the next launch
    // would report an install that never began as unfinished.
    if (isStopped) {
      isInstalling = false;
      trySaving('ready', version);
      return;
    }
    try {
      found.install();
    } catch (error) {
      fail(error, 'Không cài được bản cập nhật mới');
    }
  }

  const checkInBackground = () => void checkForUpdates();
  // unref keeps these timers from holding the process open. In a development build both values are
  // false and nothing is scheduled.
  const firstCheck = isPackaged && setTimeout(checkInBackground, FIRST_CHECK_MS).unref();
  const laterChecks = isPackaged && setInterval(checkInBackground, SIX_HOURS_MS).unref();

  return {
    snapshot,
    checkForUpdates,
    quitAndInstall,
    dismissNotice() {
      if (state.installationSucceeded) {
        // Saved first and without trySaving: when the write fails, the error reaches the caller
        // and the notice stays.
        store.save({ phase: 'acknowledged', version: currentVersion });
        change({ installationSucceeded: false, installedVersion: '' });
      }
      return snapshot();
    },
    stopSchedule() {
      isStopped = true;
      if (firstCheck) clearTimeout(firstCheck);
      if (laterChecks) clearInterval(laterChecks);
      clearTimeout(installTimer);
    },
  };
}

const atLeastZero = (value: number) => Math.max(0, finiteOr(value, 0));
