import { createSlice } from './store.ts';

export type NoticeKind = 'info' | 'success' | 'warning';

/** What a failure can be about that is tried again, by the user or by the desk itself. */
export type Cause = 'layout' | 'preferences' | 'capture';

interface Notices {
  readonly notice: string;
  readonly kind: NoticeKind;
  readonly error: string;
  /** What the error is about, if it goes with that. */
  readonly cause: Cause | '';
  /** Gone after a moment. */
  readonly toast: string;
  /** What the host said last: its texts come with every answer and count only when they are new. */
  readonly hostNotice: string;
  readonly hostError: string;
}

const NOTHING: Notices = {
  notice: '',
  kind: 'info',
  error: '',
  cause: '',
  toast: '',
  hostNotice: '',
  hostError: '',
};

export const notices = createSlice(NOTHING);

/**
 * One sentence over the page. "info" and "success" go by themselves, the others stay until they are closed. An error
 * that names its cause also goes with that.
 */
export function showNotice(
  text: string,
  kind: NoticeKind | 'error' = 'info',
  cause: Cause | '' = '',
): void {
  if (!text) return;
  if (kind === 'error') notices.set({ error: text, cause, notice: '' });
  else notices.set({ notice: text, kind, error: '' });
}

/** It has worked now: an error about it is no longer true. */
export function settle(cause: Cause): void {
  if (notices.get().cause === cause) notices.set({ error: '', cause: '' });
}

/** A host text that is new takes the place; when it falls silent, only its own text goes. */
function follow(text: string | undefined, said: string, shown: string) {
  if (text === undefined || text === said) return { said, shown };
  return { said: text, shown: text || (shown === said ? '' : shown) };
}

/** Shows what the host says with every answer: a warning of the sign-in, a fault of the service. */
export function showHostTexts(warning: string | undefined, error: string | undefined): void {
  notices.set((now) => {
    const notice = follow(warning, now.hostNotice, now.notice);
    const fault = follow(error, now.hostError, now.error);
    return {
      hostNotice: notice.said,
      notice: notice.shown,
      kind: notice.shown === now.notice ? now.kind : 'warning',
      hostError: fault.said,
      error: fault.shown,
      cause: fault.shown === now.error ? now.cause : '',
    };
  });
}

const TOAST_MS = 2_400;
let toastEnd: ReturnType<typeof setTimeout> | undefined;

/** A few words that confirm what a key or a click did. */
export function showShortcutToast(text: string): void {
  if (!text) return;
  clearTimeout(toastEnd);
  notices.set({ toast: text });
  toastEnd = setTimeout(() => notices.set({ toast: '' }), TOAST_MS);
}
