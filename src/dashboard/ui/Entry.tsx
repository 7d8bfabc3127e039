import type { ComponentChildren } from 'preact';
import { type Command, useCommand } from '../../interface/ui/command.ts';
import { Keys } from '../../interface/ui/kit/index.ts';
import styles from './Entry.module.css';

interface EntryProps {
  readonly icon: string;
  readonly command: Command;
  /** Stand at the right end. */
  readonly keys?: string | undefined;
  /** A click is confirmed with them, so that one gets to know them. */
  readonly teachesKeys?: boolean;
  readonly title?: string;
  /** Below the name. */
  readonly note?: string;
  /** It leads to where the user is. */
  readonly isCurrent?: boolean;
  readonly id?: string;
  /** Its name. */
  readonly children: ComponentChildren;
}

/** One thing that the desk can do, or one place in it: icon, name, keys. */
export function Entry(props: EntryProps) {
  const { icon, command, keys, title, note, isCurrent = false, id, children } = props;
  const { teachesKeys = false } = props;
  return (
    <button
      type="button"
      id={id}
      class={styles.entry}
      aria-current={isCurrent ? 'page' : undefined}
      {...useCommand(command, title, teachesKeys ? keys : undefined)}
    >
      <span aria-hidden="true">{icon}</span>
      {note ? <b>{children}</b> : <span>{children}</span>}
      {keys && <Keys>{keys}</Keys>}
      {note && <small>{note}</small>}
    </button>
  );
}
