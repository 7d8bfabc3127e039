import type { TargetedKeyboardEvent } from 'preact';
import { useState } from 'preact/hooks';
import { editedNumber, readTypedNumber, shownNumber } from '../../typedNumber.ts';
import { classes } from './classes.ts';
import { useControl } from './control.ts';
import styles from './Field.module.css';
import { Field, type FieldTexts } from './Field.tsx';

/** Nothing is entered: the caller knows what that means. */
export type Entry = number | '';

type NumberFieldProps = FieldTexts & {
  readonly value: Entry;
  /** Every keystroke that makes a number, or empties the field. */
  onChange?(value: Entry): void;
  /** When the field is left, at Enter, and at every step of the arrow keys. */
  onCommit?(value: Entry): void;
  /** Bounds of the arrow keys. What is typed stays as it is. */
  readonly min?: number | undefined;
  readonly max?: number | undefined;
  readonly step?: number;
  /** Stands in the field, behind the number. */
  readonly unit?: string;
  readonly placeholder?: string;
  readonly title?: string;
  readonly id?: string;
  readonly disabled?: boolean;
  readonly 'aria-invalid'?: boolean;
};

const STEPS: Readonly<Record<string, number>> = { ArrowUp: 1, ArrowDown: -1 };

/** A number with its unit. The arrow keys count it up and down, ten times as fast with Shift. */
export function NumberField(props: NumberFieldProps) {
  const { label, hint, error, after, value, onChange, onCommit, ...others } = props;
  const { min = -Infinity, max = Infinity, step = 1, unit, ...rest } = others;
  const control = useControl(props);
  const [focused, setFocused] = useState(false);
  const [typed, setTyped] = useState<string>();

  const stored = value === '' ? '' : (focused ? editedNumber : shownNumber)(value);
  const read = (text = stored): Entry | undefined => (text.trim() ? readTypedNumber(text) : '');

  function type(text: string) {
    setTyped(text);
    const entered = read(text);
    if (entered !== undefined) onChange?.(entered);
  }
  function commit() {
    const entered = typed === undefined ? undefined : read(typed);
    setTyped(undefined);
    if (entered !== undefined) onCommit?.(entered);
  }
  function press(event: TargetedKeyboardEvent<HTMLInputElement>) {
    const direction = STEPS[event.key];
    if (event.key === 'Enter') commit();
    if (!direction || event.altKey || event.ctrlKey || event.metaKey) return;

    event.preventDefault();
    const from = read(typed) || 0;
    const next = from + direction * step * (event.shiftKey ? 10 : 1);
    const bounded = Math.min(Math.max(next, min), max);
    // Sums of tenths leave a trace far behind the point.
    const entered = Number(bounded.toFixed(6));
    type(editedNumber(entered));
    onCommit?.(entered);
  }

  return (
    <Field control={control.id} {...{ label, hint, error, after }}>
      <span class={classes(styles.number, unit && styles.withUnit)}>
        <input
          type="text"
          inputMode="decimal"
          role="spinbutton"
          autocomplete="off"
          {...rest}
          {...control}
          aria-label={label ? undefined : rest.title}
          aria-valuenow={value === '' ? undefined : value}
          aria-valuetext={value === '' ? undefined : `${shownNumber(value)} ${unit ?? ''}`}
          aria-valuemin={props.min}
          aria-valuemax={props.max}
          class={styles.input}
          value={typed ?? stored}
          onInput={(event) => type(event.currentTarget.value)}
          onKeyDown={press}
          onFocus={() => setFocused(true)}
          onBlur={() => {
            setFocused(false);
            commit();
          }}
        />
        {unit && <span aria-hidden="true">{unit}</span>}
      </span>
    </Field>
  );
}
