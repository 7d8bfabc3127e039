import type { TargetedKeyboardEvent } from 'preact';
import { useControl } from './control.ts';
import styles from './Field.module.css';
import { Field, type FieldTexts } from './Field.tsx';

/** What is stored, and what the user reads: in the list, and shorter while it is closed. */
export type Option<T extends string = string> = readonly [value: T, label: string, short?: string];

/** Options under a heading. */
export interface OptionGroup<T extends string = string> {
  readonly label: string;
  readonly options: readonly Option<T>[];
}

export type Options<T extends string> = readonly (Option<T> | OptionGroup<T>)[];

export type SelectProps<T extends string> = FieldTexts & {
  readonly options: Options<NoInfer<T>>;
  readonly value: T;
  /** Stands there for a value that is none of the options. */
  readonly unlisted?: string;
  onChange(value: NoInfer<T>): void;
  readonly id?: string;
  readonly title?: string;
  readonly disabled?: boolean;
};

export const isGroup = <T extends string>(
  entry: Option<T> | OptionGroup<T>,
): entry is OptionGroup<T> => 'options' in entry;

/** All of them, whatever heading they stand under. */
export function listed<T extends string>(options: Options<T>): readonly Option<T>[] {
  return options.flatMap((entry) => (isGroup(entry) ? entry.options : [entry]));
}

/** What stands in the closed field. */
export function closedText<T extends string>({ options, value, unlisted }: SelectProps<T>) {
  const [, text = unlisted, short = text] = listed(options).find(([one]) => one === value) ?? [];
  return short;
}

function Entry({ option: [value, label] }: { readonly option: Option }) {
  return <option value={value}>{label}</option>;
}

/** Escape closes the open list alone, and not the dialog around it. */
function keepDialog(event: TargetedKeyboardEvent<HTMLSelectElement>): void {
  if (event.key === 'Escape' && event.currentTarget.matches(':open')) event.stopPropagation();
}

export function Select<T extends string>(props: SelectProps<T>) {
  const { label, hint, error, after, options, value, unlisted: _, onChange, ...rest } = props;
  const control = useControl(props);
  return (
    <Field control={control.id} {...{ label, hint, error, after }}>
      <select
        {...rest}
        {...control}
        class={styles.input}
        value={value}
        aria-label={label ? undefined : rest.title}
        onKeyDown={keepDialog}
        onChange={(event) => {
          const chosen = listed(options)[event.currentTarget.selectedIndex];
          if (chosen) onChange(chosen[0]);
        }}
      >
        <button type="button">
          <span>{closedText(props)}</span>
        </button>
        {options.map((entry) =>
          isGroup(entry) ? (
            <optgroup key={entry.label}>
              <legend>{entry.label}</legend>
              {entry.options.map((option) => (
                <Entry key={option[0]} option={option} />
              ))}
            </optgroup>
          ) : (
            <Entry key={entry[0]} option={entry} />
          ),
        )}
      </select>
    </Field>
  );
}
