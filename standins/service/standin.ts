import type { Fields } from '../../src/lib/read.ts';
import type { StandinAccount, StandinStore } from './accounts.ts';
import type { Troubles } from './trouble.ts';

export interface RecordedRequest {
  readonly method: string;
  readonly path: string;
  readonly query: string;
  readonly headers: Readonly<Record<string, string>>;
  /** The JSON record of the body; empty when it held none. */
  readonly body: Fields;
  readonly bytes: number;
}

/** The running stand-in, as a test holds it. The routes under `/control/` give programs the same. */
export interface ServiceStandin {
  readonly url: string;
  /** Every request since the start or the last `forget`, oldest first. */
  readonly requests: readonly RecordedRequest[];
  readonly sessions: StandinStore['sessions'];
  forget(): void;
  account(slug: string): StandinAccount;
  readonly trouble: Troubles['make'];
  readonly calm: Troubles['calm'];
  stop(): Promise<void>;
}
