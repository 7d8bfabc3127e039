import type { LoginEntries } from '../../../shell/shell.ts';
import { BUILD } from '../../buildSettings.ts';

export interface StartupManager {
  get(): boolean;
  /** Fails with a sentence for the user when the system refuses. */
  set(enabled: boolean): void;
  /**
   * Renews an entry that is on. After an update it turns the entry on in any case, since the old
   * version's uninstaller may have removed it.
   */
  repairAfterUpdate(wasUpdated: boolean): boolean;
}

export interface StartupManagerOptions {
  readonly loginEntries: LoginEntries | null;
  readonly executable?: string;
}

/** The start-with-Windows entry of the installed build. */
export function createStartupManager({
  loginEntries,
  executable = process.execPath,
}: StartupManagerOptions): StartupManager {
  /** In the system's list of startup apps. */
  const name = BUILD.appName;

  function get(): boolean {
    // In quotes: the folder of a user's profile may have blanks in its name.
    const state = loginEntries?.read(`"${executable}"`);
    if (!state?.entries) return state?.startsAtLogin ?? false;

    // The arguments don't count: the system may report "--hidden" apart from the path.
    const path = normalizePath(executable);
    return state.entries.some(
      (entry) =>
        entry.name === name &&
        entry.scope === 'user' &&
        entry.enabled &&
        normalizePath(entry.path) === path,
    );
  }

  function set(enabled: boolean): void {
    if (!loginEntries) throw new Error('Chỉ bộ cài Quorvela hỗ trợ khởi động cùng Windows.');
    loginEntries.write({ name, executable, args: ['--hidden'], enabled });
    if (get() !== enabled) {
      throw new Error('Windows chưa áp dụng tuỳ chọn khởi động cùng máy.');
    }
  }

  return {
    get,
    set,
    repairAfterUpdate(wasUpdated) {
      if (!loginEntries) return false;
      if (wasUpdated || get()) set(true);
      return get();
    },
  };
}

function normalizePath(path: string): string {
  return path.replace(/^"|"$/g, '').replaceAll('/', '\\').toLowerCase();
}
