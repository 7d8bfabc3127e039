import type { ComponentChildren, TargetedMouseEvent } from 'preact';
import { classes } from './classes.ts';
import styles from './ItemRow.module.css';

interface ItemRowProps {
  /** A pictograph, or a picture. */
  readonly icon: ComponentChildren;
  readonly name: ComponentChildren;
  /** Quieter: how much is in it, how large it is. */
  readonly note?: ComponentChildren;
  readonly title?: string | undefined;
  readonly selected?: boolean;
  /** Switched off: it steps back. */
  readonly off?: boolean;
  /** Belongs to the row above it. */
  readonly child?: boolean;
  onSelect(event: TargetedMouseEvent<HTMLButtonElement>): void;
  /** Small buttons that show on hover and focus. One that says something, such as a closed lock, is `aria-pressed`. */
  readonly tools?: ComponentChildren;
  /** Always there, at the end: a switch. */
  readonly children?: ComponentChildren;
  /** Further attributes of the row. */
  readonly row?: Readonly<Record<string, string | boolean>>;
}

/** One thing of a list that can be worked on: a layer, a piece of decor, a rule. */
export function ItemRow(props: ItemRowProps) {
  const { icon, name, note, title, selected = false, off, child, onSelect, row } = props;
  const { tools, children } = props;
  return (
    <div
      class={classes(styles.row, off && styles.off, child && styles.child)}
      data-selected={selected}
      {...row}
    >
      <button type="button" title={title} aria-pressed={selected} onClick={onSelect}>
        <span class={styles.icon} aria-hidden="true">
          {icon}
        </span>
        <span class={styles.name}>{name}</span>
        {note && <small>{note}</small>}
      </button>
      {tools && <span class={styles.tools}>{tools}</span>}
      {children}
    </div>
  );
}
