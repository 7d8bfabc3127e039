import type { Fields } from '../lib/read.ts';
import type { SessionRecord } from './session.ts';

export interface ServiceCall {
  /** Below the account's own address: "/api/config" for "/{slug}/api/config". */
  readonly path: string;
  readonly method?: 'GET' | 'POST';
  /** Sent as JSON. */
  readonly body?: unknown;
  readonly timeoutMs: number;
  readonly signal?: AbortSignal;
}

export interface ServiceReply {
  readonly status: number;
  readonly ok: boolean;
  /** The JSON record of the answer; empty when it held none. */
  readonly body: Fields;
}

/**
 * The web service, as the account that is signed in. Redirects are refused.
 * Every HTTP answer is a reply, a 401 included; only a lost connection, a time-out or a session
 * without an acceptable address rejects.
 */
export interface ServiceClient {
  call(session: SessionRecord, call: ServiceCall): Promise<ServiceReply>;
}

/** What the service said to a command: its reply, or why not. */
export type ServiceResult =
  | { readonly success: true; readonly reply: Fields }
  | {
      readonly success: false;
      /** For the user, as it stands. */
      readonly error: string;
      /** The HTTP status; missing when nothing was asked. 401: the session has ended. */
      readonly status?: number;
    };

export interface Credentials {
  readonly username: string;
  readonly password: string;
  readonly deviceId: string;
  /** The user agreed that the sign-in may replace an open web session. */
  readonly allowWebLogin?: boolean;
}

export type TiktokAction =
  'status' | 'connect' | 'start-live' | 'disconnect' | 'test-event' | 'event-test';

export interface ConnectorAddress {
  readonly baseUrl: string;
  readonly slug: string;
  /** Empty before a pairing code was claimed. */
  readonly connectorSession: string;
}

/**
 * The service's commands around the account and its TikTok room. Like `call`, those that give a
 * `ServiceResult` reject on a lost connection or a time-out.
 */
export interface AccountService extends ServiceClient {
  /** The new session, not stored yet. Refuses with 401, whatever the reason; see `requiresWebLoginConfirmation`. */
  loginAccount(baseUrl: string, credentials: Credentials): Promise<SessionRecord>;
  /** Never fails: the local sign-out goes on whatever the service says. */
  logoutAccount(session: SessionRecord | null): Promise<void>;
  tiktokCall(session: SessionRecord, action: TiktokAction, body?: unknown): Promise<ServiceResult>;
  /** The pairing of this machine as the room's connector. */
  localConnectorAdminCall(
    session: SessionRecord,
    action: 'status' | 'pair' | 'revoke',
    body?: unknown,
  ): Promise<ServiceResult>;
  /** The connector's own calls, without the account's credentials. */
  localConnectorSessionCall(
    address: ConnectorAddress,
    action: 'claim' | 'ingest' | 'release',
    body?: unknown,
  ): Promise<ServiceResult>;
  /** The link of an overlay page with its key. Rejects with a sentence for the user. */
  readOverlayUrl(session: SessionRecord, target?: string): Promise<string>;
}
