/*
 * Shows counts as a description list, with figures formatted for Vietnamese.
 */
import type { ComponentChildren } from 'preact';
import styles from './Counters.module.css';

interface Count {
  /**
   * Both the list key and the figure's DOM id, so it must be unique in the page.
   */
  readonly id: string;
  readonly label: ComponentChildren;
  readonly value: number;
}

/**
 * Groups thousands with dots: 1234567 becomes 1.234.567.
 */
const NUMBER = new Intl.NumberFormat('vi-VN');

/** Figures side by side, each below its name. */
export function Counters({ counts }: { readonly counts: readonly Count[] }) {
  return (
    <dl class={styles.counters}>
      {counts.map(({ id, label, value }) => (
        <div key={id}>
          <dt>{label}</dt>
          <dd id={id}>{NUMBER.format(value)}</dd>
        </div>
      ))}
    </dl>
  );
}
