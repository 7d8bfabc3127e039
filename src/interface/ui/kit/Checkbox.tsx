import type { ComponentChildren, PartialInputHTMLAttributes } from 'preact';
import styles from './Checkbox.module.css';
import { classes } from './classes.ts';

type Native = PartialInputHTMLAttributes<HTMLInputElement>;

type CheckboxProps = Omit<
  Native,
  'checked' | 'onChange' | 'label' | 'list' | 'role' | 'title' | 'type'
> & {
  /** "some" where it stands for several, and only a part of them is ticked. */
  readonly checked: boolean | 'some';
  onChange(checked: boolean): void;
  /** Why it can't be changed now. It stays within reach, to be asked. */
  readonly reason?: string | false | undefined;
  readonly title?: string | undefined;
  /** Its name; a click on it ticks as well. */
  readonly children: ComponentChildren;
};

/** Ticks one of many, or agrees to something. What acts at once is a `Toggle`. */
export function Checkbox(props: CheckboxProps) {
  const { checked, onChange, reason, title, children, class: extra, ...rest } = props;
  return (
    <label class={classes(styles.checkbox, extra)} title={reason || title}>
      <input
        {...rest}
        type="checkbox"
        checked={checked === true}
        indeterminate={checked === 'some'}
        aria-disabled={Boolean(reason)}
        onClick={(event) => reason && event.preventDefault()}
        onChange={(event) => onChange(event.currentTarget.checked)}
      />
      <span>{children}</span>
    </label>
  );
}
