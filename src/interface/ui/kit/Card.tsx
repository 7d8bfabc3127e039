import type { ComponentChildren, HTMLAttributes } from 'preact';
import styles from './Card.module.css';
import { classes } from './classes.ts';

type CardProps = Omit<HTMLAttributes<HTMLElement>, 'title'> & {
  readonly title?: ComponentChildren;
  /** Quieter, after the title: a count, what it is good for. */
  readonly note?: ComponentChildren;
  /** The state of the subject. */
  readonly badge?: ComponentChildren;
};

/** One subject of a page. */
export function Card({ title, note, badge, children, class: extra, ...rest }: CardProps) {
  return (
    <section class={classes(styles.card, extra)} {...rest}>
      {(title || badge) && (
        <header>
          <h2>
            {title} {note && <small>{note}</small>}
          </h2>
          {badge}
        </header>
      )}
      {children}
    </section>
  );
}
