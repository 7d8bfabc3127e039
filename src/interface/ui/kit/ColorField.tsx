import { useControl } from './control.ts';
import styles from './Field.module.css';
import { Field, type FieldTexts } from './Field.tsx';
import { useTyped } from './typed.ts';

type ColorFieldProps = FieldTexts & {
  /** Any CSS colour. Empty where something else decides. */
  readonly value: string;
  /** Every keystroke, and every move in the picker. */
  onChange(value: string): void;
  readonly placeholder?: string;
  readonly title?: string;
  readonly id?: string;
};

/** What the picker shows of a colour that it can't tell. */
const UNKNOWN = '#ff4d99';

/** A colour to pick or to write. */
export function ColorField(props: ColorFieldProps) {
  const { label, hint, error, after, value, onChange, title, ...rest } = props;
  const control = useControl(props);
  const { onBlur, ...text } = useTyped(value, onChange);
  return (
    <Field control={control.id} {...{ label, hint, error, after }}>
      <span class={styles.color}>
        <input
          type="color"
          aria-label="Chọn màu"
          data-unset={value.trim() === ''}
          value={/^#[\da-f]{6}$/i.test(value) ? value : UNKNOWN}
          onInput={(event) => onChange(event.currentTarget.value)}
        />
        <input
          type="text"
          spellcheck={false}
          autocomplete="off"
          {...rest}
          {...control}
          aria-label={label ? undefined : title}
          class={styles.input}
          value={text.value}
          onInput={(event) => text.onChange(event.currentTarget.value)}
          onBlur={onBlur}
        />
      </span>
    </Field>
  );
}
