import { useControl } from './control.ts';
import styles from './Field.module.css';
import { Field, type FieldTexts } from './Field.tsx';

type SliderProps = Omit<FieldTexts, 'after' | 'error'> & {
  readonly value: number;
  readonly min: number;
  readonly max: number;
  readonly step?: number;
  /** Written after the number: "%", " px". */
  readonly unit?: string;
  /** Every step of the way. */
  onChange(value: number): void;
  /** When the thumb is let go. */
  onCommit?(value: number): void;
  readonly id?: string;
  readonly disabled?: boolean;
};

export function Slider(props: SliderProps) {
  const { label, hint, value, min, max, unit = '', onChange, onCommit, ...rest } = props;
  const control = useControl(props);
  const filled = ((Math.min(max, Math.max(min, value)) - min) / (max - min || 1)) * 100;
  return (
    <Field
      control={control.id}
      {...{ label, hint }}
      after={
        <output class={styles.reading} htmlFor={control.id}>
          {value}
          {unit}
        </output>
      }
    >
      <input
        {...rest}
        type="range"
        {...control}
        class={styles.slider}
        style={{ '--filled': `${filled}%` }}
        {...{ min, max, value }}
        onInput={(event) => onChange(event.currentTarget.valueAsNumber)}
        onChange={(event) => onCommit?.(event.currentTarget.valueAsNumber)}
      />
    </Field>
  );
}
