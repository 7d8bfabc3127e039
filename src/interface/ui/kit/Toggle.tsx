/*
 * Draws a checkbox as a switch whose state the caller holds, and ties it to the row around it, if
 * there is one.
 */
import type { PartialInputHTMLAttributes, TargetedEvent } from 'preact';
import { useControl } from './control.ts';
import styles from './Toggle.module.css';

type Native = PartialInputHTMLAttributes<HTMLInputElement>;

type ToggleProps = Omit<Native, 'checked' | 'onChange' | 'label' | 'list' | 'role' | 'type'> & {
  readonly checked: boolean;
  onChange(checked: boolean, event: TargetedEvent<HTMLInputElement>): void;
};

/** On or off. Needs a `title` where no row names it. */
export function Toggle({ checked, onChange, ...rest }: ToggleProps) {
  // Its result is spread last, so its id and error state win over those in `rest`. A class in
  // `rest`, however, replaces the switch's own.
  const control = useControl(rest);
  return (
    <input
      type="checkbox"
      role="switch"
      class={styles.toggle}
      checked={checked}
      aria-checked={checked}
      onChange={(event) => onChange(event.currentTarget.checked, event)}
      aria-label={rest.title}
      {...rest}
      {...control}
    />
  );
}
