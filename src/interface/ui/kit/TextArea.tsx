import type { TextareaHTMLAttributes } from 'preact';
import { useId } from 'preact/hooks';
import styles from './Field.module.css';
import { Field, type FieldTexts } from './Field.tsx';

type TextAreaProps = Omit<TextareaHTMLAttributes, 'value' | 'onChange' | 'onInput' | 'label'> &
  FieldTexts & {
    readonly value: string;
    /** Every keystroke. */
    onChange(value: string): void;
  };

export function TextArea(props: TextAreaProps) {
  const { label, hint, error, after, value, onChange, ...rest } = props;
  const ownId = useId();
  const id = `${rest.id ?? ownId}`;
  return (
    <Field control={id} {...{ label, hint, error, after }}>
      <textarea
        rows={3}
        {...rest}
        id={id}
        class={styles.input}
        value={value}
        aria-invalid={Boolean(error)}
        aria-describedby={error || hint ? `${id}-note` : undefined}
        onInput={(event) => onChange(event.currentTarget.value)}
      />
    </Field>
  );
}
