/*
 * Joins a range input and a number field over one value that the caller holds. Both report changes
 * through `onChange` and finished ones through `onCommit`; the range input uses the native `input`
 * event for the first and `change` for the second. A typed number is clamped before it is passed
 * on, and an empty entry is not reported.
 */
import { useControl } from './control.ts';
import styles from './Field.module.css';
import { Field, type FieldTexts } from './Field.tsx';
import { NumberField } from './NumberField.tsx';

/**
 * `after` is not open to callers, because the number field stands there.
 */
type SliderProps = Omit<FieldTexts, 'after' | 'error'> & {
  readonly value: number;
  readonly min: number;
  readonly max: number;
  readonly step?: number;
  /** Stands behind the number: "%", "px". */
  readonly unit?: string;
  /** Every step of the way. */
  onChange(value: number): void;
  /** When the thumb is let go. */
  onCommit?(value: number): void;
  readonly id?: string;
  readonly disabled?: boolean;
};

/** A number to drag, or to type. */
export function Slider(props: SliderProps) {
  const { label, hint, value, onChange, onCommit, id: _, ...bounds } = props;
  const { min, max, step = 1, unit = '', disabled = false } = bounds;
  const control = useControl(props);
  const within = (number: number) => Math.min(max, Math.max(min, number));
  // How much of the track is filled, in percent: 35 between 10 and 60 gives 50. A value outside
  // the range stops at 0 or 100, and `|| 1` avoids a division by zero where `min` equals `max`.
  const filled = ((within(value) - min) / (max - min || 1)) * 100;
  return (
    <Field
      control={control.id}
      {...{ label, hint }}
      after={
        <NumberField
          {...{ value, min, max, unit, step, disabled }}
          id={`${control.id}-typed`}
          title="Nhập số"
          onChange={(entry) => entry !== '' && onChange(within(entry))}
          onCommit={(entry) => entry !== '' && onCommit?.(within(entry))}
        />
      }
    >
      <input
        type="range"
        {...control}
        class={styles.slider}
        style={{ '--filled': `${filled}%` }}
        {...{ min, max, step, value, disabled }}
        onInput={(event) => onChange(event.currentTarget.valueAsNumber)}
        onChange={(event) => onCommit?.(event.currentTarget.valueAsNumber)}
      />
    </Field>
  );
}
