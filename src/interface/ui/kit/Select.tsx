import { useControl } from './control.ts';
import styles from './Field.module.css';
import { Field, type FieldTexts } from './Field.tsx';

/** What is stored, and what the user reads. */
export type Option<T extends string = string> = readonly [value: T, label: string];

type SelectProps<T extends string> = FieldTexts & {
  readonly options: readonly Option<NoInfer<T>>[];
  readonly value: T;
  onChange(value: NoInfer<T>): void;
  readonly id?: string;
  readonly title?: string;
  readonly disabled?: boolean;
};

export function Select<T extends string>(props: SelectProps<T>) {
  const { label, hint, error, after, options, value, onChange, ...rest } = props;
  const control = useControl(props);
  return (
    <Field control={control.id} {...{ label, hint, error, after }}>
      <select
        {...rest}
        {...control}
        class={styles.input}
        value={value}
        aria-label={label ? undefined : rest.title}
        onChange={(event) => {
          const chosen = options[event.currentTarget.selectedIndex];
          if (chosen) onChange(chosen[0]);
        }}
      >
        {options.map(([key, text]) => (
          <option key={key} value={key}>
            {text}
          </option>
        ))}
      </select>
    </Field>
  );
}
