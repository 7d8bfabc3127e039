import type { HTMLAttributes } from 'preact';
import styles from './Badge.module.css';
import { classes } from './classes.ts';

export type Tone = 'ok' | 'warn' | 'danger' | 'info';

type BadgeProps = HTMLAttributes<HTMLSpanElement> & {
  /** "neutral" says something that is neither good nor bad. */
  readonly tone?: Tone | 'neutral';
};

/** A short state in words. */
export function Badge({ tone = 'info', class: extra, ...rest }: BadgeProps) {
  return <span class={classes(styles.badge, styles[tone], extra)} {...rest} />;
}

/** The keys that do the same: "Alt+1". */
export function Keys({ children }: { readonly children: string }) {
  return <kbd class={styles.keys}>{children}</kbd>;
}
