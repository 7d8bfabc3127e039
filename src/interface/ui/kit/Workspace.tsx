import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { Button } from './Button.tsx';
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
  /** A way to the entries of the list, while that is folded. */
  readonly shortcuts?: ComponentChildren;
  /** Also beside the list. */
  readonly showsShortcuts?: boolean;
  /** The work itself. */
  readonly children: ComponentChildren;
  /** The work is wider than high: the values go below it. */
  readonly wide?: boolean;
  readonly id?: string;
}

/**
 * A list, the work and the values of what is chosen, side by side; each scrolls by itself. What stands in it can go by
 * the room that there is (`@container workspace`) and by the shape of the work (`[data-wide="true"]`).
 */
export function Workspace(props: WorkspaceProps) {
  const { bar, list, listName, inspector, shortcuts, children, wide = false, id } = props;
  const listId = useId();
  return (
    <div id={id} class={styles.workspace} data-wide={wide}>
      <header class={styles.bar}>{bar}</header>
      <div class={styles.columns}>
        <aside id={listId} popover="auto" class={styles.list}>
          {list}
        </aside>
        <div class={styles.middle}>
          <div class={styles.above} data-always={props.showsShortcuts}>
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
