/*
 * Shows a message whose tone picks both its style and its role: "danger" interrupts screen readers
 * as an alert, the others wait as a status. Closing only calls `onClose`; the caller removes the
 * notice.
 */
import type { HTMLAttributes } from 'preact';
import type { Tone } from './Badge.tsx';
import { IconButton } from './Button.tsx';
import { classes } from './classes.ts';
import styles from './Notice.module.css';

type NoticeProps = HTMLAttributes<HTMLDivElement> & {
  readonly tone?: Tone;
  /** Shows a close button. */
  onClose?(): void;
};

/** A sentence or two that the user should read now. */
export function Notice({ tone = 'info', onClose, children, class: extra, ...rest }: NoticeProps) {
  // `rest` comes last, so a role given by the caller wins.
  return (
    <div
      role={tone === 'danger' ? 'alert' : 'status'}
      class={classes(styles.notice, styles[tone], extra)}
      {...rest}
    >
      <div>{children}</div>
      {onClose && (
        <IconButton label="Đóng thông báo" onClick={onClose}>
          ✕
        </IconButton>
      )}
    </div>
  );
}
