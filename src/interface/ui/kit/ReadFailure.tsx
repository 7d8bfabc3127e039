import type { ComponentChildren } from 'preact';
import { Button } from './Button.tsx';
import { Notice } from './Notice.tsx';
import styles from './ReadFailure.module.css';

interface ReadFailureProps {
  readonly what: string;
  onRetry(): void;
  /** Why. */
  readonly children: ComponentChildren;
}

/** Stands in the place of what could not be read, or above what was read before. */
export function ReadFailure({ what, onRetry, children }: ReadFailureProps) {
  return (
    <Notice tone="danger" class={styles.failure}>
      <span>
        Không đọc được {what}: {children}
      </span>
      <Button onClick={onRetry}>🔄 Nạp lại</Button>
    </Notice>
  );
}
