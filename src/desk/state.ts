import type { Fields } from '../lib/read.ts';
import type { LiveConnectorSnapshot } from '../live/connector.ts';
import type { Onboarding, PublicPreferences } from '../settings/preferences.ts';
import type { UpdaterSnapshot } from '../updates/updater.ts';

/** The service's channel record, with this machine's capture laid over it. Further fields pass through. */
export interface ChannelConnection {
  readonly tiktok_username?: string;
  readonly enabled?: boolean;
  readonly status?: string;
  readonly last_error?: string;
  readonly connector_source?: 'app_direct' | 'app_direct_with_vps_backup' | 'vps_fallback';
  readonly [other: string]: unknown;
}

export type ControlLink =
  'admin' | 'overlay' | 'donate' | 'comments' | 'tiktok' | 'huqua' | 'timegame' | 'eventTest';

/** What the state tells whether somebody is signed in or not. */
export interface AlwaysThere {
  readonly version: string;
  readonly preferences: PublicPreferences;
  readonly onboarding: Onboarding;
  readonly updater: UpdaterSnapshot;
  readonly localWorlds: Fields;
  readonly localTts: Fields;
}

export interface SignedInState extends AlwaysThere {
  readonly loggedIn: true;
  readonly username: string;
  readonly tenantSlug: string;
  readonly tenantScope: string;
  readonly warning: string;
  readonly error: string;
  readonly connection: ChannelConnection | null;
  readonly links: Readonly<Record<ControlLink, string>>;
  readonly liveConnector: LiveConnectorSnapshot;
}

/** Signed out, or in the short form while an account was changing. */
export interface SignedOutState extends Partial<AlwaysThere> {
  readonly loggedIn: false;
  readonly error?: string;
  /** A live may go on without its account. */
  readonly liveConnector?: LiveConnectorSnapshot;
}

/** The answer of GET /local/state, which the interface mirrors. */
export type LocalStateSnapshot = SignedInState | SignedOutState;
