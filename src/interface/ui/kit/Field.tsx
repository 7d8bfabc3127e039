import type { ComponentChildren, PartialInputHTMLAttributes } from 'preact';
import { classes } from './classes.ts';
import { useControl } from './control.ts';
import styles from './Field.module.css';

export interface FieldTexts {
  readonly label?: ComponentChildren;
  readonly hint?: ComponentChildren;
  /** What is wrong with the value. Takes the hint's place. */
  readonly error?: string | undefined;
  /** Stands beside the control: a button, a unit. */
  readonly after?: ComponentChildren;
}

type FieldProps = FieldTexts & {
  /** The id of the control that the label names. */
  readonly control: string;
  readonly children: ComponentChildren;
};

/** A control with its label above and its hint below. */
export function Field({ label, hint, error, after, control, children }: FieldProps) {
  return (
    <div class={styles.field}>
      {label && <label htmlFor={control}>{label}</label>}
      <div class={styles.line}>
        {children}
        {after}
      </div>
      {(error || hint) && (
        <p id={`${control}-note`} class={error ? styles.error : styles.hint}>
          {error || hint}
        </p>
      )}
    </div>
  );
}

type Native = PartialInputHTMLAttributes<HTMLInputElement>;

/** One record for each type: that is how the element's own attributes tell inputs apart. */
type InputType =
  | { readonly type?: 'text' }
  | { readonly type: 'password' }
  | { readonly type: 'search' }
  | { readonly type: 'datetime-local' };

type TextFieldProps = InputType &
  Omit<Native, 'value' | 'onChange' | 'onInput' | 'label' | 'list' | 'role' | 'type'> &
  FieldTexts & {
    readonly value: string;
    /** Every keystroke. */
    onChange(value: string): void;
  };

export function TextField(props: TextFieldProps) {
  const { label, hint, error, after, value, onChange, class: extra, ...rest } = props;
  const control = useControl(props);
  return (
    <Field control={control.id} {...{ label, hint, error, after }}>
      <input
        type="text"
        {...rest}
        {...control}
        class={classes(styles.input, extra)}
        value={value}
        onInput={(event) => onChange(event.currentTarget.value)}
      />
    </Field>
  );
}
