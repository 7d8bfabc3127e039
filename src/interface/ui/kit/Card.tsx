import type { ComponentChildren, HTMLAttributes } from 'preact';
import { Badge } from './Badge.tsx';
import styles from './Card.module.css';
import { classes } from './classes.ts';

type CardProps = Omit<HTMLAttributes<HTMLElement>, 'title'> & {
  readonly title?: ComponentChildren;
  /** A text becomes a badge; anything else stands as it is. */
  readonly badge?: ComponentChildren;
};

/** One subject of a page. */
export function Card({ title, badge, children, class: extra, ...rest }: CardProps) {
  return (
    <section class={classes(styles.card, extra)} {...rest}>
      {(title || badge) && (
        <header>
          <h2>{title}</h2>
          {typeof badge === 'string' ? badge && <Badge>{badge}</Badge> : badge}
        </header>
      )}
      {children}
    </section>
  );
}
