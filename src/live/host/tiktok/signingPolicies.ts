/*
 * Decides from past failures whether the next signing goes out anonymously or with a key, and how
 * long it has to wait. Both policies turn an error into a cooldown through classifySigningFailure
 * and store the end of a key's cooldown in a map of their own. In the first policy, select weighs
 * the cooldowns, while reserve separately counts anonymous starts; the caller reports back through
 * reject and success. Nothing runs on a timer: a block ends when the clock passes its time.
 */
import { classifySigningFailure, type SigningFailure } from '../../signingFailure.ts';

/** Anonymously, on the quota of this machine's address, or with a key. */
export type SigningMode = 'ip' | 'key';

export interface SigningSnapshot {
  readonly signingPolicy: 'ip_first_v1' | 'legacy';
  readonly signingKeyState: 'absent' | 'available' | 'rejected' | 'rate_limited' | 'unknown';
}

interface Block {
  readonly until: number;
  readonly state: 'available' | 'rejected' | 'rate_limited';
}

interface Clock {
  readonly now?: () => number;
}

const MOST_KEYS = 8;
const SIGNINGS_A_MINUTE = 5;
const MINUTE = 60_000;

/** Remembers the latest few keys. */
function createKeyBlocks() {
  const blocks = new Map<string, Block>();
  return {
    get: (key: string) => blocks.get(key),
    set(key: string, block: Block) {
      blocks.set(key, block);
      // Up to eight keys this slice is empty; a ninth makes it hold the first. Setting a known key
      // again keeps its place in the map, so age counts from when it was first added.
      for (const oldest of [...blocks.keys()].slice(0, -MOST_KEYS)) blocks.delete(oldest);
    },
  };
}

/** Signs anonymously while that works, and keeps a key for the time when it doesn't. */
export function createIpFirstSigningPolicy({ now = Date.now }: Clock = {}) {
  const blocks = createKeyBlocks();
  let ipUntil = 0;
  let reserved: readonly number[] = [];

  return {
    select(key: string): { readonly mode: SigningMode; readonly waitMs: number } {
      const keyUntil = blocks.get(key)?.until ?? 0;
      if (ipUntil <= now()) return { mode: 'ip', waitMs: 0 };
      if (key && keyUntil <= now()) return { mode: 'key', waitMs: 0 };
      // With the address free in 5 minutes and the key in 2, the wait is 2 minutes, though the
      // mode still reads 'ip'.
      const until = key ? Math.min(ipUntil, keyUntil) : ipUntil;
      return { mode: 'ip', waitMs: Math.max(1, until - now()) };
    },
    /** Counts a signing that may start now (0), or tells how long it has to wait. */
    reserve(mode: SigningMode): number {
      if (mode === 'key') return 0;
      // A sliding minute, not a calendar one: a start stops counting exactly 60 seconds after it
      // was made. A refused call isn't recorded, so asking again doesn't lengthen the wait.
      reserved = reserved.filter((time) => now() - time < MINUTE);
      const [oldest = 0] = reserved;
      if (reserved.length >= SIGNINGS_A_MINUTE) return Math.max(1, oldest + MINUTE - now());
      reserved = [...reserved, now()];
      return 0;
    },
    reject(mode: SigningMode, key: string, error: unknown): SigningFailure | undefined {
      const failure = classifySigningFailure(error);
      if (!failure) return;

      const until = now() + failure.cooldownMs;
      const state = failure.reason === 'key_rejected' ? 'rejected' : 'rate_limited';
      // A later, shorter cooldown can't cut short the address's block, whereas a key's block is
      // replaced by the latest one.
      if (mode === 'ip') ipUntil = Math.max(ipUntil, until);
      else if (key) blocks.set(key, { until, state });
      return failure;
    },
    success(mode: SigningMode, key: string): void {
      if (mode === 'key' && key) blocks.set(key, { until: 0, state: 'available' });
    },
    snapshot(key: string): SigningSnapshot {
      const block = blocks.get(key);
      // A success is stored with until 0, so it has to be recognised by its state. A refusal
      // counts while its cooldown lasts; after that the key is 'unknown' until it is tried again.
      const known = block && (block.state === 'available' || block.until > now());
      const signingKeyState = !key ? 'absent' : known ? block.state : 'unknown';
      return { signingPolicy: 'ip_first_v1', signingKeyState };
    },
  };
}

/** Signs with the key, and anonymously while the signer refuses it. */
export function createIpSigningFallback({ now = Date.now }: Clock = {}) {
  const blocks = createKeyBlocks();
  return {
    shouldUseIp: (key: string) => !key || (blocks.get(key)?.until ?? 0) > now(),
    rejectKey(key: string, error: unknown): SigningFailure | undefined {
      const failure = classifySigningFailure(error);
      // The state is the same for every reason, because this policy reads back nothing but until.
      if (failure) blocks.set(key, { until: now() + failure.cooldownMs, state: 'rejected' });
      return failure;
    },
  };
}
