import { type ComponentChildren, createPortal } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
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

  function close() {
    setHeld(false);
    notices.set({ notice: '' });
  }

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
      // One that comes up under a resting pointer is not held.
      onPointerMove={({ movementX, movementY }) =>
        setHeld((now) => now || movementX !== 0 || movementY !== 0)
      }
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

/** The height of the shortcuts' bar, whose place the first line takes. */
const BAR_PX = 36;

/** Whatever lies above ends so much higher as further lines need: they cover no control. */
function useRoom() {
  const layer = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const { style } = document.documentElement;
    const watcher = new ResizeObserver(([entry]) => {
      const further = Math.max(0, (entry?.contentRect.height ?? 0) - BAR_PX);
      style.setProperty('--told', `${further}px`);
    });
    if (layer.current) watcher.observe(layer.current);
    return () => watcher.disconnect();
  }, []);
  return layer;
}

/** What the desk tells, and its own long jobs: a stack at the lower edge, the briefest on top. */
export function NoticeLayer({ children }: { readonly children: ComponentChildren }) {
  const layer = useRoom();
  // The login form shows by itself what went wrong.
  const loggedIn = useStore(() => desk.get().loggedIn);
  return createPortal(
    <div ref={layer} class={styles.layer} data-notices>
      <Toast />
      <Told />
      {loggedIn && <Failed />}
      {children}
    </div>,
    document.body,
  );
}
