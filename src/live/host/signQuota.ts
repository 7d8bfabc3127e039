import type { IpSignQuotaSnapshot } from '../connector.ts';

export interface IpSignQuotaOptions {
  readonly signingBase?: string;
  readonly fetchImpl?: typeof fetch;
  readonly now?: () => number;
  /** Called when a reading begins and when it ends. */
  readonly onChange?: (snapshot: IpSignQuotaSnapshot) => void;
  readonly cacheMs?: number;
  readonly timeoutMs?: number;
  readonly cooldownMs?: number;
}

/** How much anonymous signing this machine's address has left. Never signs to find out. */
export interface IpSignQuota {
  snapshot(): IpSignQuotaSnapshot;
  /** Never fails: a failure is in the snapshot. */
  refresh(options?: { readonly force?: boolean }): Promise<IpSignQuotaSnapshot>;
  /** A connection has just spent some. */
  invalidate(): void;
}
