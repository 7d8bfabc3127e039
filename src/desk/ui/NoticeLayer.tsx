import { createPortal } from 'preact';
import { useEffect, useState } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { Notice } from '../../interface/ui/kit/index.ts';
import { notices } from '../../interface/ui/notices.ts';
import { useStore } from '../../interface/ui/store.ts';
import styles from './NoticeLayer.module.css';

const READ_MS = 8_000;
const TONES = { info: 'info', success: 'ok', warning: 'warn' } as const;

function Told() {
  const { notice, kind } = useStore(() => notices.get());
  const [held, setHeld] = useState(false);
  const close = () => notices.set({ notice: '' });

  // A warning waits for the user; anything else has been read after a while, unless the pointer is on it.
  useEffect(() => {
    if (!notice || held || kind === 'warning') return;
    const end = setTimeout(close, READ_MS);
    return () => clearTimeout(end);
  }, [notice, kind, held]);

  return notice ? (
    <Notice
      id="warn"
      tone={TONES[kind]}
      onClose={close}
      onPointerEnter={() => setHeld(true)}
      onPointerLeave={() => setHeld(false)}
    >
      {notice}
    </Notice>
  ) : null;
}

function Failed() {
  const error = useStore(() => notices.get().error);
  return error ? (
    <Notice id="err" tone="danger" onClose={() => notices.set({ error: '' })}>
      {error}
    </Notice>
  ) : null;
}

function Toast() {
  const toast = useStore(() => notices.get().toast);
  return toast ? (
    <p id="shortcutToastHud" class={styles.toast} role="status" aria-live="polite">
      {toast}
    </p>
  ) : null;
}

/** What the desk tells lies in the corner, over pages and dialogs, and moves nothing. */
export function NoticeLayer() {
  // The login form shows by itself what went wrong.
  const loggedIn = useStore(() => desk.get().loggedIn);
  return createPortal(
    <div class={styles.layer}>
      {loggedIn && <Failed />}
      <Told />
      <Toast />
    </div>,
    document.body,
  );
}
