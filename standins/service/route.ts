import type { Fields } from '../../src/lib/read.ts';
import type { StandinAccount, StandinStore } from './accounts.ts';

/** One request to the stand-in, read to its end. */
export interface StandinCall {
  readonly method: string;
  readonly url: URL;
  /** The named parts of the route's path. */
  readonly params: Readonly<Record<string, string | undefined>>;
  readonly headers: Headers;
  readonly bytes: Buffer;
  /** The JSON record of the body; empty when it holds none. */
  readonly body: Fields;
  readonly store: StandinStore;
}

/** A record becomes a JSON answer with status 200. A refusal is thrown as `Refusal`. */
export type StandinAnswer = Fields | Response;

interface RouteHead {
  /** Method and path, as in "POST /api/desktop/login" or "GET /r2/:name". "ANY" stands for every method. */
  readonly route: `${'GET' | 'POST' | 'PUT' | 'DELETE' | 'ANY'} /${string}`;
}

/** A route without an account, such as a sign-in or a page. */
export interface OpenRoute extends RouteHead {
  readonly auth: 'none';
  handle(call: StandinCall): StandinAnswer | Promise<StandinAnswer>;
}

/**
 * A route of one channel: its path begins "/:slug/".
 * "device" asks for the channel's bearer and its device id, "bearer" for the first alone, and "channel"
 * for nothing: the route looks at the credentials itself.
 */
export interface ChannelRoute extends RouteHead {
  readonly auth: 'device' | 'bearer' | 'channel';
  handle(call: StandinCall, account: StandinAccount): StandinAnswer | Promise<StandinAnswer>;
}

export type StandinRoute = OpenRoute | ChannelRoute;

/** Each file in `routes/` exports its own list under this name; the stand-in finds it by itself. */
export interface RouteFile {
  readonly routes: readonly StandinRoute[];
}
