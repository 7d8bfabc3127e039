import { BUILD } from '../../desk/buildSettings.ts';
import type { ChannelConnection, ControlLink } from '../../desk/state.ts';
import type { LiveConnectorSnapshot } from '../../live/connector.ts';
import { cleanUsername } from '../../live/username.ts';
import {
  DEFAULT_PREFERENCES,
  NEW_ONBOARDING,
  type Onboarding,
  type PublicPreferences,
} from '../../settings/preferences.ts';
import type { UpdaterSnapshot } from '../../updates/updater.ts';
import { createSlice } from './store.ts';

/** What the host tells about itself and the account, as it was last read. */
export interface DeskState {
  /** The host has not answered yet. */
  readonly loading: boolean;
  /** The host's last answer is overdue. */
  readonly unreachable: boolean;
  /** The host refuses this window: only opening the app anew helps. */
  readonly locked: boolean;
  readonly version: string;
  readonly preferences: PublicPreferences;
  readonly onboarding: Onboarding;
  readonly updater: UpdaterSnapshot | null;

  readonly loggedIn: boolean;
  readonly username: string;
  readonly tenantSlug: string;
  /** Names the account in requests, so that the host can refuse those of an earlier one. */
  readonly tenantScope: string;
  readonly connection: ChannelConnection | null;
  /** Empty until the host has read them. */
  readonly links: Readonly<Record<ControlLink, string>>;
  readonly liveConnector: LiveConnectorSnapshot | null;
}

const NOBODY = {
  loggedIn: false,
  username: '',
  tenantSlug: '',
  tenantScope: '',
  connection: null,
  links: {
    admin: '',
    overlay: '',
    donate: '',
    comments: '',
    tiktok: '',
    huqua: '',
    timegame: '',
    eventTest: '',
  },
  liveConnector: null,
};

export const desk = createSlice<DeskState>(
  {
    loading: true,
    unreachable: false,
    locked: false,
    version: BUILD.version,
    preferences: { ...DEFAULT_PREFERENCES, autoLaunch: false },
    onboarding: { ...NEW_ONBOARDING, autoShow: false },
    updater: null,
    ...NOBODY,
  },
  (state) => ({ ...state, ...NOBODY }),
);

/** Takes an updater's state, unless a newer one is known already. */
export function takeUpdater(updater: UpdaterSnapshot | undefined): void {
  const known = desk.get().updater;
  if (updater && updater.revision >= (known?.revision ?? 0)) desk.set({ updater });
}

/** The account's part of the service's paths: "/lan", or nothing while nobody is signed in. */
export function tenantPathPrefix(): string {
  const { tenantSlug } = desk.get();
  return tenantSlug && `/${tenantSlug}`;
}

/** The TikTok account that the desk captures, without "@". */
export function savedChannel(): string {
  const { connection, liveConnector } = desk.get();
  return cleanUsername(connection?.tiktok_username || liveConnector?.tiktokUsername || '');
}

/** The name that is captured, while TikTok knows nobody of it. */
export function unknownUser(): string {
  const { liveConnector } = desk.get();
  return liveConnector?.userUnknown ? liveConnector.username : '';
}
