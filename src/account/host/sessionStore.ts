import { readFileSync, statSync } from 'node:fs';
import { basename, dirname } from 'node:path';
import {
  removeFile,
  removeUnfinishedWrites,
  writeFileAtomicSync,
} from '../../lib/host/atomicFile.ts';
import { fieldsOf, parseJson } from '../../lib/read.ts';
import type { ProtectedStorage } from '../../shell/shell.ts';
import { readSession, type SessionRecord, type SessionStore } from '../session.ts';

export const VOLATILE_SESSION_WARNING =
  'Windows chưa sẵn sàng lưu phiên đăng nhập an toàn. Phiên này chỉ được giữ đến khi đóng ứng dụng.';

/** Every request and every live event reads the session several times. */
const LOOK_EVERY_MS = 1_000;

/**
 * The signed-in session, encrypted in a file. A session that can't be stored lives until the desk closes.
 * A decrypted copy serves; whether somebody else has changed the file is looked at once a second.
 */
export function createFileSession(file: string, storage: ProtectedStorage): SessionStore {
  let copy: { readonly version: string; readonly stored: unknown } | undefined;
  let lookedAt = Number.NEGATIVE_INFINITY;
  let volatileSession: SessionRecord | undefined;
  let cleared = false;
  /** The file still holds an account that must not come back. */
  let outdated = false;

  function readFile(): unknown {
    if (performance.now() - lookedAt < LOOK_EVERY_MS) return copy?.stored;

    lookedAt = performance.now();
    const version = versionOf(file);
    if (copy?.version !== version) {
      const text = version && attempt(() => storage.decrypt(readFileSync(file)));
      copy = text ? { version, stored: parseJson(text) } : undefined;
    }
    return copy?.stored;
  }

  function forgetFile(): void {
    outdated = !removeFile(file);
    copy = undefined;
    // A write that was cut off has left a whole session, too.
    removeUnfinishedWrites(dirname(file), basename(file));
  }

  return {
    read() {
      if (outdated) forgetFile();
      return cleared ? null : readSession(volatileSession ?? readFile());
    },

    write(record) {
      const warning = record.warning.replaceAll(VOLATILE_SESSION_WARNING, '').trim();
      const session = { ...record, warning };
      const isSignedIn = !cleared && fieldsOf(readFile()).token === session.token;
      cleared = false;
      try {
        writeFileAtomicSync(file, storage.encrypt(JSON.stringify(session)));
        // A virus scanner may hold the new file just now: nobody is signed out for that.
        copy = { version: versionOf(file), stored: session };
        volatileSession = undefined;
        outdated = false;
      } catch {
        if (isSignedIn) {
          // The file keeps the sign-in. Only what was chosen since then is lost with this run.
          volatileSession = session;
          return;
        }
        const warnings = [warning, VOLATILE_SESSION_WARNING].filter(Boolean);
        volatileSession = { ...session, warning: warnings.join(' ') };
        forgetFile();
      }
    },

    clear() {
      cleared = true;
      volatileSession = undefined;
      forgetFile();
    },

    stop() {
      if (outdated) forgetFile();
    },
  };
}

/** Changes with every write of the file; empty when there is none. */
function versionOf(file: string): string {
  const stats = attempt(() => statSync(file, { throwIfNoEntry: false }));
  return stats ? `${stats.ino} ${stats.mtimeMs} ${stats.size}` : '';
}

function attempt<T>(action: () => T): T | undefined {
  try {
    return action();
  } catch {
    return undefined;
  }
}
