import { createPortal } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import styles from './Tooltips.module.css';
import { followTitles } from './tooltip.ts';

/** Makes every `title` of the window a tooltip that the keyboard reaches, too. Mounted once. */
export function Tooltips() {
  const bubble = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => (bubble.current ? followTitles(bubble.current) : undefined), []);
  return createPortal(
    <div ref={bubble} popover="manual" role="tooltip" class={styles.tooltip} />,
    document.body,
  );
}
