import type { IncomingMessage, ServerResponse } from 'node:http';
import type { SessionRecord } from '../../account/session.ts';

/** One request on its way through a room. */
export interface Exchange {
  readonly request: IncomingMessage;
  readonly response: ServerResponse;
  readonly url: URL;
  /** Who was signed in when the request came. */
  readonly session: SessionRecord | null;
  /** The JSON body. Refuses one that is no JSON or over the limit (4 KiB unless named). */
  readJson(maxBytes?: number): Promise<unknown>;
  /** The body's bytes (25 MiB unless named). */
  readBytes(maxBytes?: number): Promise<Buffer>;
  /** The session, or a refusal with 401 "Chưa đăng nhập". */
  requireSession(): SessionRecord;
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
  /** Answers with a reply; "sent" when it wrote the response itself; "next" to let the request go on. */
  handle(exchange: Exchange): Promise<Reply | 'sent' | 'next'> | Reply | 'sent' | 'next';
}

/** What a room hands to the controller. */
export interface Room {
  readonly routes: readonly Route[];
  /** Called on every change of the signed-in account, sign-out (null) included, before any later request is served. */
  accountChanged?(session: SessionRecord | null): Promise<void> | void;
  /** Ends timers, children and connections. The quit waits for it. */
  stop?(): Promise<void> | void;
}

export function ok(fields: Readonly<Record<string, unknown>> = {}): Reply {
  return { status: 200, body: { success: true, ...fields } };
}
