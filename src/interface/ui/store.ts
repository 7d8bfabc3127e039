import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import { valueEqual } from '../../layout/merge.ts';

/** One room's part of the interface's state. Every change replaces it: nobody changes a record in place. */
export interface Slice<T extends object> {
  get(): T;
  /** Lays the patch over the state. */
  set(patch: Partial<T> | ((state: T) => Partial<T>)): void;
}

/** A view on the store: it looks again when a slice changes that it has read. */
interface Viewer {
  look(): void;
  readonly reads: ReadonlySet<object>;
}

const viewers = new Set<Viewer>();
let reading: Set<object> | undefined;

/** The value, and the slices that it was made of. */
function track<T>(select: () => T): readonly [value: T, reads: ReadonlySet<object>] {
  const outer = reading;
  const reads = new Set<object>();
  reading = reads;
  try {
    return [select(), reads];
  } finally {
    reading = outer;
  }
}

const resets = new Set<() => void>();
let account = new AbortController();

/**
 * Creates a room's slice. When the account changes it starts anew; a room that keeps some of it says so with
 * `nextAccount`.
 */
export function createSlice<T extends object>(
  initial: T,
  nextAccount: (state: T) => T = () => initial,
): Slice<T> {
  let state = initial;

  function replace(next: T) {
    if (next === state) return;
    state = next;
    for (const viewer of viewers) if (viewer.reads.has(slice)) viewer.look();
  }
  resets.add(() => replace(nextAccount(state)));

  const slice: Slice<T> = {
    get() {
      reading?.add(slice);
      return state;
    },
    set(patch) {
      const changes: Partial<T> = typeof patch === 'function' ? patch(state) : patch;
      const next = { ...state, ...changes };
      let changed = false;
      for (const key in changes) {
        // An equal value stays the very same one, so that nobody redraws for it.
        if (valueEqual(next[key], state[key])) next[key] = state[key];
        else changed = true;
      }
      if (changed) replace(next);
    },
  };
  return slice;
}

/** What the view reads of the slices. It redraws only when that has another value. */
export function useStore<T>(select: () => T): T {
  const [, redraw] = useState({});
  const [selected, reads] = track(select);
  const seen = useRef({ select, value: selected, reads });
  const value = valueEqual(selected, seen.current.value) ? seen.current.value : selected;
  seen.current = { select, value, reads };

  useLayoutEffect(() => {
    const viewer: Viewer = {
      get reads() {
        return seen.current.reads;
      },
      look() {
        const [now, reads] = track(seen.current.select);
        seen.current.reads = reads;
        if (!valueEqual(now, seen.current.value)) redraw({});
      },
    };
    viewers.add(viewer);
    viewer.look();
    return () => {
      viewers.delete(viewer);
    };
  }, []);
  return value;
}

/**
 * Hands over what it reads of the slices, now and each time that it has another value. For what moves with every frame:
 * nothing is redrawn. Returns its end.
 */
export function follow<T>(select: () => T, take: (value: T) => void): () => void {
  let [value, reads] = track(select);
  take(value);
  const viewer: Viewer = {
    get reads() {
      return reads;
    },
    look() {
      const before = value;
      [value, reads] = track(select);
      if (!valueEqual(value, before)) take(value);
    },
  };
  viewers.add(viewer);
  return () => {
    viewers.delete(viewer);
  };
}

/** Another account, or none: every room starts anew, and what was asked for the old account counts no more. */
export function changeAccount(): void {
  account.abort();
  account = new AbortController();
  for (const reset of resets) reset();
}

const arrivals = new Set<() => void>();

/** What a room does each time that an account has signed in, and when the window opens with one. */
export function whenSignedIn(run: () => void): void {
  arrivals.add(run);
}

/** The account is known and its rooms are empty: each does what it has to. */
export function welcomeAccount(): void {
  for (const run of arrivals) run();
}

/** Ends with the account's stay: for requests that only make sense for it. */
export function accountSignal(): AbortSignal {
  return account.signal;
}

/**
 * Waits for something that was asked for the current account. When the account has changed meanwhile, neither the
 * result nor a failure counts: the answer is undefined.
 */
export async function forAccount<T>(asked: Promise<T>): Promise<T | undefined> {
  const { signal } = account;
  try {
    const result = await asked;
    return signal.aborted ? undefined : result;
  } catch (failure) {
    if (signal.aborted) return undefined;
    throw failure;
  }
}
