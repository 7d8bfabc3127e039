import type { ComponentChildren } from 'preact';
import styles from './SaveLine.module.css';

const TEXTS = {
  unsaved: 'Chưa lưu',
  saving: 'Đang lưu...',
  saved: 'Đã lưu',
  failed: 'Chưa lưu được',
  conflict: 'Trên web vừa có thay đổi',
};

export type SaveState = keyof typeof TEXTS;

interface SaveLineProps {
  /** Nothing has been changed yet while there is none. */
  readonly state: SaveState | undefined;
  /** How many changes wait. */
  readonly count?: number;
  /** The page's own words: why it failed, what was saved. */
  readonly children?: ComponentChildren;
  readonly id?: string;
}

/** How the user's changes stand, beside the button that saves them. */
export function SaveLine({ state, count = 0, children, id }: SaveLineProps) {
  return (
    <p id={id} role="status" class={styles.line} data-state={state}>
      {children ?? (state && TEXTS[state])}
      {state === 'unsaved' && count > 0 && ` (${count})`}
    </p>
  );
}
