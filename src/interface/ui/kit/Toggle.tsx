import type { PartialInputHTMLAttributes, TargetedEvent } from 'preact';
import { useId } from 'preact/hooks';
import styles from './Toggle.module.css';

type Native = PartialInputHTMLAttributes<HTMLInputElement>;

type ToggleProps = Omit<Native, 'checked' | 'onChange' | 'label' | 'list' | 'role' | 'type'> & {
  readonly checked: boolean;
  onChange(checked: boolean, event: TargetedEvent<HTMLInputElement>): void;
};

/** On or off. Needs a `title` where no label names it. */
export function Toggle({ checked, onChange, ...rest }: ToggleProps) {
  return (
    <input
      type="checkbox"
      role="switch"
      class={styles.toggle}
      checked={checked}
      aria-checked={checked}
      onChange={(event) => onChange(event.currentTarget.checked, event)}
      {...rest}
    />
  );
}

type ToggleRowProps = ToggleProps & { readonly label: string; readonly hint?: string };

/** A switch with its name and what it does; a click anywhere on the row counts. */
export function ToggleRow({ label, hint, ...rest }: ToggleRowProps) {
  const ownId = useId();
  const id = `${rest.id ?? ownId}`;
  return (
    <label class={styles.row} htmlFor={id}>
      <span>
        <b>{label}</b>
        {hint && <small id={`${id}-note`}>{hint}</small>}
      </span>
      <Toggle {...rest} id={id} aria-describedby={hint ? `${id}-note` : undefined} />
    </label>
  );
}
