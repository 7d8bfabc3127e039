import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { Button } from './Button.tsx';
import styles from './Progress.module.css';

interface ProgressProps {
  readonly label: ComponentChildren;
  /** In percent. Without it the bar only says that something goes on. */
  readonly value?: number;
  /** What happens right now. */
  readonly detail?: ComponentChildren;
  onCancel?(): void;
  readonly id?: string;
}

/** Long work: what it is, how far it is, and a way out. */
export function Progress({ label, value, detail, onCancel, id }: ProgressProps) {
  const ownId = useId();
  const barId = id ?? ownId;
  return (
    <div class={styles.progress}>
      <div class={styles.head}>
        <label htmlFor={barId}>{label}</label>
        {value !== undefined && value < 100 && <span>{Math.round(value)}%</span>}
        {onCancel && (
          <Button look="quiet" onClick={onCancel}>
            Hủy
          </Button>
        )}
      </div>
      <progress id={barId} max={100} value={value} />
      {detail && <p>{detail}</p>}
    </div>
  );
}
