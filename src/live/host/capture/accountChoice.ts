import type { LiveMode, SessionRecord, SessionStore } from '../../../account/session.ts';
import { type ConnectorState, cancelWait, clearActivity, endCapture } from './connectorState.ts';

/** How the streamer of one account wants the room captured. */
interface Choice {
  readonly mode: LiveMode;
  readonly username: string;
}

export interface AccountChoice {
  /** When another account has signed in: ends the capture of the last one and takes up what this one chose. */
  follow(): void;
  /** Remembers the state's mode and user name. "manual" says whether the streamer chose the mode in the desk. */
  save(change?: { readonly manual?: boolean; readonly forgetUsername?: boolean }): void;
}

const READY: Readonly<Record<LiveMode, string>> = {
  app_direct: 'Chế độ Kết nối bằng máy này (mặc định) đã sẵn sàng — không tự kết nối VPS.',
  vps: 'Chế độ VPS dự phòng: ưu tiên kết nối bằng máy này, chỉ chuyển sang VPS khi gặp lỗi.',
};

export function createAccountChoice(state: ConnectorState, store: SessionStore): AccountChoice {
  const choices = new Map<string, Choice>();

  return {
    follow() {
      const session = store.read();
      const slug = session?.tenantSlug.toLowerCase();
      if (!session || !slug || slug === state.tenantSlug) return;

      const choice = choices.get(slug) ?? choiceOf(session);
      if (state.tenantSlug) {
        void endCapture(state);
        cancelWait(state);
        clearActivity(state);
        state.pendingStart = null;
        state.username = '';
        state.lastFlushAt = '';
      }
      if (state.tenantSlug || choice.mode !== state.mode) state.message = READY[choice.mode];
      state.tenantSlug = slug;
      state.mode = choice.mode;
      state.username ||= choice.username;
      state.vpsFallbackActive = false;
      state.sourceActive = 'none';
    },

    save({ manual, forgetUsername = false } = {}) {
      const session = store.read();
      const slug = session?.tenantSlug.toLowerCase() || state.tenantSlug;
      if (!slug) return;
      choices.set(slug, { mode: state.mode, username: state.username });
      if (!session) return;

      const chosen = {
        liveMode: state.mode,
        liveModeManual: manual ?? session.liveModeManual,
        tiktokUsername: state.username || (forgetUsername ? '' : session.tiktokUsername),
      };
      const isNew =
        chosen.liveMode !== session.liveMode ||
        chosen.liveModeManual !== session.liveModeManual ||
        chosen.tiktokUsername !== session.tiktokUsername;
      if (isNew) store.write({ ...session, ...chosen });
    },
  };
}

/** A relay that the web switched on doesn't outlive the run: the desk opens on this machine again. */
function choiceOf({ liveMode, liveModeManual, tiktokUsername }: SessionRecord): Choice {
  return { mode: liveModeManual ? liveMode : 'app_direct', username: tiktokUsername };
}
