/*
 * Settles for each attempt to enter a room whether it signs with a key or without one, and turns a
 * failed signing into a text and a wait for the room. An attempt keeps the key and the mode it
 * began with, while the policy behind it carries what was learned on to the next attempt. The
 * caller begins an attempt, asks admit right before signing, and then reports how it went.
 */
import { createEulerClient, SignConfig, type SigningClient } from './roomConnection.ts';
import {
  createIpFirstSigningPolicy,
  createIpSigningFallback,
  type SigningMode,
  type SigningSnapshot,
} from './signingPolicies.ts';

/** What the room does in place of its ordinary recovery. */
export interface SigningRetry {
  readonly status: 'connecting' | 'error';
  readonly text: string;
  readonly waitMs: number;
}

/** How one attempt to enter a room is signed. */
export interface SigningAttempt {
  /** Without one the attempt signs as the library's own settings say. */
  readonly client?: SigningClient;
  /** Asked right before the attempt signs: what to do first, if anything. */
  admit(): SigningRetry | undefined;
  succeeded(): void;
  failed(error: unknown): SigningRetry | undefined;
}

/** Chooses between a signing key and anonymous signing for every attempt. */
export interface RoomSigning {
  begin(): SigningAttempt;
  status(): SigningSnapshot;
  noteKeyRejection(): void;
}

/**
 * Leaves everything to the library: no client, no wait, no retry. The key-first signing also takes
 * its status and its deaf noteKeyRejection from here.
 */
export const LIBRARY_SIGNING: RoomSigning = {
  begin: () => ({
    admit: () => undefined,
    succeeded: () => undefined,
    failed: () => undefined,
  }),
  status: () => ({ signingPolicy: 'legacy', signingKeyState: 'unknown' }),
  noteKeyRejection: () => undefined,
};

const KEY_HEADERS = /^(?:authorization|x-api-key|api-key|x-euler-api-key)$/i;

/** A signing client that carries this key or none, and nothing else that the library's settings would send along. */
export function createIsolatedSigningClient(apiKey: string): SigningClient {
  // These settings are shared by the whole process. They are changed and restored without an await
  // in between, so no other code runs while they are bent.
  const before = { ...SignConfig };
  const headers = Object.entries(before.baseOptions?.headers ?? {});
  try {
    delete SignConfig.cachedInstance;
    SignConfig.apiKey = apiKey;
    SignConfig.baseOptions = {
      ...before.baseOptions,
      headers: Object.fromEntries(headers.filter(([name]) => !KEY_HEADERS.test(name))),
    };
    return createEulerClient();
  } finally {
    delete SignConfig.cachedInstance;
    // Assigning the copy back can't remove a property that the copy lacks, so the key is deleted
    // first.
    delete SignConfig.apiKey;
    Object.assign(SignConfig, before);
  }
}

type ClientFactory = typeof createIsolatedSigningClient;

export function createIpFirstSigning(
  currentKey: () => string,
  createClient: ClientFactory,
): RoomSigning {
  const policy = createIpFirstSigningPolicy();

  function begin(): SigningAttempt {
    const key = currentKey();
    const { mode } = policy.select(key);
    return {
      client: createClient(mode === 'key' ? key : ''),
      admit() {
        // The key or the policy may have changed since begin, so the choice is made again. Only an
        // unchanged mode without a wait reserves its turn.
        const next = policy.select(currentKey());
        const waitMs = next.waitMs || (next.mode === mode ? policy.reserve(mode) : 0);
        if (next.mode === mode && waitMs === 0) return;
        // Also reached with a wait of 0 when the mode has changed, say from ip to key: this client
        // is then the wrong one, and a new attempt has to begin.
        return { status: 'connecting', text: 'Đang chờ hạn mức kết nối theo IP.', waitMs };
      },
      succeeded: () => policy.success(mode, key),
      failed(error) {
        // The blame goes to the key this attempt used, even if another has been set since. An
        // error that the policy doesn't take as a rejection is left to the ordinary recovery.
        if (!policy.reject(mode, key, error)) return;
        const { waitMs } = policy.select(currentKey());
        return waitMs > 0
          ? {
              status: 'error',
              text: 'Hạn mức IP hoặc key dự phòng chưa sẵn sàng — đang chờ thử lại.',
              waitMs,
            }
          : { status: 'connecting', text: 'IP chưa sẵn sàng — đang thử key dự phòng.', waitMs };
      },
    };
  }

  return {
    begin,
    status: () => policy.snapshot(currentKey()),
    noteKeyRejection: () =>
      void policy.reject('key', currentKey(), new Error('[Sign Error] Euler HTTP 401')),
  };
}

export function createKeyFirstSigning(
  currentKey: () => string,
  createClient: ClientFactory,
): RoomSigning {
  const fallback = createIpSigningFallback();

  function begin(): SigningAttempt {
    const key = currentKey();
    const mode: SigningMode = fallback.shouldUseIp(key) ? 'ip' : 'key';
    return {
      client: createClient(mode === 'key' ? key : ''),
      admit: () => undefined,
      succeeded: () => undefined,
      failed(error) {
        // Only an attempt with the key can lead to the fallback. When signing without it fails
        // too, the ordinary recovery takes over, so the two modes don't chase each other without a
        // pause.
        const failure = mode === 'key' ? fallback.rejectKey(key, error) : undefined;
        if (!failure) return;
        console.log(`Key Euler không dùng được (${failure.reason})`);
        const text = 'Key Euler không dùng được — đang thử hạn mức IP VPS.';
        return { status: 'connecting', text, waitMs: 0 };
      },
    };
  }

  return { ...LIBRARY_SIGNING, begin };
}
