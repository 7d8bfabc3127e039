/*
 * Draws a heading button that shows or hides the content below it. The caller holds the state: a
 * click only reports the opposite of `open`, and nothing folds until the new value comes back.
 */
import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import styles from './Fold.module.css';

interface FoldProps {
  readonly title: ComponentChildren;
  /** How much is in it. */
  readonly count?: number | string | undefined;
  /** How it stands. */
  readonly badge?: ComponentChildren;
  readonly open: boolean;
  onToggle(open: boolean): void;
  /**
   * Unmounted while folded, so state held inside them is lost.
   */
  readonly children: ComponentChildren;
}

/** A part that can be folded away behind its heading. */
export function Fold({ title, count, badge, open, onToggle, children }: FoldProps) {
  // Its div stays even when folded, so `aria-controls` still finds it.
  const id = useId();
  return (
    <section class={styles.fold}>
      <h3>
        <button
          type="button"
          aria-expanded={open}
          aria-controls={id}
          onClick={() => onToggle(!open)}
        >
          <span>{title}</span>
          {count !== undefined && <small>{count}</small>}
          {badge}
        </button>
      </h3>
      <div id={id}>{open && children}</div>
    </section>
  );
}
