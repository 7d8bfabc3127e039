import { type LiveMode, type SessionStore, tenantScopeKey } from '../../../account/session.ts';
import type { ConnectorState } from './connectorState.ts';

/** How the streamer of one account wants the room captured. */
interface Choice {
  readonly mode: LiveMode;
  /** The streamer chose the mode in the desk. */
  readonly manual: boolean;
  readonly username: string;
}

export interface AccountChoice {
  /** Takes up what the state's account has chosen before. */
  restore(): void;
  /** Remembers the state's mode and user name, also for the next start of the desk if the account is signed in. */
  save(change?: { readonly manual?: boolean }): void;
}

const READY: Readonly<Record<LiveMode, string>> = {
  app_direct: 'Chế độ Kết nối bằng máy này (mặc định) đã sẵn sàng — không tự kết nối VPS.',
  vps: 'Chế độ VPS dự phòng: ưu tiên kết nối bằng máy này, chỉ chuyển sang VPS khi gặp lỗi.',
};

export function createAccountChoice(
  state: ConnectorState,
  store: Pick<SessionStore, 'write'>,
): AccountChoice {
  const choices = new Map<string, Choice>();

  function known(): Choice | undefined {
    const session = state.account?.session;
    if (!session) return;
    const { liveMode, liveModeManual: manual, tiktokUsername: username } = session;
    // A relay that the web switched on doesn't outlive the run: the desk opens on this machine again.
    const mode = manual ? liveMode : 'app_direct';
    return choices.get(tenantScopeKey(session)) ?? { mode, manual, username };
  }

  return {
    restore() {
      const choice = known();
      if (!choice) return;
      state.mode = choice.mode;
      state.username = choice.username;
      state.message = READY[choice.mode];
    },

    save(change) {
      const { account, mode, username } = state;
      if (!account) return;
      const manual = change?.manual ?? known()?.manual ?? false;
      choices.set(tenantScopeKey(account.session), { mode, manual, username });
      if (!account.isCurrent()) return;

      const { session } = account;
      const chosen = { liveMode: mode, liveModeManual: manual, tiktokUsername: username };
      const isNew =
        chosen.liveMode !== session.liveMode ||
        chosen.liveModeManual !== session.liveModeManual ||
        chosen.tiktokUsername !== session.tiktokUsername;
      if (isNew) store.write({ ...session, ...chosen });
    },
  };
}
