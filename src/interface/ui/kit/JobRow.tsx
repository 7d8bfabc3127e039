import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { Button } from './Button.tsx';
import styles from './JobRow.module.css';

interface JobRowProps {
  readonly title: ComponentChildren;
  /** What happens right now, or how it has ended. */
  readonly step?: ComponentChildren;
  /** How far the step is. Without it the bar only says that something goes on. */
  readonly percent?: number | undefined;
  /** The same in figures: "38.1 / 90.6 MB". */
  readonly amount?: ComponentChildren;
  /** Why it has failed, in full. */
  readonly failure?: string | undefined;
  onCancel?: (() => void) | undefined;
  onRetry?: (() => void) | undefined;
  /** The user has read how it ended, or wants the place. */
  onClose?: (() => void) | undefined;
  /** The bar's id. */
  readonly id?: string;
}

/** Long work in one line, or in three where there is little room: what it is, how far it is, and the way out. */
export function JobRow(props: JobRowProps) {
  const { title, step, percent, amount, failure, onCancel, onRetry, onClose } = props;
  const ownId = useId();
  const id = props.id ?? ownId;
  return (
    <div class={styles.job}>
      <div class={styles.texts}>
        <label htmlFor={id}>{title}</label>
        {failure ? <p role="alert">{failure}</p> : <p role="status">{step}</p>}
      </div>
      {failure === undefined && (
        <div class={styles.way}>
          <progress id={id} max={100} value={percent} />
          {amount && <small>{amount}</small>}
          {percent !== undefined && percent < 100 && (
            <span aria-hidden="true">{Math.round(percent)}%</span>
          )}
        </div>
      )}
      <div class={styles.buttons}>
        {onRetry && <Button onClick={onRetry}>🔄 Thử lại</Button>}
        {onCancel && <Button onClick={onCancel}>Hủy</Button>}
        {onClose && (
          <Button look="quiet" onClick={onClose}>
            Đóng
          </Button>
        )}
      </div>
    </div>
  );
}
