/*
 * Wraps a native textarea in a `Field` and hands its text to the caller at each input event.
 */
import type { TextareaHTMLAttributes } from 'preact';
import { useControl } from './control.ts';
import styles from './Field.module.css';
import { Field, type FieldTexts } from './Field.tsx';

type TextAreaProps = Omit<TextareaHTMLAttributes, 'value' | 'onChange' | 'onInput' | 'label'> &
  FieldTexts & {
    readonly value: string;
    /** Every keystroke. */
    onChange(value: string): void;
  };

export function TextArea(props: TextAreaProps) {
  // The field's own texts are taken out so they don't land on the textarea as attributes. `rest`
  // can change `rows`, but not the class, the value or what `control` sets.
  const { label, hint, error, after, value, onChange, ...rest } = props;
  const control = useControl(props);
  return (
    <Field control={control.id} {...{ label, hint, error, after }}>
      <textarea
        rows={3}
        {...rest}
        {...control}
        class={styles.input}
        value={value}
        onInput={(event) => onChange(event.currentTarget.value)}
      />
    </Field>
  );
}
