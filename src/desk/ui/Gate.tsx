import type { ComponentChildren } from 'preact';
import styles from './Gate.module.css';

interface GateProps {
  readonly id?: string;
  readonly children: ComponentChildren;
}

/** What stands in the middle of the window while the desk itself can't be shown. */
export function Gate({ id, children }: GateProps) {
  return (
    <main id={id} class={styles.gate}>
      <div class={styles.panel}>{children}</div>
    </main>
  );
}

/** The product's mark. */
export function Brand({ size = 32 }: { readonly size?: number }) {
  return (
    <span class={styles.mark} style={{ width: `${size}px`, height: `${size}px` }}>
      QV
    </span>
  );
}
