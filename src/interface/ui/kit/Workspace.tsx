import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { Button } from './Button.tsx';
import { classes } from './classes.ts';
import styles from './Workspace.module.css';

interface WorkspaceProps {
  /** One line over all of it: what concerns the whole work. */
  readonly bar: ComponentChildren;
  /** What there is to choose from. */
  readonly list: ComponentChildren;
  /** Names the list, and the button behind which it goes where the room is scarce. */
  readonly listName: ComponentChildren;
  /** What is chosen, with its values. */
  readonly inspector: ComponentChildren;
  /** Stands beside the button of the folded list. */
  readonly shortcuts?: ComponentChildren;
  /** The work itself. */
  readonly children: ComponentChildren;
  /** The work is wider than high: the values go below it. */
  readonly wide?: boolean;
  readonly id?: string;
}

/** A list, the work and the values of what is chosen, side by side; each scrolls by itself. */
export function Workspace(props: WorkspaceProps) {
  const { bar, list, listName, inspector, shortcuts, children, wide = false, id } = props;
  const listId = useId();
  return (
    <div id={id} class={styles.workspace}>
      <header class={styles.bar}>{bar}</header>
      <div class={classes(styles.columns, wide && styles.wide)}>
        <aside id={listId} popover="auto" class={styles.list}>
          {list}
        </aside>
        <div class={styles.middle}>
          <div class={styles.above}>
            <Button class={styles.unfold} popovertarget={listId}>
              {listName}
            </Button>
            {shortcuts}
          </div>
          {children}
        </div>
        <aside class={styles.inspector}>{inspector}</aside>
      </div>
    </div>
  );
}
