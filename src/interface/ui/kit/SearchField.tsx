import type { TargetedKeyboardEvent } from 'preact';
import { IconButton } from './Button.tsx';
import { useControl } from './control.ts';
import { TextField } from './Field.tsx';
import styles from './SearchField.module.css';

interface SearchFieldProps {
  readonly id?: string;
  readonly value: string;
  onChange(query: string): void;
  /** What is looked for. */
  readonly label: string;
  readonly placeholder?: string;
  /** How much was found: "11/40". */
  readonly found?: string | undefined;
  readonly autofocus?: boolean;
  /** On to the first hit: Enter, or the arrow down. */
  onGo?(): void;
}

/** Narrows down what stands below it. Escape empties it first, and only then closes what it stands in. */
export function SearchField(props: SearchFieldProps) {
  const { value, onChange, label, found, onGo, ...rest } = props;
  const { id } = useControl(props);
  function press(event: TargetedKeyboardEvent<HTMLInputElement>) {
    const isGo = event.key === 'Enter' || event.key === 'ArrowDown';
    if (event.isComposing || !(isGo ? onGo : event.key === 'Escape' && value)) return;
    event.preventDefault();
    if (isGo) onGo?.();
    else onChange('');
  }
  return (
    <search class={styles.search}>
      <TextField
        {...rest}
        id={id}
        type="search"
        aria-label={label}
        autocomplete="off"
        spellcheck={false}
        value={value}
        onChange={onChange}
        onKeyDown={press}
      />
      {value && (
        <span>
          <output htmlFor={id}>{found}</output>
          <IconButton
            label="Xóa tìm kiếm"
            onClick={() => {
              onChange('');
              document.getElementById(id)?.focus();
            }}
          >
            ✕
          </IconButton>
        </span>
      )}
    </search>
  );
}
