import type { ComponentChildren } from 'preact';
import { Button } from './Button.tsx';
import styles from './States.module.css';

interface StateProps {
  readonly title: string;
  readonly icon?: string;
  /** What it means, and what to do about it. */
  readonly children?: ComponentChildren;
}

/** Nothing is here yet. */
export function Empty({ title, icon = '🗂️', children }: StateProps) {
  return (
    <div class={styles.state}>
      <span class={styles.icon} aria-hidden="true">
        {icon}
      </span>
      <h3>{title}</h3>
      {children && <div class={styles.text}>{children}</div>}
    </div>
  );
}

/** Shows itself only when the wait is long enough to be felt. */
export function Loading({ children = 'Đang tải…' }: { readonly children?: ComponentChildren }) {
  return (
    <div class={`${styles.state} ${styles.late}`} role="status">
      <span class={styles.spinner} aria-hidden="true" />
      <div class={styles.text}>{children}</div>
    </div>
  );
}

type FailureProps = StateProps & { onRetry?(): void };

/** It didn't work, or there is no connection. */
export function Failure({ title, icon = '⚠️', children, onRetry }: FailureProps) {
  return (
    <div class={styles.state} role="alert">
      <span class={styles.icon} aria-hidden="true">
        {icon}
      </span>
      <h3>{title}</h3>
      {children && <div class={styles.text}>{children}</div>}
      {onRetry && <Button onClick={onRetry}>🔄 Thử lại</Button>}
    </div>
  );
}
