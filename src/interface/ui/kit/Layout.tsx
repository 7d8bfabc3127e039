import type { HTMLAttributes } from 'preact';
import { classes } from './classes.ts';
import styles from './Layout.module.css';

type BoxProps = HTMLAttributes<HTMLDivElement>;

type PageProps = BoxProps & {
  /** It is filled in and read line by line: on a wide window it keeps a width that the eye can follow. */
  readonly form?: boolean;
};

/** What a section of the desk shows: scrolls by itself, with the margins that all pages share. */
export function Page({ form = false, class: extra, ...rest }: PageProps) {
  return <div class={classes(styles.page, form && styles.form, extra)} {...rest} />;
}

/** Cards side by side where there is room. */
export function Columns({ class: extra, ...rest }: BoxProps) {
  return <div class={classes(styles.columns, extra)} {...rest} />;
}

/** Things below each other, evenly spaced. */
export function Stack({ class: extra, ...rest }: BoxProps) {
  return <div class={classes(styles.stack, extra)} {...rest} />;
}

/** Controls in a line, which wraps. */
export function Row({ class: extra, ...rest }: BoxProps) {
  return <div class={classes(styles.row, extra)} {...rest} />;
}

/** A further part of a card, below a line. */
export function Section({ class: extra, ...rest }: BoxProps) {
  return <div class={classes(styles.section, extra)} {...rest} />;
}

/** Explains what stands beside it. */
export function Hint({ class: extra, ...rest }: HTMLAttributes<HTMLParagraphElement>) {
  return <p class={classes(styles.hint, extra)} {...rest} />;
}
