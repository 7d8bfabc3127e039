import type { ComponentChildren } from 'preact';
import { Hint, IconButton } from '../../interface/ui/kit/index.ts';
import styles from './ListBox.module.css';

interface ListBoxProps {
  readonly id?: string;
  readonly title: string;
  readonly count: number;
  /** What adds to the list, or changes all of it. */
  readonly tools?: ComponentChildren;
  readonly hint?: ComponentChildren;
  /** The inputs for the next entry, with the button that adds it. */
  readonly entry?: ComponentChildren;
  onAdd?(): void;
  /** One `ListRow` each. */
  readonly children: ComponentChildren;
}

/** A list of a widget's own, with one line for each entry. */
export function ListBox(props: ListBoxProps) {
  const { id, title, count, tools, hint, entry, onAdd, children } = props;
  return (
    <div id={id} class={styles.box}>
      <header>
        <h3>
          {title} ({count})
        </h3>
        <span class={styles.tools}>{tools}</span>
      </header>
      {hint && <Hint>{hint}</Hint>}
      {entry && (
        <form
          onSubmit={(event) => {
            event.preventDefault();
            onAdd?.();
          }}
        >
          {entry}
        </form>
      )}
      <ul>{children}</ul>
    </div>
  );
}

interface ListRowProps {
  /** What the last button takes away. Nobody can remove an entry without it. */
  readonly removeLabel?: string;
  /** Without it, this entry has to stay. */
  onRemove?: (() => void) | undefined;
  /** More than fits in the line. */
  readonly below?: ComponentChildren;
  readonly children: ComponentChildren;
}

export function ListRow({ removeLabel, onRemove, below, children }: ListRowProps) {
  return (
    <li>
      <div class={styles.line}>
        {children}
        {removeLabel && (
          <IconButton label={removeLabel} disabled={!onRemove} onClick={onRemove}>
            🗑️
          </IconButton>
        )}
      </div>
      {below}
    </li>
  );
}
