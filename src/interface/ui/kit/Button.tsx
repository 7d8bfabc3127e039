import type { ButtonHTMLAttributes } from 'preact';
import styles from './Button.module.css';
import { classes } from './classes.ts';

type ButtonProps = ButtonHTMLAttributes & {
  /** "primary" is what to do next: one a view. "quiet" has no frame. "danger" can't be taken back. */
  readonly look?: 'plain' | 'primary' | 'quiet' | 'danger';
};

export function Button({ look = 'plain', class: extra, ...rest }: ButtonProps) {
  return <button type="button" class={classes(styles.button, styles[look], extra)} {...rest} />;
}

type IconButtonProps = Omit<ButtonHTMLAttributes, 'title'> & {
  /** What the icon does; also the tooltip unless there is a longer one. */
  readonly label: string;
  readonly title?: string;
};

/** A small square button whose only content is an icon. */
export function IconButton({ label, title = label, class: extra, ...rest }: IconButtonProps) {
  return (
    <button
      type="button"
      aria-label={label}
      title={title}
      class={classes(styles.icon, extra)}
      {...rest}
    />
  );
}
