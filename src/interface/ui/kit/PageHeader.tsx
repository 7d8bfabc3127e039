import type { ComponentChildren } from 'preact';
import styles from './PageHeader.module.css';

interface PageHeaderProps {
  /** The section's own name. */
  readonly title: ComponentChildren;
  /** A quieter sentence beside it. */
  readonly note?: ComponentChildren;
  /** What concerns the whole page, at the right: how its changes stand, its one primary button. */
  readonly children?: ComponentChildren;
}

/** The first line of a page. */
export function PageHeader({ title, note, children }: PageHeaderProps) {
  return (
    <header class={styles.header}>
      <h1>{title}</h1>
      {note && <p>{note}</p>}
      {children && <div>{children}</div>}
    </header>
  );
}
