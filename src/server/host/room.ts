import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Account } from '../../account/account.ts';
import type { LiveConnectorSnapshot } from '../../live/connector.ts';
import type { LiveEvent, SimulatedEvent } from '../../live/event.ts';

/** One request on its way through a room. */
export interface Exchange {
  readonly request: IncomingMessage;
  readonly response: ServerResponse;
  /** Decoded, without doubled slashes or steps up. The guards, the routes and whoever passes it on judge this one. */
  readonly path: string;
  /** The query as it came, with its "?". */
  readonly search: string;
  /** Who was signed in when the request came. */
  readonly account: Account | null;
  /**
   * Whether a window of the desk asks. Without, it is a browser source or any web page,
   * and must not act with the account's rights.
   */
  readonly fromDesk: boolean;
  /** The JSON body, an empty record when there is none. Refuses one that is no JSON or over the limit (4 KiB unless named). */
  readJson(maxBytes?: number): Promise<unknown>;
  /** The body's bytes. Refuses with 413 when they are over the limit (25 MiB unless named). */
  readBytes(maxBytes?: number): Promise<Buffer>;
  /** Whoever is signed in, or a refusal with 401 "Chưa đăng nhập". */
  requireAccount(): Account;
  /** After every wait: refuses with 409 when another account has signed in meanwhile. */
  requireSameAccount(): void;
}

/** A JSON answer. */
export interface Reply {
  readonly status: number;
  readonly body: unknown;
  readonly headers?: Readonly<Record<string, string>>;
}

export interface Route {
  /** Without methods: every one. */
  readonly methods?: readonly string[];
  /** The exact path, or a test of it. */
  readonly path: string | RegExp;
  /** The line in which its requests wait: those of one line are handled one at a time. Without, they wait for nobody. */
  readonly queue?: string | undefined;
  /** Another line, whose requests from before may end first: for a few seconds at most. */
  readonly after?: string | undefined;
  /** What browser sources and framed pages may read of it, who have no launch cookie: all, or the paths that match. */
  readonly open?: boolean | RegExp | undefined;
  /** It is about the signed-in account's own things: framed pages name the account that they show. */
  readonly ofAccount?: boolean | undefined;
  /** Answers with a reply; "sent" when it wrote the response itself; "next" to let the request go on. */
  handle(exchange: Exchange): Promise<Reply | 'sent' | 'next'> | Reply | 'sent' | 'next';
}

/** What a room hands to the controller. */
export interface Room {
  readonly routes: readonly Route[];
  /**
   * Called on every change of the signed-in account, sign-out (null) and the first look after the
   * start included, before any later request is served: keep it short. When it fails, the room gets
   * neither requests nor live events until a later try has succeeded.
   */
  accountChanged?(account: Account | null): Promise<void> | void;
  /** One event of the signed-in account's room. Nobody waits for it. */
  liveEvent?(event: LiveEvent | SimulatedEvent, account: Account): Promise<void> | void;
  /** Whether the signed-in account's room is being received. */
  liveStateChanged?(snapshot: LiveConnectorSnapshot, account: Account): void;
  /** Ends timers, children and connections. The quit waits for it. */
  stop?(): Promise<void> | void;
}

export function ok(fields: Readonly<Record<string, unknown>> = {}): Reply {
  return { status: 200, body: { success: true, ...fields } };
}
