import { createSlice } from './store.ts';

export type NoticeKind = 'info' | 'success' | 'warning';

interface Notices {
  readonly notice: string;
  readonly kind: NoticeKind;
  readonly error: string;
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
  toast: '',
  hostNotice: '',
  hostError: '',
};

export const notices = createSlice(NOTHING);

/** One sentence over the page. "info" and "success" go by themselves, the others stay until they are closed. */
export function showNotice(text: string, kind: NoticeKind | 'error' = 'info'): void {
  if (!text) return;
  if (kind === 'error') notices.set({ error: text, notice: '' });
  else notices.set({ notice: text, kind, error: '' });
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
